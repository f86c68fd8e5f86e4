import { inject, Service } from '@angular/core';
import { filter, firstValueFrom, Observable, Subject, takeUntil } from 'rxjs';
import { LiveEvents } from '@/platform/network/live-events';
import { Global } from '@/providers/global';
import { Session } from '@/providers/session/session';
import { type OfficeQrRecord, type QrResponse, qrResponse } from '@/records/attendance/qr';
import { anything, type Reader } from '@/records/reader';

/** How long an employee waits for the answer, in milliseconds. */
export const patience = 30_000;

/** What phones and the server tell each other about attendance at office QR codes. */
@Service()
export class OfficeQrEvents {
  private readonly global = inject(Global);
  private readonly live = inject(LiveEvents);
  private readonly session = inject(Session);

  /** The user has gone on to another time in or out. */
  private readonly nextTime = new Subject<void>();

  /** Every answer, for as long as somebody listens. */
  readonly responses = this.hear('QR-Response', qrResponse);
  /** The channel is back after a break, in which answers may have been missed. */
  readonly reconnections = this.hear('reconnect', anything);

  /** Opens the channel ahead of its use: the link takes its time on a poor network. */
  connect(): void {
    this.live.connect(this.global.liveEvents);
  }

  /**
   * Has the server record the user's time in or out, and answers what it says of it, however late. There is no answer
   * any more once the user takes another time.
   */
  checkIn(record: OfficeQrRecord): Promise<QrResponse | undefined> {
    const { empSK, attID, sessionID } = this.session.user()!;
    const { domain, urlname } = this.session.tenant();
    this.nextTime.next();
    const own = this.responses.pipe(
      // What `success` tells of a check-in comes back to this phone, too.
      filter(({ t2, t12 }) => t2 === this.session.user()?.attID && t12 !== 'Tracking'),
      // Somebody at another tenant may have the same ID. Not all answers name the administrator whose code it was.
      filter(({ t6 }) => !t6 || t6 === record.t1),
      takeUntil(this.nextTime),
    );
    const answer = firstValueFrom(own, { defaultValue: undefined });
    const event = {
      t1: empSK,
      t2: attID,
      t3: '',
      t4: '',
      t5: record.flag,
      t6: urlname,
      n1: 0,
      locationSK: record.n6,
      t9: '2',
      t7: record.t1,
      syskey: record.syskey,
      n7: record.n4,
      n8: record.n5,
      t8: record.t6,
      domain,
      empSK,
      sessionID,
      fcmtoken: '',
    };
    // What leaves the phone later would be recorded behind the user's back.
    this.live.emit('QR-CheckIn', event, patience);
    return answer;
  }

  /** Tells the phone that shows the code of an attendance that is recorded already. */
  success(record: OfficeQrRecord, action: string): void {
    const user = this.session.user()!;
    // It comes back to this phone, too, and would pass for the answer to a time that got none.
    if (action !== 'Tracking') this.nextTime.next();
    this.connect();
    this.live.emit('QR-Success', {
      t1: user.userId,
      t2: user.attID,
      t3: user.userName,
      t4: user.position,
      t5: user.department,
      t6: record.t1,
      t7: '',
      t8: '',
      t9: user.t2,
      t10: user.link,
      t11: '',
      t12: action,
      t13: record.t4,
      t14: record.t5,
      t15: '',
      n1: user.empSK,
      n2: 0,
      n3: 0,
      n4: 0,
      n5: 0,
      n6: 0,
      n7: 0,
      n8: 0,
      n9: 0,
      n10: 0,
      figData: '',
      flag: true,
      domain: this.session.tenant().domain,
    });
  }

  private hear<T>(event: string, read: Reader<T>): Observable<T> {
    return new Observable<T>((listener) => {
      this.connect();
      return this.live.on(event, (data) => listener.next(read(data)));
    });
  }
}
