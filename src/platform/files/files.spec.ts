import { Directory, Filesystem } from '@capacitor/filesystem';
import { clearLeftovers, fetchFile, writeFile } from '@/platform/files/files';

/** Tests share the phone's disk: another one looks at what a sign-out leaves there. */
afterAll(async () => {
  for (const path of ['parts', 'full']) {
    await Filesystem.rmdir({ path, directory: Directory.Cache, recursive: true });
  }
});

it('brings a large file to the disk whole, part by part', async () => {
  const content = Uint8Array.from({ length: 2_500_000 }, (_, index) => index % 251);
  const place = { path: 'parts/scan.pdf', directory: Directory.Cache };
  await writeFile(new File([content], 'scan.pdf'), place);
  const { data } = await Filesystem.readFile(place);
  const written = await (await fetch(`data:application/pdf;base64,${data}`)).bytes();
  expect(written.length).toBe(content.length);
  expect(written.every((byte, index) => byte === content[index])).toBe(true);
});

it('takes no empty file, which would never reach a server', async () => {
  await expect(fetchFile('data:text/plain,Hello', 'notes.txt')).resolves.toMatchObject({ size: 5 });
  await expect(fetchFile('data:text/plain,', 'notes.txt')).rejects.toThrow('notes.txt cannot be read');
});

it('keeps the file that was there, and no part of the new one, on a full disk', async () => {
  const place = { path: 'full/scan.pdf', directory: Directory.Cache };
  await writeFile(new File(['old'], 'scan.pdf'), place);
  const put = IDBObjectStore.prototype.put;
  const full = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (this: IDBObjectStore, entry) {
    if (entry.content) throw new DOMException('The disk is full', 'QuotaExceededError');
    return put.call(this, entry);
  });
  await expect(writeFile(new File(['new'], 'scan.pdf'), place)).rejects.toThrow('The disk is full');
  full.mockRestore();
  const { files } = await Filesystem.readdir({ ...place, path: 'full' });
  expect(files.map(({ name }) => name)).toEqual(['scan.pdf']);
  expect((await Filesystem.readFile(place)).data).toBe(btoa('old'));
});

it('clears what the camera has left, but what an iPhone is sending only at a sign-out', async () => {
  const photo = { path: 'photo.jpg', directory: Directory.Cache };
  const sending = { path: 'multipart.tmp', directory: Directory.Temporary };
  for (const place of [photo, sending]) await writeFile(new File(['content'], place.path), place);
  await clearLeftovers({ uploads: false });
  await expect(Filesystem.stat(photo)).rejects.toThrow();
  await expect(Filesystem.stat(sending)).resolves.toMatchObject({ type: 'file' });
  await clearLeftovers({ uploads: true });
  await expect(Filesystem.stat(sending)).rejects.toThrow();
});
