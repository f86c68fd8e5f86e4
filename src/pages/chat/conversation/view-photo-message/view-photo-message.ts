import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { downloadOutline } from 'ionicons/icons';
import { TitleBar } from '@/components/frame/title-bar';
import { ZoomPhoto } from '@/components/pictures/zoom-photo';
import { Gallery, NoAlbum } from '@/platform/media/gallery';
import { log } from '@/providers/log';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { Spoken } from '@/providers/texts/spoken';

/** One photo, which the user can save to the phone's gallery. */
@Component({
  selector: 'page-view-photo-message',
  imports: [IonButton, IonIcon, Spoken, TitleBar, ZoomPhoto],
  template: `
    <app-title-bar text="View Photo">
      @if (fromPage() !== 'claimPolicy') {
        <ion-button [attr.aria-label]="'Save photo' | spoken" [disabled]="isSaving()" (click)="downLoadFile()">
          <ion-icon slot="icon-only" [icon]="icon" aria-hidden="true" />
        </ion-button>
      }
    </app-title-bar>
    <app-zoom-photo [address]="address()" [former]="former()" [busy]="isSaving()" />
  `,
})
export class ViewPhotoMessagePage {
  private readonly gallery = inject(Gallery);
  private readonly overlays = inject(Overlays);
  private readonly session = inject(Session);

  /** The photo's address, or its name under `link`. */
  readonly image = input.required<string>();
  readonly link = input('');
  /** Where the photo shows in its conversation: an older address, maybe, that the phone still has it from. */
  readonly former = input<string>();
  /** The name that the photo is stored under, where `image` is an address. */
  readonly photo = input('');
  /** The pictures of the claim policy are not for saving. */
  readonly fromPage = input<'claimPolicy'>();

  protected readonly address = computed(() =>
    this.link() ? `${this.link().replace(/\/$/, '')}/${this.image()}` : this.image(),
  );
  protected readonly isSaving = signal(false);
  protected readonly icon = downloadOutline;

  protected async downLoadFile() {
    if (this.isSaving()) return;
    this.isSaving.set(true);
    const saving = this.save().catch((failure) => {
      log.info('The photo is not saved', failure);
      return failure instanceof NoAlbum ? "File can't create." : 'Download Fail!Check your file extension name.';
    });
    const outcome = await this.session.stay(saving);
    this.isSaving.set(false);
    await this.overlays.toast(outcome, 5000);
  }

  /** Answers what the user is to read. */
  private async save(): Promise<string> {
    if (await this.gallery.has(this.image())) return 'Saved Complete!';
    const name = (this.photo() || this.image().split('?')[0]).split('/').at(-1)!;
    await this.gallery.save(this.address(), encodeURI(name));
    return 'Downloaded Complete!';
  }
}
