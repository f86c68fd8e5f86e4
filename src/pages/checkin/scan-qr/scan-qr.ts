import { Component, computed, DestroyRef, inject, type OnInit, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { alertCircleOutline } from 'ionicons/icons';
import { concatMap, filter, tap } from 'rxjs';
import { QrCode } from '@/components/pictures/qr-code';
import { TitleBar } from '@/components/frame/title-bar';
import { AppLife } from '@/platform/app-life';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Global } from '@/providers/global';
import { resource } from '@/providers/resource';
import { dayAs } from '@/providers/texts/day-as';
import { texts } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';
import { Today } from '@/providers/today';
import { closer, Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { OfficeQrEvents } from '@/providers/qr/office-qr-events';
import { Session } from '@/providers/session/session';
import { TenantServer } from '@/providers/servers/tenant-server';
import type { QrDisplaySettings, QrPayload, QrResponse } from '@/records/attendance/qr';
import { flag, number, record } from '@/records/reader';

/** Makes an administrator's phone an attendance point: employees scan its code, and each of them gets a new one. */
@Component({
  selector: 'page-scan-qr',
  templateUrl: './scan-qr.html',
  styleUrl: './scan-qr.css',
  imports: [IonContent, IonIcon, IonSpinner, QrCode, Spoken, TitleBar],
})
export class ScanQrPage implements OnInit {
  private readonly appLife = inject(AppLife);
  private readonly global = inject(Global);
  private readonly close = closer();
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);
  private readonly today = inject(Today).day;

  protected readonly textData = texts({
    title: ['Admin QR', 'Admin QR'],
    date: ['Date:', 'ရက်စွဲ -'],
    failed: ['QR generating error!', 'QR ကုဒ် ထုတ်၍ မရပါ။'],
    setUp: ['Setup configuartion for QR.', 'QR အတွက် အရင်ဆုံး ပြင်ဆင်သတ်မှတ်ပါ။'],
  });
  protected readonly failedIcon = alertCircleOutline;
  /** The phone may stand at the door for days. */
  protected readonly date = computed(() => dayAs(this.today(), 'MM/dd/yyyy'));

  protected readonly settings = signal<QrDisplaySettings | undefined>(undefined);
  protected readonly code = resource({ params: this.settings, loader: ({ params }) => this.qrChange(params) });

  private nextTry?: ReturnType<typeof setTimeout>;
  private unreachable = false;

  constructor() {
    this.appLife.onResume(() => this.nextTry && this.code.reload(), inject(DestroyRef));
    const { responses, reconnections } = inject(OfficeQrEvents);
    // Somebody may have used the code during the break.
    reconnections.pipe(takeUntilDestroyed()).subscribe(() => this.code.reload());
    responses
      .pipe(
        filter(({ t6 }) => !!this.settings() && t6 === this.session.user()?.userId),
        // An administrator of another tenant may have the same ID. Not all answers name their tenant.
        filter(({ domain }) => !domain || this.session.isAt(domain)),
        tap(() => this.code.reload()),
        concatMap((response) => this.show(response)),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  async ngOnInit() {
    const settings = await this.store.get('qrData');
    const user = this.session.user();
    // Another administrator may have set the phone up: the answers go to whom a code names.
    if (user && settings?.t1 && this.session.isAt(settings.domain))
      return this.settings.set({ ...settings, t1: user.userId, t2: user.userName });
    await this.close();
    await this.overlays.toast(this.textData().setUp, 5000);
  }

  /**
   * Registers a new code and answers its text. When the server refuses, there is none; while it cannot be reached, the
   * last one stays. Either way it is asked again after a while.
   */
  private async qrChange(settings: QrDisplaySettings): Promise<string | undefined> {
    clearTimeout(this.nextTry);
    this.nextTry = undefined;
    const { t1, t2, t6, t7, n1, n4, n5, n6, n7, n8, n9, n10, domain } = settings;
    const reply = await this.server.read(
      'serviceQR/saveQR',
      { t1, t2, t3: this.global.appID, t4: '', t5: '', t6, t7, n1, n4, n5, n6, n7, n8, n9, n10, domain },
      { reply: record({ state: flag, syskey: number }), callSite: this.unreachable ? undefined : 342 },
    );
    this.unreachable = !reply;
    if (reply?.state && reply.syskey > 0) return this.textOf(reply.syskey, t6);
    const tryAgain = () => this.appLife.isShown() && this.code.reload();
    this.nextTry = setTimeout(tryAgain, Math.max(n10, 1) * 2000);
    return reply ? undefined : this.code.value();
  }

  private textOf(syskey: number, locname: string): string {
    const { domain } = this.session.tenant();
    return JSON.stringify({ syskey, type: 4, domain, t3: this.global.appID, locname } satisfies QrPayload);
  }

  /** Shows whom the server has recorded with this phone's code, or tells why it has not. */
  private show({ flag, t1, t2, t3, t4, t9, t12, t13, t14, n7 }: QrResponse) {
    if (!flag) return this.overlays.refusal(t1, 5000);
    const { t6, n4, n5, n10 } = this.settings()!;
    return this.navigation.ask('QrDetailPage', {
      otherData: { t4: t13, flag: t12.toUpperCase(), t6, n4, n5, t5: t14, n10 },
      userData: { userId: t2, userName: t3, t2: t9, position: t4 },
      page: 'admin',
      status: n7,
    });
  }
}
