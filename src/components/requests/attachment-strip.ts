import { Component, computed, DestroyRef, inject, input, model, signal } from '@angular/core';
import type { FormValueControl } from '@angular/forms/signals';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { attachOutline, cameraOutline, closeOutline, folderOpenOutline, imagesOutline } from 'ionicons/icons';
import { StoredPhoto } from '@/components/stored-photo';
import { Camera } from '@/platform/camera';
import { texts } from '@/providers/language';
import { Navigation } from '@/providers/navigation';
import { Overlays } from '@/providers/overlays';
import type { Attachment } from '@/providers/requests/attachments';
import { type FileForm, StoredFiles } from '@/providers/stored-files';

/** The pictures attached to a request. A tap shows one in full. */
@Component({
  selector: 'app-attachment-strip',
  imports: [IonButton, IonIcon, IonSpinner, StoredPhoto],
  templateUrl: './attachment-strip.html',
  styleUrl: './attachment-strip.css',
})
export class AttachmentStrip implements FormValueControl<Attachment[]> {
  private readonly camera = inject(Camera);
  private readonly files = inject(StoredFiles);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);

  readonly value = model<Attachment[]>([]);
  readonly disabled = input(false);

  /** The kind of stored file. */
  readonly form = input.required<FileForm>();
  /** How many pictures there may be. */
  readonly limit = input(Infinity);

  protected readonly textData = texts({
    camera: ['Take Photo', 'ဓာတ်ပုံရိုက်ရန်'],
    library: ['Choose Existing', 'ဓာတ်ပုံရွေးရန်'],
    files: ['Choose File', 'ဖိုင်ရွေးရန်'],
    cancel: ['Cancel', 'မလုပ်ပါ'],
  });
  protected readonly icons = { attachOutline, closeOutline };
  protected readonly isAdding = signal(false);
  protected readonly isFull = computed(() => this.value().length >= this.limit());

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
    const { camera, library, files, cancel } = this.textData();
    const source = await this.overlays.choose<'camera' | 'library' | 'files'>(
      [
        { text: camera, icon: cameraOutline, value: 'camera' },
        { text: library, icon: imagesOutline, value: 'library' },
        { text: files, icon: folderOpenOutline, value: 'files' },
      ],
      cancel,
    );
    if (!source) return;
    this.isAdding.set(true);
    try {
      const photos = await this.photosFrom(source);
      const added = photos.map((photo) => this.files.named(photo, source === 'camera' ? 'Vantor_' : 'Vantor__'));
      this.value.update((value) => [...value, ...added]);
    } finally {
      this.isAdding.set(false);
    }
  }

  protected removePhoto(attachment: Attachment) {
    this.value.update((value) => value.filter((other) => other !== attachment));
  }

  protected async viewPhotos(attachment: Attachment) {
    const data =
      attachment instanceof File ? this.addressOf(attachment) : await this.files.address(this.form(), attachment);
    if (data) await this.navigation.push('ImageViewmorePage', { data });
  }

  private async photosFrom(source: 'camera' | 'library' | 'files'): Promise<File[]> {
    const room = this.limit() - this.value().length;
    if (source === 'library') return this.camera.pickPhotos(room);
    if (source === 'files') return this.camera.findPhotos(room);
    const photo = await this.camera.takePhoto();
    return photo ? [photo] : [];
  }

  private addressOf(file: File): string {
    const address = this.addresses.get(file) ?? URL.createObjectURL(file);
    this.addresses.set(file, address);
    return address;
  }
}
