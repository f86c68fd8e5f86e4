import { Component, inject, input, linkedSignal, resource } from '@angular/core';
import { blankPhoto, type FileForm, StoredFiles } from '@/providers/storage/stored-files';

/** A stored photo that fills its element; a blank one where there is none or it cannot be loaded. */
@Component({
  selector: 'app-stored-photo',
  template: `<img [src]="shown()" [alt]="alt()" loading="lazy" (error)="shown.set(blankPhoto)" />`,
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
  private readonly files = inject(StoredFiles);

  /** The file name that a record holds. */
  readonly name = input<string>();
  readonly form = input<FileForm>('employee');
  /** Where the photo lies when that is known already, such as one just taken. */
  readonly address = input<string>();
  /** What the photo shows, unless a text beside it says so. */
  readonly alt = input('');

  private readonly stored = resource({
    params: () => ({ form: this.form(), name: this.name() }),
    loader: ({ params }) => this.files.address(params.form, params.name),
  });
  protected readonly shown = linkedSignal(
    () => this.address() ?? (this.stored.hasValue() ? this.stored.value() : blankPhoto),
  );
  protected readonly blankPhoto = blankPhoto;
}
