import { Component, computed, input } from '@angular/core';
import { apps } from 'ionicons/icons';
import { ScreenTabs } from '@/components/frame/screen-tabs';
import { type Tab } from '@/components/frame/tab-strip';
import { TitleBar } from '@/components/frame/title-bar';
import { texts } from '@/providers/texts/language';

/** My Day: the user's week, their times in and out, and their tasks. */
@Component({
  selector: 'page-attend-tracking-tab',
  imports: [ScreenTabs, TitleBar],
  template: `
    <app-title-bar [text]="textData().title" [backIcon]="landing() ? apps : undefined" />
    <app-screen-tabs [tabs]="tabs()" />
  `,
})
export class AttendTrackingTabPage {
  /** True when the way back is to show as the way to the home screen's tiles. */
  readonly landing = input(false);

  protected readonly apps = apps;
  protected readonly textData = texts({
    title: ['My Day', 'နေ့စဉ်မှတ်တမ်း'],
    events: ['Events', 'နေ့စဉ်မှတ်တမ်း'],
    times: ['Time In/Out', 'ဝင်/ထွက်'],
    tasks: ['Tasks', 'မှတ်စုများ'],
  });
  protected readonly tabs = computed((): Tab[] => [
    { title: this.textData().events, screen: 'RequestdailylogPage' },
    { title: this.textData().times, screen: 'AttendanceRootPage' },
    { title: this.textData().tasks, screen: 'TodolistPage' },
  ]);
}
