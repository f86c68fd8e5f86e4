import {
  booleanAttribute,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  input,
  model,
  signal,
} from '@angular/core';
import type { FormValueControl } from '@angular/forms/signals';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { attachOutline, cameraOutline, folderOpenOutline, imagesOutline } from 'ionicons/icons';
import { PhotoTile } from '@/components/pictures/photo-tile';
import { StoredPhoto } from '@/components/pictures/stored-photo';
import { breath } from '@/platform/breath';
import { Camera, renamed } from '@/platform/media/camera';
import { Saving } from '@/providers/forms/saving';
import { texts } from '@/providers/texts/language';
import { inFront, Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import type { Attachment } from '@/providers/requests/attachments';
import { type FileForm, StoredFiles } from '@/providers/storage/stored-files';
import { Spoken } from '@/providers/texts/spoken';

/** The pictures attached to a request. A tap shows one in full. */
@Component({
  selector: 'app-attachment-strip',
  imports: [IonButton, IonIcon, IonSpinner, PhotoTile, Spoken, StoredPhoto],
  templateUrl: './attachment-strip.html',
  styleUrl: './attachment-strip.css',
})
export class AttachmentStrip implements FormValueControl<Attachment[]> {
  private readonly camera = inject(Camera);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly files = inject(StoredFiles);
  private readonly isInFront = inFront();
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly saving = inject(Saving, { optional: true });

  readonly value = model<Attachment[]>([]);
  readonly disabled = input(false);

  /** The kind of stored file. */
  readonly form = input.required<FileForm>();
  /** How many pictures there may be. */
  readonly limit = input(Infinity);
  /** True when a further picture takes the place of the oldest; otherwise none can be added. */
  readonly replaces = input(false, { transform: booleanAttribute });
  /** True when a picture is stored under its own name and the time, not under the user's id. */
  readonly keepsName = input(false, { transform: booleanAttribute });
  /** True when pictures come only from the camera and the phone's pictures, not from its files. */
  readonly photosOnly = input(false, { transform: booleanAttribute });
  /** The longest side of a picture from the camera, in pixels, where it is not the usual. */
  readonly cameraSize = input<number>();
  /** True when pictures come from the camera alone. */
  readonly cameraOnly = input(false, { transform: booleanAttribute });
  /** What shows in place of a picture that cannot be loaded. */
  readonly fallback = input('assets/imgErr.png');

  protected readonly textData = texts({
    camera: ['Take Photo', 'ဓာတ်ပုံရိုက်ရန်'],
    library: ['Choose Existing', 'ဓာတ်ပုံရွေးရန်'],
    files: ['Choose File', 'ဖိုင်ရွေးရန်'],
    cancel: ['Cancel', 'မလုပ်ပါ'],
  });
  protected readonly icons = { attachOutline, cameraOutline };
  protected readonly isAdding = signal(false);
  /** How many pictures may be added. */
  protected readonly room = computed(() => this.limit() - (this.replaces() ? 0 : this.value().length));

  /** Where the added pictures lie while the form is open. */
  private readonly addresses = new Map<File, string>();
  protected readonly photos = computed(() =>
    this.value().map((attachment) =>
      attachment instanceof File
        ? { attachment, address: this.addressOf(attachment) }
        : { attachment, name: attachment },
    ),
  );

  constructor() {
    inject(DestroyRef).onDestroy(() => this.addresses.forEach((address) => URL.revokeObjectURL(address)));
  }

  protected async chooseFiles() {
    const source = this.cameraOnly() ? 'camera' : await this.chooseSource();
    if (!source) return;
    this.isAdding.set(true);
    const adding = this.add(source);
    await (this.saving?.waitFor(adding) ?? adding);
    this.isAdding.set(false);
  }

  private async add(source: 'camera' | 'library' | 'files'): Promise<void> {
    try {
      const photos = await this.photosFrom(source);
      const added = photos.map((photo) => this.named(photo, source === 'camera'));
      if (added.length === 0) return;
      this.value.update((value) => [...value, ...added].slice(this.replaces() ? -this.limit() : 0));
      await breath();
      // Forms end with their pictures, so an added one would lie below the edge. Whoever fills in a field is left there.
      if (this.isInFront() && !document.activeElement?.matches('input, textarea, ion-select'))
        this.element.querySelector('li:last-child')?.scrollIntoView({ block: 'nearest' });
    } catch {
      await this.overlays.toast('Moving file Failed');
    }
  }

  protected removePhoto(attachment: Attachment) {
    this.value.update((value) => value.filter((other) => other !== attachment));
  }

  protected async viewPhotos(attachment: Attachment) {
    const data =
      attachment instanceof File ? this.addressOf(attachment) : await this.files.address(this.form(), attachment);
    if (data && this.isInFront()) await this.navigation.push('ImageViewmorePage', { data });
  }

  private chooseSource() {
    const { camera, library, files, cancel } = this.textData();
    return this.overlays.choose<'camera' | 'library' | 'files'>(
      [
        { text: camera, icon: cameraOutline, value: 'camera' },
        { text: library, icon: imagesOutline, value: 'library' },
        ...(this.photosOnly() ? [] : [{ text: files, icon: folderOpenOutline, value: 'files' as const }]),
      ],
      cancel,
    );
  }

  private async photosFrom(source: 'camera' | 'library' | 'files'): Promise<File[]> {
    if (source === 'library') return this.camera.pickPhotos(this.room());
    if (source === 'files') return this.camera.findPhotos(this.room());
    const photo = await this.camera.takePhoto({ size: this.cameraSize() });
    return photo ? [photo] : [];
  }

  private named(photo: File, isTaken: boolean): File {
    if (!this.keepsName()) return this.files.named(photo, isTaken ? 'Vantor_' : 'Vantor__');
    return this.files.named(isTaken ? photo : renamed(photo));
  }

  private addressOf(file: File): string {
    const address = this.addresses.get(file) ?? URL.createObjectURL(file);
    this.addresses.set(file, address);
    return address;
  }
}
