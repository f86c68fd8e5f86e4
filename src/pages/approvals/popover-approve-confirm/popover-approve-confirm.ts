import { Component, ElementRef, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TextBox } from '@/components/forms/text-box';
import { keepWritten } from '@/providers/forms/saving';
import { closer, handBack, type Unfinished } from '@/providers/screens/navigation';

/** Asks for the reason of a decision. Whoever opens it judges what was typed. */
@Component({
  selector: 'page-popover-approve-confirm',
  imports: [IonButton, TextBox],
  template: `
    @if (title(); as title) {
      <h2 class="uni">{{ title }}</h2>
    }
    <app-text-box placeholder="Write reason ..." [rows]="4" [(value)]="reason" />
    <div class="halves">
      <ion-button fill="outline" (click)="close('cancel')">Cancel</ion-button>
      <ion-button [disabled]="!reason()" (click)="close({ reason: reason() })">Save</ion-button>
    </div>
  `,
})
export class PopoverApproveConfirmPage {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** The decision. */
  readonly title = input<string>();
  readonly close = closer<{ reason: string } | Unfinished | 'cancel'>();
  /** What was written before for a decision that did not arrive. */
  readonly written = input('');
  protected readonly reason = linkedSignal(() => this.written());

  constructor() {
    keepWritten(() => this.reason() !== this.written());
    handBack(this.reason);
  }

  ionViewDidEnter() {
    return this.element.querySelector('ion-textarea')!.setFocus();
  }
}
