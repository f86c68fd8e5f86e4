import { Component, computed, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { texts } from '@/providers/texts/language';

/** The buttons at the foot of a form: one leaves it, another saves it. A form's own stand between them. */
@Component({
  selector: 'app-form-footer',
  imports: [IonButton, IonFooter, IonToolbar],
  template: `
    <ion-footer>
      <ion-toolbar>
        <div class="halves">
          <ion-button class="uni" fill="outline" [disabled]="busy()" (click)="goCancel.emit()">
            {{ cancel() ?? textData().cancel }}
          </ion-button>
          <ng-content />
          <ion-button class="uni" [disabled]="disabled() || busy()" (click)="btnsubmit.emit()">{{
            label()
          }}</ion-button>
        </div>
      </ion-toolbar>
    </ion-footer>
  `,
  styles: `
    :host {
      display: contents;
    }

    div {
      padding: var(--app-space-s) var(--app-space-l);
    }
  `,
})
export class FormFooter {
  /** True for a record that exists already: the button says "Update". */
  readonly update = input(false);
  readonly disabled = input(false);
  /** True while neither of the two buttons may be pressed. */
  readonly busy = input(false);
  /** Other words for the two buttons, where a form has its own. */
  readonly cancel = input<string>();
  readonly submit = input<string>();

  readonly goCancel = output();
  readonly btnsubmit = output();

  protected readonly textData = texts({
    cancel: ['Cancel', 'မလုပ်ပါ'],
    save: ['Save', 'သိမ်းမည်'],
    update: ['Update', 'ပြင်ဆင်မည်'],
  });
  protected readonly label = computed(
    () => this.submit() ?? (this.update() ? this.textData().update : this.textData().save),
  );
}
