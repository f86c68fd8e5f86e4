import { inject, Service } from '@angular/core';
import type { CameraPlugin, MediaResult, Photo } from '@capacitor/camera';
import { isAndroidBefore } from '@/platform/device';
import { FilePicker } from '@/platform/files/file-picker';
import { chooseFiles, clearLeftovers, discard, fetchFile, writeFile } from '@/platform/files/files';
import { isPhone, platformName } from '@/platform/phone';
import { type Setback, Setbacks } from '@/platform/setbacks';

/** How the phone says that the user has left the camera, the editor, the film or the library without a picture. */
const cancels = [
  'User cancelled photos app',
  'OS-PLUG-CAMR-0006',
  'OS-PLUG-CAMR-0013',
  'OS-PLUG-CAMR-0017',
  'OS-PLUG-CAMR-0020',
];

const refusals: Record<string, Setback> = {
  'User denied access to camera': 'camera',
  'OS-PLUG-CAMR-0003': 'camera',
  'OS-PLUG-CAMR-0005': 'photos',
};

interface PhotoOptions {
  /** The longest side that the picture may have, in pixels: a poor network must carry it. */
  size?: number;
  /** Lets the user crop and turn the picture first; phones only. */
  edit?: boolean;
}

/** Pictures from the camera and from the phone's photo library, upright and in JPEG. */
@Service()
export class Camera {
  private readonly files = inject(FilePicker);
  private readonly setbacks = inject(Setbacks);

  /** A new picture; none when the user cancels, or has been told why there is none. */
  async takePhoto({ size, edit }: PhotoOptions = {}): Promise<File | undefined> {
    const photo = isPhone
      ? await this.onPhone((phone) =>
          platformName === 'android' && !edit
            ? takeLasting(phone)
            : // Turned upright first: an iPhone's editor forgets how the phone was held.
              phone.takePhoto({ editable: edit ? 'in-app' : 'no', correctOrientation: true }).then(takeOver),
        )
      : (await chooseFiles({ accept: 'image/*', capture: 'environment' })).at(0);
    return photo && renamed(await shrink(photo, size));
  }

  /** Pictures of the user's choice, at most as many as given; none when they cancel. */
  async pickPhotos(limit = Infinity, { size, edit }: PhotoOptions = {}): Promise<File[]> {
    const picked = isPhone
      ? await this.onPhone(async (phone) =>
          (await isAndroidBefore(13)) ? this.pickOlder(phone, limit, edit) : pickOnPhone(phone, limit, edit),
        )
      : await chooseFiles({ accept: 'image/*', multiple: limit > 1 });
    // Not every picker keeps to a limit.
    return shrinkAll(picked?.slice(0, limit) ?? [], size);
  }

  /** Pictures that the user finds among the phone's files, outside the photo library. */
  async findPhotos(limit: number): Promise<File[]> {
    return shrinkAll(await this.files.pickFiles(limit, 'image/*'));
  }

  /** A new video; none when the user cancels, or has been told why there is none. */
  async recordVideo(): Promise<File | undefined> {
    if (!isPhone) return (await chooseFiles({ accept: 'video/*', capture: 'environment' })).at(0);
    return this.onPhone((phone) => phone.recordVideo({}).then(takeOver));
  }

  /** A video of the user's choice; none when they cancel. */
  async pickVideo(): Promise<File | undefined> {
    return (await this.files.pickFiles(1, 'video/*').catch(() => [])).at(0);
  }

  /** Before Android 13 Google's services may show the library, and the camera's plugin may end the app over their pictures. */
  private async pickOlder(phone: CameraPlugin, limit: number, edit = false): Promise<File[]> {
    const photos: File[] = [];
    // The editor makes a JPEG of a HEIC, too. It takes one picture at a time.
    for (const picture of await this.files.pickPhotos(limit)) {
      photos.push(edit || (await isHeic(picture)) ? await crop(phone, picture) : picture);
    }
    return photos;
  }

  private async onPhone<T>(act: (phone: CameraPlugin) => Promise<T>): Promise<T | undefined> {
    const { Camera: phone } = await import('@capacitor/camera');
    try {
      return await act(phone);
    } catch (failure) {
      const { message = '', code = message } = failure as { code?: string; message?: string };
      if (!cancels.includes(code)) this.setbacks.tell(refusals[code] ?? 'failure');
      return undefined;
    } finally {
      // Its editor leaves the picture as it was before.
      void clearLeftovers({ uploads: false });
    }
  }
}

/** One picture after the other: they are large while they are drawn. */
async function shrinkAll(pictures: File[], size?: number): Promise<File[]> {
  const photos = [];
  for (const picture of pictures) photos.push(await shrink(picture, size));
  return photos;
}

async function pickOnPhone(phone: CameraPlugin, limit: number, edit = false): Promise<File[]> {
  const { results } = await phone.chooseFromGallery({
    allowMultipleSelection: limit > 1,
    limit: limit === Infinity ? 0 : limit,
    editable: edit ? 'in-app' : 'no',
  });
  return Promise.all(results.map(toFile));
}

/** Lets the user crop and turn a picture that has no file of its own yet. */
async function crop(phone: CameraPlugin, picture: File): Promise<File> {
  const { Directory } = await import('@capacitor/filesystem');
  const uri = await writeFile(await shrink(picture, 2400), { path: 'picture.jpg', directory: Directory.Cache });
  return phone
    .editURIPhoto({ uri })
    .then(takeOver)
    .finally(() => discard(uri));
}

async function toFile({ uri, webPath, thumbnail }: MediaResult): Promise<File> {
  const name = uri!.split('/').at(-1)!;
  if (platformName !== 'android') return fetchFile(webPath!, name);
  // Android leaves the signs of a picture's name as they are, also those that mean something in an address.
  const made = await fetchFile(webPath!.replace(/[%?#]/g, encodeURIComponent), name);
  // Its web view draws no HEIC: the smaller copy in JPEG that comes along takes the picture's place.
  return (await isHeic(made)) ? fetchFile(`data:image/jpeg;base64,${thumbnail}`, name) : made;
}

async function isHeic(picture: File): Promise<boolean> {
  return /^ftyp(hei|hev|mif)/.test(await picture.slice(4, 12).text());
}

/** What the camera has just made, without a copy left on the phone. */
function takeOver(made: MediaResult): Promise<File> {
  return toFile(made).finally(() => discard(made.uri!));
}

/** The plugin's older way. Android may end the app behind its camera: `LatePhoto` then hears of the picture at the next start. */
async function takeLasting(phone: CameraPlugin): Promise<File> {
  const { CameraResultType, CameraSource } = await import('@capacitor/camera');
  // To turn it upright here would take the phone twice the memory.
  const options = { source: CameraSource.Camera, resultType: CameraResultType.Uri, correctOrientation: false };
  return readLasting(await phone.getPhoto(options));
}

/** A picture that was taken in that way. */
export function readLasting({ path, webPath }: Photo): Promise<File> {
  return fetchFile(webPath!, 'photo.jpg').finally(() => discard(path!));
}

/**
 * A picture under a new name, which no other has and every record and address takes. Cameras call each one "photo.jpg",
 * and a name from a library may hold any sign.
 */
export function renamed(picture: File): File {
  const [extension = '.jpg'] = /\.\w{1,5}$/.exec(picture.name) ?? [];
  // Colleagues may take theirs in the same moment.
  const name = `${Date.now()}${Math.random().toFixed(4).slice(2)}`;
  return new File([picture], name + extension, { type: picture.type });
}

/** Draws a picture anew, upright and no larger than asked. One that cannot be drawn stays as it is. */
export async function shrink(photo: File, size = 1200): Promise<File> {
  const picture = await createImageBitmap(photo).catch(() => undefined);
  if (!picture) return photo;
  const scale = Math.min(1, size / Math.max(picture.width, picture.height));
  const canvas = document.createElement('canvas');
  canvas.width = Math.round(picture.width * scale);
  canvas.height = Math.round(picture.height * scale);
  const context = canvas.getContext('2d')!;
  // A JPEG has no clear background: it would be black, like the writing on it.
  context.fillStyle = 'white';
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.imageSmoothingQuality = 'high';
  context.drawImage(picture, 0, 0, canvas.width, canvas.height);
  picture.close();
  const drawn = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', 0.85));
  return drawn ? new File([drawn], `${photo.name.replace(/\.[^.]*$/, '')}.jpg`, { type: drawn.type }) : photo;
}
