import { inject, Service } from '@angular/core';
import { Browser } from '@/platform/browser';
import { platformName } from '@/platform/phone';
import { Attendance } from '@/providers/attendance/attendance';
import { CheckIn } from '@/providers/attendance/check-in';
import { TimeInOut } from '@/providers/attendance/time-in-out';
import { log } from '@/providers/log';
import { QrScan } from '@/providers/qr/qr-scan';
import { Navigation } from '@/providers/screens/navigation';
import { SignOut } from '@/providers/session/sign-out';
import type { MenuItem } from '@/records/home/menu';
import { HomeTiles } from './home-tiles';
import { Reminders } from './reminders';
import { VoiceCommands } from './voice-commands';

/** What the home screen sets in motion. The screen is drawn without it: its code comes afterwards. */
@Service()
export class HomeActions {
  private readonly attendance = inject(Attendance);
  private readonly browser = inject(Browser);
  private readonly checkIn = inject(CheckIn);
  private readonly navigation = inject(Navigation);
  private readonly qr = inject(QrScan);
  private readonly tiles = inject(HomeTiles);
  private readonly timeInOut = inject(TimeInOut);
  private readonly voice = inject(VoiceCommands);

  readonly reminders = inject(Reminders);
  readonly signOut = inject(SignOut);

  /** True while the user records a time or scans a code. */
  isRecording(): boolean {
    return this.attendance.busy() || this.qr.isScanning();
  }

  itemTapped(tile: MenuItem): Promise<void> {
    void this.signOut.checkWhenIdle();
    return this.tiles.open(tile);
  }

  async clickFooterItems({ t1, t3 }: MenuItem): Promise<unknown> {
    switch (t3) {
      case 'ios-pin':
        return this.timeInOut.gocheckinout({ pressed: true });
      case 'ios-locate-outline':
        return this.checkIn.startdaily();
      case 'md-qr-scanner':
        return this.qr.QrScan();
      case 'md-mic':
        return this.voice.startListen();
      case 'ios-card-outline':
        return this.navigation.push('EmployeeCardPage');
      case 'md-globe':
        return this.browser.open(platformName === 'ios' ? 'maps://?q=' : 'geo://?q=');
    }
    const screen = ({ Facilities: 'DoorLockPage', Emotion: 'EmotionPage', Health: 'HealthPage' } as const)[t1];
    return screen ? this.navigation.push(screen) : log.info('Nothing behind the footer entry', t3);
  }
}
