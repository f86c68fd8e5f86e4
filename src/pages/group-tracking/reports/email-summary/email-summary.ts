import { Component, inject, input, linkedSignal, signal } from '@angular/core';
import { form, FormField, required, validate } from '@angular/forms/signals';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { ChoiceList, numbered } from '@/components/forms/choice-list';
import { ErrorLine } from '@/components/forms/error-line';
import { FormFooter } from '@/components/forms/form-footer';
import { TitleBar } from '@/components/frame/title-bar';
import { DateRangeBar } from '@/components/lists/date-range-bar';
import { Proposal } from '@/providers/forms/proposal';
import { keepWritten, Saving } from '@/providers/forms/saving';
import { closer } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { TenantServer } from '@/providers/servers/tenant-server';
import { texts } from '@/providers/texts/language';
import { recordDay } from '@/providers/texts/time-texts';
import { serviceReply } from '@/records/account/session';

const localPart = /[^<>()[\]\\.,;:\s@"]+(\.[^<>()[\]\\.,;:\s@"]+)*|".+"/;
const domain = /\[\d{1,3}(\.\d{1,3}){3}\]|([a-z\d-]+\.)+[a-z]{2,}/;
export const mailAddress = new RegExp(`^(${localPart.source})@(${domain.source})$`, 'i');

/** Has the server mail a group's check-ins of some days to somebody. */
@Component({
  selector: 'page-email-summary',
  providers: [Proposal, Saving],
  templateUrl: './email-summary.html',
  imports: [ChoiceList, DateRangeBar, ErrorLine, FormField, FormFooter, IonContent, IonInput, TitleBar],
})
export class EmailSummaryPage {
  protected readonly close = closer();
  private readonly overlays = inject(Overlays);
  private readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);

  /** The group: its name and its key. */
  readonly gpName = input('');
  readonly gpsys = input(0);

  protected readonly textData = texts({ send: ['Send', 'ပို့မည်'] });
  protected readonly trackingTypes = numbered(['All', 'Valid', 'Invalid']);

  private readonly today = inject(Proposal).day;
  protected readonly startDate = linkedSignal(this.today);
  protected readonly endDate = linkedSignal(this.today);
  protected readonly mail = form(signal({ t1: '', t5: '', t2: 'Check In Attendance', t3: '', n5: 0 }), (mail) => {
    required(mail.t1, { message: 'Please fill receiver email.' });
    // Not by `pattern`, which hands the expression on to the browser: that cannot read it.
    validate(mail.t1, ({ value }) =>
      value() && !mailAddress.test(value().trim()) ? { kind: 'address', message: 'Invalid Email Address!' } : undefined,
    );
    required(mail.t5, { message: 'Please fill receiver name.' });
  });

  constructor() {
    keepWritten(() => this.mail().dirty());
  }

  protected async sendEmail() {
    const [t7, t8] = [recordDay(this.startDate()), recordDay(this.endDate())];
    this.mail().markAsTouched();
    if (t7 > t8) return this.overlays.toast('Invalid Date', 5000);
    if (this.mail().invalid()) return;
    const mail = this.mail().value();
    const fields = { ...mail, t1: mail.t1.trim(), t6: this.gpName(), t7, t8, n1: this.gpsys() };
    const asking = { reply: serviceReply, callSite: 89, refusal: 'Send fail!' };
    const isSent = await this.saving.run(() =>
      this.overlays.during(this.server.perform('serviceChat/sendMail', fields, asking), 'Sending...'),
    );
    if (isSent) await this.close();
  }
}
