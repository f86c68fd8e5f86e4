import { Directory, Filesystem } from '@capacitor/filesystem';
import { writeFile } from '@/platform/files/files';

it('brings a large file to the disk whole, part by part', async () => {
  const content = Uint8Array.from({ length: 2_500_000 }, (_, index) => index % 251);
  const place = { path: 'parts/scan.pdf', directory: Directory.Cache };
  await writeFile(new File([content], 'scan.pdf'), place);
  const { data } = await Filesystem.readFile(place);
  const written = await (await fetch(`data:application/pdf;base64,${data}`)).bytes();
  expect(written.length).toBe(content.length);
  expect(written.every((byte, index) => byte === content[index])).toBe(true);
});
