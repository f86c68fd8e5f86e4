import { Component, ElementRef, inject, signal, viewChild } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { arrowForward, mailOutline } from 'ionicons/icons';
import { ErrorLine } from '@/components/forms/error-line';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { PayslipAccess } from '@/providers/payslip/payslip-access';
import { plainDigits } from '@/providers/texts/number-texts';
import { Spoken } from '@/providers/texts/spoken';

/** Takes the code that was e-mailed to the user, and opens their payslips with it. */
@Component({
  selector: 'page-payslipotp-mail-phone',
  styleUrl: '../factor.css',
  providers: [PayslipAccess],
  imports: [BusySpinner, ErrorLine, FormField, IonButton, IonContent, IonIcon, IonInput, Spoken, TitleBar],
  template: `
    <app-title-bar text="Payroll" />
    <ion-content>
      <app-busy-spinner [busy]="access.isLoading()" />
      <form class="form" novalidate (submit)="$event.preventDefault(); getconfirm()">
        <ion-icon class="sign" [icon]="icons.mailOutline" aria-hidden="true" />
        <ion-input
          [attr.aria-label]="'Code' | spoken"
          placeholder="Enter 6 digits"
          inputmode="numeric"
          autocomplete="one-time-code"
          [formField]="otpcode"
        />
        <app-error-line [text]="errormsg()" />
        <ion-button type="submit" [attr.aria-label]="'Confirm' | spoken">
          <ion-icon slot="icon-only" [icon]="icons.arrowForward" aria-hidden="true" />
        </ion-button>
      </form>
    </ion-content>
  `,
})
export class PayslipotpMailPhonePage {
  protected readonly access = inject(PayslipAccess);

  protected readonly icons = { arrowForward, mailOutline };
  protected readonly otpcode = form(signal(''));
  protected readonly errormsg = signal('');
  private readonly field = viewChild.required(IonInput, { read: ElementRef<HTMLIonInputElement> });

  ionViewDidEnter() {
    void this.field().nativeElement.setFocus();
  }

  protected async getconfirm() {
    // One that is copied from the e-mail can bring blanks along.
    const code = plainDigits(this.otpcode().value()).replace(/\s/g, '');
    const isCode = code.length === 6 && !code.includes('.');
    this.errormsg.set(isCode ? '' : 'Please enter 6 digits');
    if (isCode) await this.access.byMailCode(code);
  }
}
