import { HttpEventType, provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Directory, Filesystem } from '@capacitor/filesystem';
import { Downloads } from '@/platform/files/downloads';

describe('a download', () => {
  const url = 'https://t.test/rules.pdf';
  const copy = { folder: 'regulations', name: 'စည်းကမ်း.pdf' };
  const request = () => vi.waitFor(() => TestBed.inject(HttpTestingController).expectOne(url));
  let downloads: Downloads;

  beforeEach(async () => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    downloads = TestBed.inject(Downloads);
    await downloads.clear();
  });

  it('tells its progress, and replaces a copy only when it is complete', async () => {
    const progress = vi.fn();
    const first = downloads.download(url, copy, progress);
    const arriving = await request();
    arriving.event({ type: HttpEventType.DownloadProgress, loaded: 1, total: 4 });
    expect(progress).toHaveBeenCalledWith(0.25);
    expect(await downloads.find(copy)).toBeUndefined();
    arriving.flush(new Blob(['four']));
    expect(await first).toMatchObject({ size: 4 });

    const second = downloads.download(url, copy);
    (await request()).error(new ProgressEvent('error'));
    await expect(second).rejects.toMatchObject({ status: 0 });
    expect(await (await fetch((await downloads.find(copy))!.uri)).text()).toBe('four');
    expect(await downloads.find({ ...copy, folder: 'letters' })).toBeUndefined();
    expect(await downloads.find({ folder: 'letters', name: `../regulations/${copy.name}` })).toBeUndefined();

    await downloads.clear();
    expect(await downloads.find(copy)).toBeUndefined();
  });

  it('is kept under a name that is longer than phones allow', async () => {
    const long = { ...copy, name: `${'စည်းကမ်း '.repeat(20)}.pdf` };
    const kept = downloads.download(url, long);
    (await request()).flush(new Blob(['four']));
    expect(await kept).toMatchObject({ size: 4 });
    const folder = { path: `downloads/${copy.folder}`, directory: Directory.LibraryNoCloud };
    const { files } = await Filesystem.readdir(folder);
    expect(files.filter(({ name }) => new Blob([name]).size > 255)).toEqual([]);
  });

  it('is not kept for a user who has left meanwhile', async () => {
    const late = downloads.download(url, copy);
    const arriving = await request();
    await downloads.clear();
    arriving.flush(new Blob(['four']));
    await expect(late).rejects.toThrow();
    expect(await downloads.find(copy)).toBeUndefined();
  });
});
