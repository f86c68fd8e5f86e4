import { Component, input } from '@angular/core';
import { FormField } from '@angular/forms/signals';
import { IonInput } from '@ionic/angular/ion-input';
import { ErrorLine } from '@/components/forms/error-line';
import { DateField } from '@/components/forms/date-field';
import { TextBox } from '@/components/forms/text-box';
import { RequestDays } from '@/components/requests/request-days';
import { RequestForm } from '@/components/requests/request-form';
import type { TimeRequest } from '@/providers/requests/time-request';

/** The form of a request for a span of time. Fields that are put inside take the place of its two clocks. */
@Component({
  selector: 'app-time-form',
  imports: [DateField, ErrorLine, FormField, IonInput, RequestDays, RequestForm, TextBox],
  template: `
    @let fields = request().fields;
    <app-request-form [screen]="request()">
      <app-request-days [data]="request().data()" [span]="fields.span">
        <app-error-line [text]="fields.span().errors()[0]?.message ?? request().hint()" />
      </app-request-days>
      <div class="halves">
        <ng-content>
          <app-date-field time label="Start Time" [formField]="fields.span.startTime" />
          <app-date-field time label="End Time" [formField]="fields.span.endTime" />
        </ng-content>
      </div>
      <!-- Hours that can't be say so themselves. -->
      <ion-input
        label="Hour"
        disabled
        [value]="request().totalHour()"
        [attr.role]="request().hasNoHours() ? 'alert' : null"
      />
      <app-text-box [formField]="fields.reason" />
      <app-error-line [field]="fields.reason" />
    </app-request-form>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class TimeForm {
  readonly request = input.required<TimeRequest>();
}
