import { Component, DestroyRef, inject, input, model, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { cameraOutline } from 'ionicons/icons';
import { PhotoTile } from '@/components/pictures/photo-tile';
import { StoredPhoto } from '@/components/pictures/stored-photo';
import { Camera } from '@/platform/media/camera';
import { Saving } from '@/providers/forms/saving';
import { OutboxFiles } from '@/providers/outbox/outbox-files';
import type { Attachment } from '@/providers/requests/attachments';
import { resource } from '@/providers/resource';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { StoredFiles } from '@/providers/storage/stored-files';
import { Spoken } from '@/providers/texts/spoken';

/** The photo of a check-in's start or end, or the button that takes it. */
@Component({
  selector: 'app-photo-slot',
  imports: [IonButton, IonIcon, IonSpinner, PhotoTile, Spoken, StoredPhoto],
  template: `
    @if (photo()) {
      <span class="muted">{{ caption() }}</span>
      <app-photo-tile
        removeColour="danger"
        [label]="'… photo' | spoken: caption()"
        [canRemove]="canRemove()"
        (opened)="gotoDetail()"
        (removed)="photo.set('')"
      >
        <app-stored-photo fallback="assets/imgErr.png" [address]="shown.value()" [hidden]="shown.isLoading()" />
      </app-photo-tile>
    } @else if (takeLabel()) {
      <ion-button class="uni" expand="block" fill="outline" [disabled]="isTaking()" (click)="takePicture()">
        @if (isTaking()) {
          <ion-spinner slot="start" name="circles" />
        } @else {
          <ion-icon slot="start" [icon]="cameraOutline" aria-hidden="true" />
        }
        {{ takeLabel() }}
      </ion-button>
    }
  `,
  styles: `
    :host {
      align-self: end;
    }

    :host:not(:has(*)) {
      display: none;
    }

    [hidden] {
      visibility: hidden;
    }
  `,
})
export class PhotoSlot {
  private readonly camera = inject(Camera);
  private readonly files = inject(StoredFiles);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly saving = inject(Saving);
  private readonly waiting = inject(OutboxFiles);

  /** Empty for none. */
  readonly photo = model.required<Attachment>();
  /** Where the photo lies, when the opener knows that. */
  readonly address = input<string>();
  readonly caption = input.required<string>();
  /** The words on the button that takes a photo; without them there is none. */
  readonly takeLabel = input('');
  readonly canRemove = input(false);

  protected readonly cameraOutline = cameraOutline;
  protected readonly isTaking = signal(false);
  private readonly ownAddresses: string[] = [];

  /** The photo of an unsent entry is still on this phone. */
  protected readonly shown = resource({
    params: () => this.photo() || undefined,
    loader: async ({ params: photo }) => {
      if (photo instanceof File) return this.addressOf(photo);
      if (this.address()) return this.address();
      const waiting = await this.waiting.read(photo);
      return waiting ? this.addressOf(waiting) : this.files.address('checkin', photo);
    },
  });

  constructor() {
    inject(DestroyRef).onDestroy(() => this.ownAddresses.forEach((address) => URL.revokeObjectURL(address)));
  }

  /** A save waits for the photo, which a slow phone prepares for seconds. */
  protected async takePicture() {
    this.isTaking.set(true);
    await this.saving.waitFor(this.take());
    this.isTaking.set(false);
  }

  private async take(): Promise<void> {
    try {
      const taken = await this.camera.takePhoto({ size: 500 });
      if (taken) this.photo.set(taken);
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
