import { TestBed } from '@angular/core/testing';
import { Directory, Filesystem } from '@capacitor/filesystem';
import { StagedFiles } from '@/platform/files/staged-files';

describe('staged files', () => {
  it('are kept under their bare names until they are removed', async () => {
    const staged = TestBed.inject(StagedFiles);
    const file = (name: string, content: string) => new File([content], name, { type: 'image/jpeg' });
    await Promise.all([
      staged.save(file('../a photo.jpg', 'first')),
      staged.save(file('ခွင့်.jpg', 'second')),
      staged.save(file('a photo.jpg', 'third')),
    ]);
    const found = await staged.read('a photo.jpg');
    expect(found).toMatchObject({ name: 'a photo.jpg', type: 'image/jpeg' });
    expect(await found!.text()).toBe('third');

    await staged.save(file('broken off.jpg', ''));
    expect(await staged.read('broken off.jpg')).toBeUndefined();

    await staged.remove('a photo.jpg');
    await staged.remove('a photo.jpg');
    expect(await staged.read('a photo.jpg')).toBeUndefined();
    expect(await (await staged.read('ခွင့်.jpg'))!.text()).toBe('second');
  });

  it('leave nothing of the folders of earlier versions', async () => {
    const old = [
      { path: 'zelkPhoto', directory: Directory.External },
      { path: 'VantorProfileImage', directory: Directory.ExternalStorage },
    ];
    for (const { path, directory } of old) {
      await Filesystem.writeFile({ path: `${path}/a.jpg`, directory, data: 'aW1hZ2U=', recursive: true });
    }
    await TestBed.inject(StagedFiles).removeOldPhotos();
    for (const folder of old) await expect(Filesystem.stat(folder)).rejects.toThrow();
  });
});
