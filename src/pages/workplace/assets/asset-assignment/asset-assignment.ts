import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { disabled, form, FormField, validate } from '@angular/forms/signals';
import { IonContent } from '@ionic/angular/ion-content';
import { DeleteButton } from '@/components/forms/delete-button';
import { ErrorLine } from '@/components/forms/error-line';
import { FormFooter } from '@/components/forms/form-footer';
import { TextBox } from '@/components/forms/text-box';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { PlaceLink } from '@/components/places/place-link';
import { AttachmentStrip } from '@/components/requests/attachment-strip';
import { AssetCard, type AssetHolder } from '@/pages/workplace/assets/asset-card';
import { Assets } from '@/pages/workplace/assets/assets';
import { Events } from '@/providers/events';
import { Deletions } from '@/providers/forms/deletions';
import { limit } from '@/providers/forms/limit';
import { Proposal } from '@/providers/forms/proposal';
import { type Kept, keepWritten, Saving } from '@/providers/forms/saving';
import { touchedFields } from '@/providers/forms/touched';
import { log } from '@/providers/log';
import { CurrentPosition } from '@/providers/places/current-position';
import { attachmentField, Attachments, attachmentsOf } from '@/providers/requests/attachments';
import { sameIn } from '@/providers/requests/request-kind';
import { resource } from '@/providers/resource';
import { closer } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { recordDay } from '@/providers/texts/time-texts';
import { clearReply } from '@/records/account/session';
import type { AssetAssignment, AssetSetup } from '@/records/workplace/asset';

/** One record about an asset, with photos and the place where it was made. */
@Component({
  selector: 'page-asset-assignment',
  imports: [
    AssetCard,
    AttachmentStrip,
    BusySpinner,
    DeleteButton,
    ErrorLine,
    FormField,
    FormFooter,
    IonContent,
    PlaceLink,
    TextBox,
    TitleBar,
  ],
  providers: [Proposal, Saving],
  template: `
    <app-title-bar [text]="orgflag() ? dataorg().t2 : user.userName">
      @if (data() && !orgflag()) {
        <app-delete-button [disabled]="saving.isBusy()" (click)="deleteAsset()" />
      }
    </app-title-bar>
    <ion-content>
      <app-busy-spinner [busy]="saving.isBusy()" />
      <div class="form" [inert]="saving.isBusy()">
        <app-asset-card class="card" [asset]="setupData()"
          ><b>{{ setupData().t2 }}</b></app-asset-card
        >
        <app-text-box label="Description" [rows]="2" [formField]="fields.description" />
        <app-error-line [field]="fields.description" />
        @if (place(); as place) {
          <app-place-link [position]="place" />
        }
        <app-attachment-strip
          form="assetAssignment"
          cameraOnly
          fallback="assets/defaultImage.png"
          [formField]="fields.photos"
        />
        <app-error-line [field]="fields.photos" />
      </div>
    </ion-content>
    @if (!orgflag()) {
      <app-form-footer
        cancel="Cancel"
        [submit]="data() ? 'Update' : 'OK'"
        [disabled]="saving.isBusy()"
        (goCancel)="close()"
        (btnsubmit)="saveData()"
      />
    }
  `,
  styles: '.card { margin: 0; }',
})
export class AssetAssignmentPage {
  private readonly assets = inject(Assets);
  private readonly attachments = inject(Attachments);
  protected readonly close = closer();
  private readonly deletions = inject(Deletions);
  private readonly events = inject(Events);
  private readonly overlays = inject(Overlays);
  protected readonly saving = inject(Saving);
  private readonly position = inject(CurrentPosition);
  private readonly now = inject(Proposal).now;
  private readonly server = inject(TenantServer);
  private readonly touched = touchedFields();
  protected readonly user = inject(Session).user()!;

  readonly setupData = input.required<AssetSetup>();
  readonly dataorg = input.required<AssetHolder>();
  /** True for the record of another employee, which only shows. */
  readonly orgflag = input(false);
  /** The record; none for a new one. */
  readonly data = input<AssetAssignment>();

  private readonly values = linkedSignal(() => valuesOf(this.data()));
  protected readonly fields = form(this.values, (record) => {
    disabled(record, () => this.orgflag());
    limit(record.description, 3000);
    validate(record.description, ({ value }) =>
      value().trim() ? undefined : { kind: 'blank', message: 'Please fill description.' },
    );
    validate(record.photos, ({ value }) =>
      value().length > 0 ? undefined : { kind: 'none', message: 'Please choose files.' },
    );
  });

  /** Where a new record is made. A save does not wait for it. */
  private readonly fix = resource({
    params: () => !this.data() || undefined,
    loader: () => this.position.find(30_000).catch((failure) => log.info('No position for the asset', failure)),
  });
  private readonly point = computed(() => {
    const [stored, fix] = [this.data(), this.fix.value()];
    return fix
      ? { n4: fix.latitude.toFixed(6), n5: fix.longitude.toFixed(6) }
      : { n4: stored?.n4 || 0, n5: stored?.n5 || 0 };
  });
  protected readonly place = computed(() => {
    const degrees = [this.point().n4, this.point().n5].map(Number);
    return degrees.some(Boolean) ? degrees.map((value) => value.toFixed(6)).join(',') : undefined;
  });

  constructor() {
    keepWritten(() => this.fields().dirty());
  }

  protected saveData() {
    return this.saving.submit(this.fields, async (left) => {
      if (!(await this.attachments.upload('assetAssignment', this.values().photos, { left }))) return false;
      const telling = { callSite: 24, stored: this.data(), tell: this.tellList };
      if (!(await this.saving.saveRow(this.kept, (now) => this.filledIn(now), telling))) return false;
      await this.close();
      return true;
    });
  }

  protected async deleteAsset() {
    if (this.saving.isBusy() || !(await this.overlays.confirm('Delete asset?'))) return;
    const syskey = this.data()?.syskey;
    const isGone = async () => !(await this.kept.rows()).some((record) => record.syskey === syskey);
    const deletion = { isGone, callSite: 25 };
    const reply = await this.saving.run(() =>
      this.deletions.delete('serviceAssetAssignment/deleteAssetAssignment', { syskey }, deletion),
    );
    // It may be gone also without an answer.
    this.tellList();
    if (!reply) return;
    if (!reply.state) return this.overlays.toast("Can't Delete!");
    await this.close();
    if (reply.msgDesc) await this.overlays.toast(reply.msgDesc);
  }

  private readonly tellList = () => this.events.publish('getAssetModifyList', 'getAssetModifyList');

  private readonly kept: Kept<AssetAssignment, ReturnType<typeof this.filledIn>> = {
    rows: async () => {
      const asset = await this.assets.read(this.user.empSK, this.setupData().syskey);
      return asset?.assetAssignmentDataset.datalist ?? [];
    },
    isSame: sameIn('t2', 't5'),
    send: (sent) => this.server.change('serviceAssetAssignment/saveAssetAssignment', sent, { reply: clearReply }),
  };

  private filledIn(now?: AssetAssignment) {
    const { description, photos } = this.touched(this.values(), valuesOf, { stored: this.data(), now });
    const { userId, userName, usersyskey, empSK } = this.user;
    return {
      syskey: this.data()?.syskey ?? 0,
      userId,
      userName,
      usersyskey,
      t2: description,
      t3: recordDay(this.now()[0]),
      t5: attachmentField(photos),
      n1: empSK,
      n2: this.setupData().n2,
      n3: this.setupData().syskey,
      ...this.point(),
    };
  }
}

/** What the form starts with. */
function valuesOf(record?: AssetAssignment) {
  return { description: record?.t2 ?? '', photos: attachmentsOf(record?.t5 ?? '') };
}
