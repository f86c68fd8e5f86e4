import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import type { FieldTree } from '@angular/forms/signals';
import { IonContent } from '@ionic/angular/ion-content';
import { DeleteButton } from '@/components/forms/delete-button';
import { FormFooter } from '@/components/forms/form-footer';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { Events } from '@/providers/events';
import { keepWritten, Saving } from '@/providers/forms/saving';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { closer } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { refusable } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { serviceReply } from '@/records/account/session';
import { number, record } from '@/records/reader';
import { type SetupKind, titleOf } from './setup-kinds';

const saveReply = record({ ...serviceReply.fields, keyResult: number });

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
export class SetupForm {
  protected readonly close = closer();
  private readonly events = inject(Events);
  private readonly locations = inject(CheckinLocations);
  private readonly overlays = inject(Overlays);
  private readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  readonly kind = input.required<SetupKind>();
  /** The key of what it opens with; 0 for something new. */
  readonly syskey = input.required<number>();
  readonly fields = input.required<FieldTree<unknown>>();
  /** Checks the fields and answers what is to be saved; nothing when they say what is wrong with them. */
  readonly checked = input.required<() => object | undefined>();
  /** True while the fields wait for their choices. */
  readonly waiting = input(false);

  protected readonly title = titleOf(this.kind);
  protected readonly key = linkedSignal(() => this.syskey());
  protected readonly isBusy = computed(() => this.saving.isBusy() || this.waiting());

  constructor() {
    keepWritten(() => this.fields()().dirty());
  }

  protected async save() {
    const {
      save: [operation, callSite],
      changed,
      refillSite,
    } = this.kind();
    const fields = !this.isBusy() && this.checked()();
    if (!fields) return;
    const send = async (sent: object) => {
      const reply = await this.server.post(operation, { ...this.signature(), ...sent }, { reply: saveReply });
      if (reply.state) this.key.update((key) => reply.keyResult || key);
      return reply;
    };
    const way = { send, look: (sent: object) => this.isThere(sent) };
    // What turns out to be there has its key, so that later changes can follow.
    const isSaved = await this.saving.run(() => this.saving.save(fields, way, { callSite }));
    if (!isSaved) return;
    this.fields()().reset();
    this.events.publish(changed);
    await this.locations.getLocationList(2).catch((failure) => this.overlays.networkFailure(failure, refillSite));
  }

  /** Whether the list has what was sent, whose key is then known. */
  private async isThere(sent: object): Promise<boolean> {
    const { search, isSame } = this.kind();
    const asked = { searchVal: '', pager: { current: 1, size: many } };
    const { rows } = await this.server.post(search.operation, asked, { reply: refusable(search.reply) });
    const key = this.key();
    const row = rows.find((row) => (!key || row.syskey === key) && isSame(row, sent));
    if (row) this.key.set(row.syskey);
    return !!row;
  }

  /** The form closes also when the server refuses; it stays only when there is no answer. */
  protected async delete() {
    const {
      delete: [operation, callSite],
      changed,
      deleteQuestion,
    } = this.kind();
    if (this.isBusy() || !(await this.overlays.confirm(deleteQuestion))) return;
    await this.saving.run(async (left) => {
      const reply = await this.server.read(operation, this.signature(), { reply: serviceReply, callSite });
      if (!reply) return;
      if (reply.state) this.events.publish(changed);
      else void this.overlays.refusal(reply.msgDesc);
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
