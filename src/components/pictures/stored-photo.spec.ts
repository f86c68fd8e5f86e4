import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ListStatus } from '@/components/lists/list-status';
import { NetworkProvider } from '@/platform/network/network';
import { StoredFiles } from '@/providers/storage/stored-files';
import { StoredPhoto } from './stored-photo';

const picture = (id: unknown) => `data:image/svg+xml,%3Csvg xmlns='http://www.w3.org/2000/svg' id='${id}'/%3E`;

function openPhoto(address: StoredFiles['address']) {
  TestBed.configureTestingModule({ providers: [{ provide: StoredFiles, useValue: { address } }] });
  return drawPhoto();
}

async function drawPhoto() {
  const photo = TestBed.createComponent(StoredPhoto);
  photo.componentRef.setInput('name', 'aye.jpg');
  photo.componentRef.setInput('fallback', picture('none'));
  await photo.whenStable();
  const element = photo.nativeElement as HTMLElement;
  // The next component of a test would otherwise take its place in the document.
  element.removeAttribute('id');
  onTestFinished(() => element.remove());
  return { photo, image: element.querySelector('img')! };
}

it('shows a photo by a new address once the old one has run out, and its fallback when that is no better', async () => {
  let asked = 0;
  const { photo, image } = await openPhoto(async (_form, _name, { mayBeOld } = {}) =>
    picture(mayBeOld ? 'known' : ++asked),
  );
  expect(image.src).toBe(picture('known'));
  image.dispatchEvent(new Event('error'));
  await photo.whenStable();
  expect(image.src).toBe(picture(1));
  image.dispatchEvent(new Event('error'));
  await photo.whenStable();
  expect([image.src, asked]).toEqual([picture('none'), 1]);
});

describe('a photo that could not be had is tried again', () => {
  const tell = (event: 'offline' | 'online') => window.dispatchEvent(new Event(event));
  const comeBack = () => document.dispatchEvent(new Event('visibilitychange'));
  const loseNetwork = () =>
    vi.waitFor(() => {
      tell('offline');
      expect(TestBed.inject(NetworkProvider).checkNetwork()).toBe(false);
    });
  const readList = async () => {
    const isLoading = signal(true);
    const status = TestBed.createComponent(ListStatus);
    status.componentRef.setInput('list', { rows: signal([]), isLoading, failed: signal(false), reload: () => 0 });
    await status.whenStable();
    isLoading.set(false);
    await status.whenStable();
  };

  it.each([
    ['its user returns', () => 0, comeBack],
    ['the network does', loseNetwork, () => tell('online')],
    ['its list was read', () => 0, readList],
  ])('when %s', async (_, prepare, happens) => {
    const address = vi.fn<StoredFiles['address']>().mockResolvedValue(undefined);
    const { photo, image } = await openPhoto(address);
    await prepare();
    await photo.whenStable();
    expect([image.src, address.mock.calls.length]).toEqual([picture('none'), 1]);
    address.mockResolvedValue(picture('found'));
    await happens();
    await expect.poll(() => image.src).toBe(picture('found'));
    expect(address).toHaveBeenCalledTimes(2);
  });

  it('once it comes into view', async () => {
    const address = vi.fn<StoredFiles['address']>().mockResolvedValue(undefined);
    const { photo } = await openPhoto(address);
    const element = photo.nativeElement as HTMLElement;
    element.style.display = 'none';
    comeBack();
    await new Promise((later) => setTimeout(later, 300));
    expect(address).toHaveBeenCalledTimes(1);
    element.style.display = '';
    await expect.poll(() => address.mock.calls.length).toBe(2);
  });

  it('on the next screen, where the network has failed for a moment', async () => {
    const address = vi.fn<StoredFiles['address']>().mockResolvedValue('data:,none');
    const { photo } = await openPhoto(address);
    await expect.poll(() => address.mock.calls.length).toBe(2);
    await photo.whenStable();
    vi.setSystemTime(Date.now() + 2_000);
    address.mockResolvedValue(picture('found'));
    expect((await drawPhoto()).image.src).toBe(picture('found'));
  });

  it('ever more seldom where it is not there, for all its places at once, and when the network returns', async () => {
    const address = vi.fn<StoredFiles['address']>().mockResolvedValue('data:,none');
    const { photo, image } = await openPhoto(address);
    const images = [image];
    const asked = () => address.mock.calls.length;
    await expect.poll(asked).toBe(2);
    await photo.whenStable();
    for (let glance = 0; glance < 5; glance++) {
      vi.setSystemTime(Date.now() + 21_000);
      images.push((await drawPhoto()).image);
      comeBack();
      await new Promise((seen) => setTimeout(seen, 50));
    }
    expect(asked()).toBe(5);
    expect(images.map(({ src }) => src)).toEqual(images.map(() => picture('none')));
    await loseNetwork();
    address.mockResolvedValue(picture('found'));
    tell('online');
    await expect.poll(() => images.map(({ src }) => src)).toEqual(images.map(() => picture('found')));
    expect(asked()).toBe(6);
  });
});
