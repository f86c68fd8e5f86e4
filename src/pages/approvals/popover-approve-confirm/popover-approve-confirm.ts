import { Component, DestroyRef, ElementRef, inject, input, linkedSignal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { ReasonBox } from '@/components/requests/reason-box';
import { AppLife } from '@/platform/app-life';
import { keepWritten } from '@/providers/forms/saving';
import { closer } from '@/providers/screens/navigation';

/** Asks for the reason of a decision. Whoever opens it judges what was typed. */
@Component({
  selector: 'page-popover-approve-confirm',
  imports: [IonButton, ReasonBox],
  template: `
    @if (title(); as title) {
      <h2 class="uni">{{ title }}</h2>
    }
    <app-reason-box placeholder="Write reason ..." [rows]="4" [(value)]="reason" />
    <div class="halves">
      <ion-button fill="outline" (click)="close('cancel')">Cancel</ion-button>
      <ion-button [disabled]="!reason()" (click)="close({ reason: reason() })">Save</ion-button>
    </div>
  `,
})
export class PopoverApproveConfirmPage implements OnInit {
  private readonly appLife = inject(AppLife);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly owner = inject(DestroyRef);

  /** The decision. */
  readonly title = input<string>();
  readonly close = closer<{ reason: string } | { unfinished: string } | 'cancel'>();
  /** What was written before for a decision that did not arrive. */
  readonly written = input('');
  /** After how many milliseconds it closes by itself, if it does. What is written by then is handed back. */
  readonly patience = input<number>();
  protected readonly reason = linkedSignal(() => this.written());

  constructor() {
    keepWritten(() => this.reason() !== this.written());
  }

  ngOnInit() {
    const patience = this.patience();
    if (patience) this.owner.onDestroy(this.appLife.after(patience, () => this.close({ unfinished: this.reason() })));
  }

  ionViewDidEnter() {
    return this.element.querySelector('ion-textarea')!.setFocus();
  }
}
