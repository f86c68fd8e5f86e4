import { Component, computed, DestroyRef, inject, input, linkedSignal, type Signal } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { type FieldTree, provideSignalFormsConfig } from '@angular/forms/signals';
import { IonContent } from '@ionic/angular/ion-content';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { filter, firstValueFrom } from 'rxjs';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { DeleteButton } from '@/components/forms/delete-button';
import { FormFooter } from '@/components/forms/form-footer';
import { DecisionBox } from '@/components/requests/decision-box';
import { StatusDot } from '@/components/requests/status-dot';
import { TitleBar } from '@/components/frame/title-bar';
import { Events } from '@/providers/events';
import { keepWritten, Saving } from '@/providers/forms/saving';
import { Language } from '@/providers/texts/language';
import { closer } from '@/providers/screens/navigation';
import type { FormMode } from '@/providers/requests/form-mode';
import type { RequestKind, RequestRow } from '@/providers/requests/request-kind';
import { Requests } from '@/providers/requests/requests';
import { Session } from '@/providers/session/session';

/** What the screen of a kind's form brings along. */
export interface RequestScreen<R extends object> {
  readonly kind: RequestKind<R>;
  /** The request; none for a new one. */
  readonly data: Signal<R | undefined>;
  /** The type that it was listed under, where the kind has types. */
  readonly listedType?: Signal<number>;
  readonly mode: Signal<FormMode>;
  readonly fields: FieldTree<unknown>;
  /** Whom the request is about, where the user picks that. */
  readonly employee?: Signal<Pick<RequestRow, 'empid' | 'empName'> | undefined>;
  /** True while the fields wait for the server. */
  readonly isLoading?: Signal<boolean>;
  /**
   * The request as the fields hold it; nothing while it cannot be sent, which the user has been told. No file leaves once
   * the user has.
   */
  filledIn(left: AbortSignal): Promise<object | undefined>;
  /** What a second decision sends beyond the stored request, such as fields that stay open; nothing as above. */
  addedToDecision?(): Promise<object | undefined>;
}

/**
 * The form of one request, around the fields that its kind adds: who asks, the decision, and the buttons that save,
 * decide and delete. A button marked `inTitleBar` stands there.
 */
@Component({
  selector: 'app-request-form',
  imports: [BusySpinner, DecisionBox, DeleteButton, FormFooter, IonContent, IonTextarea, StatusDot, TitleBar],
  // Of two fields side by side, the error line under them colours the one that is wrong.
  providers: [Saving, provideSignalFormsConfig({ classes: { wrong: ({ state }) => state().invalid() } })],
  templateUrl: './request-form.html',
  styles: `
    :host {
      display: contents;
    }

    /* A name needs more room than a number. */
    .halves {
      display: flex;
    }

    ion-textarea {
      flex: 1;
      min-width: 0;
    }

    ion-textarea:first-child {
      flex: 2;
    }
  `,
})
export class RequestForm<R extends { syskey: number }> {
  protected readonly close = closer();
  private readonly language = inject(Language);
  private readonly requests = inject(Requests);
  protected readonly saving = inject(Saving);
  private readonly user = inject(Session).user()!;

  readonly screen = input.required<RequestScreen<R>>();

  protected readonly title = computed(() => this.language.text(this.screen().kind.title));
  protected readonly row = computed(() => {
    const { kind, data } = this.screen();
    const record = data();
    return record ? kind.row(record) : undefined;
  });
  protected readonly applicant = computed(() => ({
    ...(this.row() ?? { empid: this.user.userId, empName: this.user.userName, refNo: 'TBA' }),
    ...this.screen().employee?.(),
  }));
  private readonly sendsBack = computed(() => this.screen().kind.secondDecision?.sendsBack);
  protected readonly canDecide = computed(() => this.screen().mode() === 'decide' && !this.sendsBack());
  protected readonly decision = linkedSignal(() => (this.sendsBack() ? 'submitted' : this.row()?.status));
  private readonly hasDecided = computed(() => this.canDecide() && this.decision() !== this.row()?.status);

  /** True after a delete that the server has not confirmed. */
  private mayBeGone = false;

  private readonly isReady = toObservable(computed(() => !this.screen().isLoading?.()));

  constructor() {
    keepWritten(() => {
      const { fields, mode } = this.screen();
      return mode() !== 'look' && (fields().dirty() || this.hasDecided());
    });
    const events = inject(Events);
    inject(DestroyRef).onDestroy(() => {
      if (this.mayBeGone) events.publish(this.screen().kind.reloadEvent);
    });
  }

  protected async btnsubmit() {
    // What the fields still wait for may decide what is asked of them.
    void this.saving.waitFor(firstValueFrom(this.isReady.pipe(filter(Boolean)), { defaultValue: true }));
    if (await this.saving.submit(this.screen().fields, (left) => this.save(left))) await this.close();
  }

  protected async delete() {
    const { kind, data } = this.screen();
    const isDone = await this.requests.remove(kind, data()!, 'form', this.saving);
    this.mayBeGone = !isDone;
    if (isDone) await this.close();
  }

  private async save(left: AbortSignal): Promise<boolean> {
    const screen = this.screen();
    const { kind, data, mode, listedType } = screen;
    const isDecision = mode() === 'decide';
    const record = await (isDecision ? this.decided() : screen.filledIn(left));
    left.throwIfAborted();
    if (!record) return false;
    const decision = isDecision ? { decision: this.decision(), callSite: kind.secondDecision?.callSite } : {};
    return this.requests.save(kind, record, this.saving, { stored: data(), type: listedType?.(), ...decision });
  }

  /** The request with its new status, as it is sent. */
  private async decided(): Promise<object | undefined> {
    const screen = this.screen();
    const added = screen.addedToDecision ? await screen.addedToDecision() : {};
    return added && { ...screen.kind.secondDecision!.fields(screen.data()!, this.decision()!, this.user), ...added };
  }
}
