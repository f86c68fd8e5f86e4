import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { Downloads } from '@/platform/files/downloads';
import { isPhone, platformName } from '@/platform/phone';
import { Setbacks } from '@/platform/setbacks';

const album = 'zelkPhotos';

const refused = 'accessDenied';

/** The phone has no album for the app, and makes none. */
export class NoAlbum extends Error {}

/** The app's album in the phone's gallery. A browser has its downloads instead, an iPhone its camera roll. */
@Service()
export class Gallery {
  private readonly downloads = inject(Downloads);
  private readonly http = inject(HttpClient);
  private readonly setbacks = inject(Setbacks);

  /** Whether the album is known to hold a photo of that name. */
  async has(name: string): Promise<boolean> {
    if (platformName !== 'android' || name !== plain(name)) return false;
    const { Filesystem } = await import('@capacitor/filesystem');
    return Filesystem.stat({ path: `${await albumFolder()}/${name}` }).then(
      () => true,
      () => false,
    );
  }

  /** Downloads a photo into the album; fails unless it is there afterwards. */
  async save(address: string, name: string): Promise<void> {
    if (!isPhone) return this.download(address, plain(name));
    const { Media } = await import('@capacitor-community/media');
    const fileName = plain(name).replace(/\.\w+$/, '');
    try {
      if (platformName === 'ios') return void (await Media.savePhoto({ path: address, fileName }));
      const albumIdentifier = await albumFolder();
      // While the plugin downloads, no other call to the phone is answered.
      const [extension = '.jpg'] = /\.\w+$/.exec(name) ?? [];
      const copy = { folder: 'gallery', name: Math.random() + extension };
      const { uri: path } = await this.downloads.download(address, copy);
      await Media.savePhoto({ path, albumIdentifier, fileName }).finally(() => this.downloads.remove(copy));
    } catch (failure) {
      if ((failure as { code?: string }).code === refused) this.setbacks.tell('photos');
      throw failure;
    }
  }

  private async download(address: string, download: string): Promise<void> {
    const href = URL.createObjectURL(await firstValueFrom(this.http.get(address, { responseType: 'blob' })));
    Object.assign(document.createElement('a'), { href, download }).click();
    URL.revokeObjectURL(href);
  }
}

/** A name comes from outside: it can lead to no other folder. */
function plain(name: string): string {
  return name.replace(/^\.|[\\/:]/g, '_');
}

/** The folder of the album on Android, made when it is missing. */
async function albumFolder(): Promise<string> {
  const { Media } = await import('@capacitor-community/media');
  const find = async () => (await Media.getAlbums()).albums.find(({ name }) => name === album)?.identifier;
  const create = () => Media.createAlbum({ name: album }).then(find, () => undefined);
  const folder = (await find()) ?? (await create());
  if (!folder) throw new NoAlbum();
  return folder;
}
