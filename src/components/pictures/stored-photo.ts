import { Component, effect, ElementRef, inject, input, linkedSignal, output, untracked } from '@angular/core';
import { resource } from '@/providers/resource';
import { PhotoChances } from '@/providers/storage/photo-chances';
import { addressLifetime, blankPhoto, type FileForm, StoredFiles } from '@/providers/storage/stored-files';

/** An empty picture: a fallback that tells of an error must not show while the address is still being asked for. */
const nothingYet = "data:image/svg+xml,%3Csvg xmlns='http://www.w3.org/2000/svg'/%3E";

/** A stored photo that fills its element; its fallback where there is none or it cannot be loaded. */
@Component({
  selector: 'app-stored-photo',
  template: `<img [src]="shown()" [alt]="alt()" loading="lazy" (error)="fail()" />`,
  styles: `
    :host {
      display: block;
      overflow: hidden;
    }

    img {
      display: block;
      width: 100%;
      height: 100%;
      object-fit: cover;
    }
  `,
})
export class StoredPhoto {
  private readonly chances = inject(PhotoChances).count;
  private readonly files = inject(StoredFiles);

  /** The file name that a record holds. */
  readonly name = input<string>();
  readonly form = input<FileForm>('employee');
  /** Where the photo lies when that is known already, such as one just taken. */
  readonly address = input<string>();
  /** What the photo shows, unless a text beside it says so. */
  readonly alt = input('');
  /** The picture in place of a photo that is missing: a silhouette, unless told otherwise. */
  readonly fallback = input(blankPhoto);
  /** Tells that there is no photo at its address. */
  readonly missing = output();

  private readonly stored = resource({
    params: () => ({ form: this.form(), name: this.name() }),
    loader: ({ params }) => this.files.address(params.form, params.name, { mayBeOld: !this.renewed }),
  });
  /** When a new address was last asked for. */
  private renewed = 0;
  protected readonly shown = linkedSignal(() => {
    if (this.address()) return this.address();
    const stored = this.stored.hasValue() ? this.stored.value() : blankPhoto;
    if (stored !== blankPhoto) return stored;
    return this.stored.isLoading() && this.fallback() !== blankPhoto ? nothingYet : this.fallback();
  });

  /** The chance at which the photo was last tried again. */
  private taken = untracked(this.chances);

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // One that comes while the photo is on its way counts once that has failed.
    effect((onCleanup) => {
      const chance = this.chances();
      const isMissing = !!this.name()?.trim() && !this.stored.isLoading() && this.shown() === this.fallback();
      if (!isMissing || chance === this.taken) return;
      // The faces of a long list, or under another screen, would ask by the hundred.
      const view = new IntersectionObserver((seen) => {
        if (!seen.at(-1)!.isIntersecting) return;
        view.disconnect();
        this.taken = chance;
        this.tryAgain();
      });
      view.observe(element);
      onCleanup(() => view.disconnect());
    });
  }

  private tryAgain() {
    const address = this.address() ?? (this.stored.hasValue() ? this.stored.value() : undefined);
    if (address) this.shown.set(address);
    else this.stored.reload();
  }

  /** The address may have run out: it is renewed, unless it is a new one. */
  protected fail() {
    this.shown.set(this.fallback());
    this.missing.emit();
    if (Date.now() < this.renewed + addressLifetime) return;
    this.renewed = Date.now();
    this.stored.reload();
  }
}
