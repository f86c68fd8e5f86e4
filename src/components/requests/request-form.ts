import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  input,
  model,
  output,
  signal,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { BusySpinner } from '@/components/busy-spinner';
import { DeleteButton } from '@/components/delete-button';
import { FormFooter } from '@/components/form-footer';
import { DecisionBox } from '@/components/requests/decision-box';
import { StatusDot } from '@/components/status-dot';
import { TitleBar } from '@/components/title-bar';
import type { FormMode } from '@/providers/requests/form-mode';
import type { RequestKind } from '@/providers/requests/request-kind';
import { Requests } from '@/providers/requests/requests';
import type { RequestStatus } from '@/records/request';

/** What stands around the fields of every request's form: its title, the trash of an own request, and the footer. */
@Component({
  selector: 'app-request-form',
  imports: [BusySpinner, DecisionBox, DeleteButton, FormFooter, IonContent, StatusDot, TitleBar],
  template: `
    <app-title-bar [text]="applicant()" [subtitle]="title()">
      <app-status-dot [status]="row()?.status" />
      @if (mode() === 'own') {
        <app-delete-button (click)="delete()" />
      }
    </app-title-bar>

    <ion-content>
      <app-busy-spinner [busy]="busy() || isDeleting()" />
      <div class="form">
        <ng-content />
        @if (row(); as row) {
          <app-decision-box [request]="row" [canDecide]="mode() === 'decide'" [(decision)]="decision" />
        }
      </div>
    </ion-content>

    @if (mode() !== 'look') {
      <app-form-footer
        [update]="mode() === 'own'"
        [disabled]="busy() || isDeleting()"
        (goCancel)="finish.emit()"
        (btnsubmit)="submit()"
      />
    }
  `,
  styles: `
    :host {
      display: contents;
    }

    app-status-dot {
      margin-inline: var(--app-space-m);
    }
  `,
})
export class RequestForm<R extends object> {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly requests = inject(Requests);

  readonly kind = input.required<RequestKind<R>>();
  /** The request; none for a new one. */
  readonly data = input.required<R | undefined>();
  readonly mode = input.required<FormMode>();
  readonly title = input.required<string>();
  readonly applicant = input.required<string>();
  /** True while the request is sent. */
  readonly busy = input.required<boolean>();
  /** The decision that the user takes. */
  readonly decision = model<RequestStatus>();

  readonly btnsubmit = output();
  /** The user is done with the form. */
  readonly finish = output();

  protected readonly isDeleting = signal(false);
  protected readonly row = computed(() => {
    const data = this.data();
    return data && this.kind().row(data);
  });

  protected submit() {
    this.btnsubmit.emit();
    // The first refusal may be out of sight, above what the user filled in last.
    afterNextRender(() => this.element.querySelector('app-error-line p')?.scrollIntoView({ block: 'center' }), {
      injector: this.injector,
    });
  }

  protected async delete() {
    if (await this.requests.remove(this.kind(), this.data()!, this.isDeleting)) this.finish.emit();
  }
}
