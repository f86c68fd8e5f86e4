import { Component } from '@angular/core';
import { cardOutline, ellipsisHorizontal, happyOutline, homeOutline, locateOutline } from 'ionicons/icons';
import { ScreenTabs } from '@/components/frame/screen-tabs';
import { type Tab } from '@/components/frame/tab-strip';

/** Five tabs at the foot of the screen, each with a screen of its own. No screen opens it at present. */
@Component({
  selector: 'page-home-tab',
  imports: [ScreenTabs],
  template: `<app-screen-tabs atFoot [tabs]="tabs" />`,
})
export class HomeTabPage {
  protected readonly tabs: Tab[] = [
    { title: 'Home', icon: homeOutline, screen: 'EmployeeCardPage' },
    { title: 'Emotion', icon: happyOutline, screen: 'EmotionPage' },
    { title: 'Employee Card', icon: cardOutline, screen: 'EmployeeCardPage' },
    { title: 'Map', icon: locateOutline },
    { title: 'More', icon: ellipsisHorizontal },
  ];
}
