import { inject, Service } from '@angular/core';
import { Browser } from '@/platform/browser';
import { QrScanner } from '@/platform/media/scanner';
import { type Asked, Attendance } from '@/providers/attendance/attendance';
import { HomeData } from '@/providers/menus/home-data';
import { texts } from '@/providers/texts/language';
import { log } from '@/providers/log';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { AttendanceCode } from '@/providers/qr/attendance-code';
import { GroupCode } from '@/providers/qr/group-code';
import { WebSignIn } from '@/providers/qr/web-sign-in';
import { Session } from '@/providers/session/session';
import { type QrPayload, readQr } from '@/records/attendance/qr';

/** Reads a QR code and does what it is for. Anybody can print a code: nothing in it is taken for granted. */
@Service()
export class QrScan {
  private readonly attendance = inject(Attendance);
  private readonly attendanceCode = inject(AttendanceCode);
  private readonly browser = inject(Browser);
  private readonly groupCode = inject(GroupCode);
  private readonly home = inject(HomeData);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly scanner = inject(QrScanner);
  private readonly session = inject(Session);
  private readonly webSignIn = inject(WebSignIn);

  private readonly scanning = this.session.single<void>();

  private readonly textData = texts({
    onlyAdmin: ['Only admin can make employee QR attendance!', 'အက်ဒမင်သာ ဝန်ထမ်း QR ဖြင့် မှတ်တမ်းတင်နိုင်ပါသည်။'],
    noDomain: ['Please check domain!', 'ဒိုမိန်းကို စစ်ဆေးပါ။'],
    otherDomain: ["Domain doesn't match!", 'ဒိုမိန်း မကိုက်ညီပါ။'],
    socketDomain: ['Please check domain.', 'ဒိုမိန်းကို စစ်ဆေးပါ။'],
    groupDomain: ['Your domain does not match!', 'သင့်ဒိုမိန်း မကိုက်ညီပါ။'],
    unknown: ['Unknown QR type or please check domain!', 'QR အမျိုးအစား မသိရှိပါ (သို့) ဒိုမိန်းကို စစ်ဆေးပါ။'],
  });

  /** Scans one code at a time. */
  QrScan(): Promise<void> {
    return this.scanning.run(() => this.scan());
  }

  /** True from the opening of the scanner until what it has read is acted on. */
  isScanning(): boolean {
    return this.scanning.isUnderWay();
  }

  private async scan(): Promise<void> {
    const asked = this.attendance.ask();
    const scanning = this.scanner.scan('every').catch((failure) => log.info('Nothing was scanned', failure));
    const scanned = await this.session.stay(scanning);
    const text = scanned?.trim();
    if (!text) return;
    const code = readQr(text);
    if (code) await this.open(code, asked);
    else if (isWebAddress(text)) this.browser.open(text);
    else await this.overlays.toast(this.textData().unknown);
  }

  private async open(code: QrPayload, asked: Asked): Promise<void> {
    if (code.type === 2 && !this.home.isAdmin()) return this.say('onlyAdmin');
    const problem = this.session.isAt(code.domain) ? undefined : problemOfForeign(code);
    if (problem) return this.say(problem);
    switch (code.type) {
      case 2:
        return this.attendanceCode.getEmpIdCheckIn(code);
      case 3:
        return this.groupCode.goChatQR(code);
      case 4:
      case 5:
        return this.attendanceCode.getOtherDataFromQr(code, asked);
      case 6:
        return this.webSignIn.getQrDataForWebLogin(code);
      case 9:
      case 10:
        return this.webSignIn.getQrDataForLogin(code);
    }
    return code.urlname ? this.navigation.push('QrblankpagePage', { data: JSON.stringify(code) }) : this.say('unknown');
  }

  private say(text: keyof ReturnType<typeof this.textData>): Promise<void> {
    return this.overlays.toast(this.textData()[text]);
  }
}

/** True for a text that is a web address and nothing else. */
function isWebAddress(text: string): boolean {
  return /^https?:\/\/\S+$/i.test(text) && URL.canParse(text);
}

/** What is said of a code that belongs to no tenant or to another one; nothing where that does not matter. */
function problemOfForeign({ type, domain }: QrPayload) {
  switch (type) {
    case 2:
    case 4:
      return domain ? 'otherDomain' : 'noDomain';
    case 3:
      return 'groupDomain';
    case 5:
      return 'socketDomain';
    default:
      return undefined;
  }
}
