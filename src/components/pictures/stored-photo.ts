import { Component, effect, ElementRef, inject, input, linkedSignal, output, untracked } from '@angular/core';
import { resource } from '@/providers/resource';
import { PhotoChances } from '@/providers/storage/photo-chances';
import { blankPhoto, type FileForm } from '@/providers/storage/stored-files';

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
  private readonly chances = inject(PhotoChances);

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
    // A new object shows the photo anew, though it may lie where it did.
    loader: async ({ params: { form, name } }) => ({
      address: await this.chances.address(form, name, name === this.failed),
    }),
  });
  /** The name of the photo that could not be had. */
  private failed?: string;
  protected readonly shown = linkedSignal(() => {
    if (this.address()) return this.address();
    const stored = this.stored.hasValue() ? this.stored.value().address : undefined;
    if (stored) return stored;
    return this.stored.status() === 'loading' && this.fallback() !== blankPhoto ? nothingYet : this.fallback();
  });

  /** The chance at which the photo was last tried again. */
  private taken = untracked(this.chances.count);

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // One that comes while the photo is on its way counts once that has failed.
    effect((onCleanup) => {
      const chance = this.chances.count();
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
    this.failed = this.name();
    this.stored.reload();
  }

  /** The address may have run out: another one is looked for, once. */
  protected fail() {
    this.shown.set(this.fallback());
    this.missing.emit();
    if (this.failed !== this.name()) this.tryAgain();
  }
}
