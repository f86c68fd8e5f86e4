import { Component, computed, DestroyRef, inject, input, linkedSignal, type Signal, signal } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { type FieldTree, provideSignalFormsConfig } from '@angular/forms/signals';
import { IonContent } from '@ionic/angular/ion-content';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { filter, firstValueFrom } from 'rxjs';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { lastDay } from '@/components/forms/date-field';
import { DeleteButton } from '@/components/forms/delete-button';
import { FormFooter } from '@/components/forms/form-footer';
import { DecisionBox } from '@/components/requests/decision-box';
import { StatusDot } from '@/components/requests/status-dot';
import { TitleBar } from '@/components/frame/title-bar';
import { Events } from '@/providers/events';
import type { Needed } from '@/providers/forms/needed';
import { keepWritten, Saving, unknownWords } from '@/providers/forms/saving';
import { Language, texts } from '@/providers/texts/language';
import { closer } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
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
  /** What it can't be sent without. */
  readonly needs?: () => readonly Needed[];
  /** True while the fields wait for something else from the server. */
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
  providers: [
    Saving,
    provideSignalFormsConfig({ classes: { wrong: ({ state }) => state().invalid() } }),
    { provide: lastDay, useFactory: () => signal('') },
  ],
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
  private readonly overlays = inject(Overlays);
  private readonly requests = inject(Requests);
  protected readonly saving = inject(Saving);
  private readonly user = inject(Session).user()!;

  readonly screen = input.required<RequestScreen<R>>();

  private readonly textData = texts({
    missing: [
      'Not sent: not all that this form needs could be loaded. Please try again.',
      'မပို့ရသေးပါ။ လိုအပ်သော အချက်အလက်အားလုံး မရရှိသေးပါ။ ထပ်မံကြိုးစားပါ။',
    ],
    unknown: unknownWords,
    news: ['More has been loaded. Please check the form and save again.', 'အချက်အလက် ထပ်မံရရှိပါသည်။ စစ်ဆေးပြီး ထပ်သိမ်းပါ။'],
  });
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

  private readonly needs = computed(() => this.screen().needs?.() ?? []);
  /** True while the fields wait for the server. */
  protected readonly isLoading = computed(
    () => !!this.screen().isLoading?.() || this.needs().some((need) => need.isLoading()),
  );
  private readonly isReady = toObservable(computed(() => !this.isLoading()));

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
    if (this.saving.isBusy()) return;
    // What the fields still wait for may decide what is asked of them.
    const isWhole = this.saving.waitFor(this.complete());
    const save = async (left: AbortSignal) => (await isWhole) && this.save(left);
    if (await this.saving.submit(this.screen().fields, save)) await this.close();
  }

  /**
   * Waits for what the form needs, and asks once more for what could not be read. False when that can't be had, or brings
   * something that the user has not seen: they have been told.
   */
  private async complete(): Promise<boolean> {
    const { fields } = this.screen();
    const before = JSON.stringify(fields().value());
    const lacking = this.needs().filter((need) => need.isMissing());
    await firstValueFrom(this.isReady.pipe(filter(Boolean)), { defaultValue: true });
    const canGoOn = await Promise.all(lacking.map((need) => !need.isMissing() || need.readAgain()));
    const isMissing = canGoOn.includes(false);
    const isNews = JSON.stringify(fields().value()) !== before || lacking.some((need) => need.isNews());
    if (!isMissing && !isNews) return true;
    // An earlier press may have sent it without.
    const missing = this.saving.mayBeThere ? 'unknown' : 'missing';
    await this.overlays.toast(this.textData()[isMissing ? missing : 'news'], 5000);
    return false;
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
