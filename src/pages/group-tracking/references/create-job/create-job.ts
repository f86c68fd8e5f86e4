import { Component, input, linkedSignal } from '@angular/core';
import { form, FormField, required } from '@angular/forms/signals';
import { IonInput } from '@ionic/angular/ion-input';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { ErrorLine } from '@/components/forms/error-line';
import { SetupForm } from '@/pages/group-tracking/references/setup-form';
import { referenceKind } from '@/pages/group-tracking/references/setup-kinds';
import type { JobReference } from '@/records/chat/group-tracking';

/** One reference: a new one, or one to change or delete. */
@Component({
  selector: 'page-create-job',
  imports: [ErrorLine, FormField, IonInput, IonTextarea, SetupForm],
  template: `
    <app-setup-form [kind]="kind" [data]="data()" [fields]="job" [checked]="checked">
      <ion-input class="uni" label="Ref ID" [formField]="job.t1" />
      <app-error-line [field]="job.t1" />
      <ion-textarea class="uni" label="Description" [rows]="3" [formField]="job.t2" />
      <app-error-line [field]="job.t2" />
      <ion-input class="uni" label="Project ID" [formField]="job.t3" />
    </app-setup-form>
  `,
})
export class CreateJobPage {
  /** The reference to change. */
  readonly data = input<JobReference>();

  protected readonly kind = referenceKind;

  private readonly entered = linkedSignal(() => {
    const { t1 = '', t2 = '', t3 = '' } = this.data() ?? {};
    return { t1, t2, t3 };
  });
  protected readonly job = form(this.entered, (job) => {
    required(job.t1, { message: 'Please Enter Job ID' });
    required(job.t2, { message: 'Please Enter Description' });
  });

  protected readonly checked = () => {
    this.job().markAsTouched();
    return this.job().valid() ? this.entered() : undefined;
  };
}
