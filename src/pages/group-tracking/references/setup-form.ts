import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import type { FieldTree } from '@angular/forms/signals';
import { IonContent } from '@ionic/angular/ion-content';
import { DeleteButton } from '@/components/forms/delete-button';
import { FormFooter } from '@/components/forms/form-footer';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { Events } from '@/providers/events';
import { Deletions } from '@/providers/forms/deletions';
import { type Kept, keepWritten, Saving } from '@/providers/forms/saving';
import { touchedFields } from '@/providers/forms/touched';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { sameIn } from '@/providers/requests/request-kind';
import { closer } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { refusable } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { clearReply } from '@/records/account/session';
import { number, record } from '@/records/reader';
import { type SetupKind, titleOf } from './setup-kinds';

const keyReply = record({ keyResult: number });

/** More rows than anybody keeps. */
const many = 1000;

/** How long the form stays after the server has answered a deletion, in milliseconds. */
const farewell = 3000;

/** The screen around the fields of something that an administrator keeps. It stays open after a save. */
@Component({
  selector: 'app-setup-form',
  providers: [Saving],
  template: `
    <app-title-bar [text]="title()">
      @if (key() > 0) {
        <app-delete-button [disabled]="isBusy()" (click)="delete()" />
      }
    </app-title-bar>
    <ion-content>
      <app-busy-spinner [busy]="isBusy()" />
      <div class="form"><ng-content /></div>
    </ion-content>
    <app-form-footer
      cancel="Cancel"
      [submit]="key() > 0 ? 'Update' : 'OK'"
      [busy]="isBusy()"
      (goCancel)="close()"
      (btnsubmit)="save()"
    />
  `,
  styles: ':host { display: contents }',
  imports: [BusySpinner, DeleteButton, FormFooter, IonContent, TitleBar],
})
export class SetupForm<R extends { syskey: number }> {
  protected readonly close = closer();
  private readonly deletions = inject(Deletions);
  private readonly events = inject(Events);
  private readonly locations = inject(CheckinLocations);
  private readonly overlays = inject(Overlays);
  private readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly touched = touchedFields();

  readonly kind = input.required<SetupKind<R>>();
  /** What it opens with, unless that is something new. */
  readonly data = input.required<R | undefined>();
  readonly fields = input.required<FieldTree<unknown>>();
  /** Checks the fields and answers what is to be saved; nothing when they say what is wrong with them. */
  readonly checked = input.required<() => Record<string, unknown> | undefined>();
  /** True while the fields wait for their choices. */
  readonly waiting = input(false);

  protected readonly title = titleOf(this.kind);
  /** What has been saved last of what it shows. */
  private readonly saved = linkedSignal(() => this.data());
  protected readonly key = computed(() => this.saved()?.syskey ?? 0);
  protected readonly isBusy = computed(() => this.saving.isBusy() || this.waiting());

  constructor() {
    keepWritten(() => this.fields()().dirty());
  }

  protected async save() {
    const { changed, refillSite, save, fieldsOf, together } = this.kind();
    const entered = !this.isBusy() && this.checked()();
    if (!entered) return;
    const stored = this.key() ? this.saved() : undefined;
    const fill = (now?: R) => ({ ...this.signature(), ...this.touched(entered, fieldsOf, { stored, now, together }) });
    const telling = { callSite: save[1], stored, tell: () => this.events.publish(changed) };
    const outcome = await this.saving.run(() => this.saving.saveRow(this.kept, fill, telling));
    if (!outcome) return;
    const { made } = outcome;
    // Later changes follow under the key of what has been made.
    this.saved.set({ ...(made?.sent ?? entered), syskey: made?.key ?? this.key() } as R);
    // An earlier press may have arrived: what was typed since is still to be saved.
    if (this.kept.isSame(this.saved()!, entered)) this.fields()().reset();
    await this.locations.getLocationList(2).catch((failure) => this.overlays.networkFailure(failure, refillSite));
  }

  private readonly kept: Kept<R, object> = {
    rows: async () => {
      const { operation, reply } = this.kind().search;
      const fields = { searchVal: '', pager: { current: 1, size: many } };
      return (await this.server.post(operation, fields, { reply: refusable(reply), isLook: true })).rows;
    },
    isSame: (row, sent) => {
      const fields = this.kind().fieldsOf(row);
      return sameIn(...(Object.keys(fields) as never[]))(fields, sent);
    },
    send: async (body) => {
      const [operation] = this.kind().save;
      const answer = await this.server.change(operation, body, { reply: clearReply });
      return { ...answer, key: keyReply(answer).keyResult || undefined };
    },
  };

  /** The form closes also when the server refuses; it stays only when there is no answer. */
  protected async delete() {
    const {
      delete: [operation, callSite],
      changed,
      deleteQuestion,
    } = this.kind();
    if (this.isBusy() || !(await this.overlays.confirm(deleteQuestion))) return;
    const tell = () => this.events.publish(changed);
    await this.saving.run(async (left) => {
      const isGone = async () => !(await this.kept.rows()).some(({ syskey }) => syskey === this.key());
      const reply = await this.deletions.delete(operation, this.signature(), { isGone, callSite, tell });
      if (!reply) return;
      if (!reply.state) void this.overlays.refusal(reply.msgDesc);
      await new Promise((read) => setTimeout(read, farewell));
      if (!left.aborted) await this.close();
    });
  }

  /** What is changed, and by whom. */
  private signature() {
    const { userId, userName } = this.session.user()!;
    return { syskey: this.key(), userId, userName };
  }
}
