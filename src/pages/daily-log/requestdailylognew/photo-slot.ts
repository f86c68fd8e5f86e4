import { Component, DestroyRef, inject, input, model, resource } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { cameraOutline, closeOutline } from 'ionicons/icons';
import { StoredPhoto } from '@/components/pictures/stored-photo';
import { StagedFiles } from '@/platform/files/staged-files';
import { Camera } from '@/platform/media/camera';
import type { Attachment } from '@/providers/requests/attachments';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { StoredFiles } from '@/providers/storage/stored-files';

/** The photo of a check-in's start or end, or the button that takes it. */
@Component({
  selector: 'app-photo-slot',
  imports: [IonButton, IonIcon, StoredPhoto],
  template: `
    @if (photo()) {
      <span class="muted">{{ caption() }}</span>
      <button type="button" [attr.aria-label]="caption() + ' photo'" (click)="gotoDetail()">
        <app-stored-photo fallback="assets/imgErr.png" [address]="shown.value()" [hidden]="shown.isLoading()" />
      </button>
      @if (canRemove()) {
        <ion-button class="remove" color="danger" aria-label="Remove" (click)="photo.set('')">
          <ion-icon slot="icon-only" [icon]="icons.closeOutline" aria-hidden="true" />
        </ion-button>
      }
    } @else if (takeLabel()) {
      <ion-button class="uni" expand="block" fill="outline" (click)="takePicture()">
        <ion-icon slot="start" [icon]="icons.cameraOutline" aria-hidden="true" />
        {{ takeLabel() }}
      </ion-button>
    }
  `,
  styles: `
    :host {
      position: relative;
      align-self: end;
    }

    :host:not(:has(*)) {
      display: none;
    }

    button {
      display: block;
      width: 100%;
      aspect-ratio: 4 / 3;
      padding: 0;
      border: 1px solid var(--app-line);
      border-radius: var(--app-radius);
      overflow: hidden;
    }

    app-stored-photo {
      height: 100%;
    }

    [hidden] {
      visibility: hidden;
    }

    .remove {
      --border-radius: 50%;
      --padding-start: 0;
      --padding-end: 0;
      position: absolute;
      top: 0;
      right: 0;
      width: var(--app-touch);
    }
  `,
})
export class PhotoSlot {
  private readonly camera = inject(Camera);
  private readonly files = inject(StoredFiles);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly staged = inject(StagedFiles);

  /** Empty for none. */
  readonly photo = model.required<Attachment>();
  /** Where the photo lies, when the opener knows that. */
  readonly address = input<string>();
  readonly caption = input.required<string>();
  /** The words on the button that takes a photo; without them there is none. */
  readonly takeLabel = input('');
  readonly canRemove = input(false);

  protected readonly icons = { cameraOutline, closeOutline };
  private readonly ownAddresses: string[] = [];

  /** The photo of an unsent entry is still on this phone. */
  protected readonly shown = resource({
    params: () => this.photo() || undefined,
    loader: async ({ params: photo }) => {
      if (photo instanceof File) return this.addressOf(photo);
      if (this.address()) return this.address();
      const waiting = await this.staged.read(photo);
      return waiting ? this.addressOf(waiting) : this.files.address('checkin', photo);
    },
  });

  constructor() {
    inject(DestroyRef).onDestroy(() => this.ownAddresses.forEach((address) => URL.revokeObjectURL(address)));
  }

  protected async takePicture() {
    try {
      const taken = await this.camera.takePhoto({ size: 500 });
      if (taken) this.photo.set(this.files.named(taken, 'Vantor_CheckIn_'));
    } catch {
      await this.overlays.toast('Moving file Failed');
    }
  }

  protected async gotoDetail() {
    const data = this.shown.value();
    if (data) await this.navigation.push('ImageViewmorePage', { data });
  }

  private addressOf(file: File): string {
    const address = URL.createObjectURL(file);
    this.ownAddresses.push(address);
    return address;
  }
}
