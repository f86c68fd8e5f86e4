import { Component, computed, input, signal } from '@angular/core';
import { apps } from 'ionicons/icons';
import { ScreenTabs } from '@/components/frame/screen-tabs';
import { type Tab, TabStrip } from '@/components/frame/tab-strip';
import { TitleBar } from '@/components/frame/title-bar';
import { texts } from '@/providers/texts/language';

/** Collaboration: the user's conversations and their contacts. */
@Component({
  selector: 'page-supertabs',
  imports: [ScreenTabs, TabStrip, TitleBar],
  template: `
    <app-title-bar text="" [heard]="textData().conversations" [backIcon]="landing() ? apps : undefined">
      <app-tab-strip [tabs]="tabs()" [(chosen)]="chosen" />
    </app-title-bar>
    <app-screen-tabs stripHidden [tabs]="tabs()" [(chosen)]="chosen" />
  `,
})
export class SupertabsPage {
  /** Offers the way to all apps in place of the way back. */
  readonly landing = input(false);

  protected readonly textData = texts({
    conversations: ['Collaboration', 'ဆွေးနွေးခြင်း'],
    contacts: ['Contacts', 'အဆက်အသွယ်များ'],
  });

  protected readonly apps = apps;
  protected readonly chosen = signal(0);
  protected readonly tabs = computed((): Tab[] => [
    { title: this.textData().conversations, screen: 'MessagePage' },
    { title: this.textData().contacts, screen: 'ContactPage' },
  ]);

  ionViewWillEnter() {
    this.chosen.set(0);
  }
}
