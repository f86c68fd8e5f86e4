import { TestBed } from '@angular/core/testing';
import { Camera, renamed } from '@/platform/media/camera';

/** A picture as phones store it: lying on its side, with a note that it has to be turned by 90°. */
async function phonePhoto(width: number, height: number): Promise<File> {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  canvas.getContext('2d')!.fillRect(0, 0, width, height);
  const jpeg = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg'));
  const turned = 'ffe10022457869660000' + '4d4d002a00000008' + '0001' + '011200030000000100060000' + '00000000';
  const note = Uint8Array.from(turned.match(/../g)!, (byte) => parseInt(byte, 16));
  return new File([jpeg!.slice(0, 2), note, jpeg!.slice(2)], 'IMG_1.jpeg', { type: 'image/jpeg' });
}

describe('the camera in a browser', () => {
  function userChooses(...files: File[]) {
    vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
      const chosen = new DataTransfer();
      files.forEach((file) => chosen.items.add(file));
      this.files = chosen.files;
      this.dispatchEvent(new Event(files.length ? 'change' : 'cancel'));
    });
  }

  it('hands a picture over upright and small enough to send', async () => {
    userChooses(await phonePhoto(2400, 1600));
    const photo = await TestBed.inject(Camera).takePhoto({ size: 300 });
    expect(photo!.type).toBe('image/jpeg');
    expect(await createImageBitmap(photo!)).toMatchObject({ width: 200, height: 300 });
  });

  it('puts a picture without a background on white, as paper is', async () => {
    const canvas = new OffscreenCanvas(30, 20);
    const paper = canvas.getContext('2d')!;
    userChooses(new File([await canvas.convertToBlob()], 'receipt.png'));
    const [photo] = await TestBed.inject(Camera).pickPhotos();
    paper.drawImage(await createImageBitmap(photo), 0, 0);
    expect([...paper.getImageData(15, 10, 1, 1).data]).toEqual([255, 255, 255, 255]);
  });

  it('gives the photos of two colleagues names that differ, though they take them in the same moment', async () => {
    vi.setSystemTime('2026-12-28T09:00');
    onTestFinished(() => void vi.useRealTimers());
    userChooses(await phonePhoto(30, 20));
    const take = () => TestBed.inject(Camera).takePhoto();
    const names = [await take(), await take()].map((photo) => photo!.name);
    expect(names).toEqual([expect.stringMatching(/^\d{17}\.jpg$/), expect.stringMatching(/^\d{17}\.jpg$/)]);
    expect(names[0]).not.toBe(names[1]);
  });

  it.each([
    ['a||b, 100%.heic', /^\d+\.heic$/],
    ['၁.၂.၃', /^\d+\.jpg$/],
  ])('leaves nothing of the name "%s" in a new one but the kind of picture', (own, name) => {
    expect(renamed(new File(['?'], own)).name).toMatch(name);
  });

  it('keeps to the limit, leaves what is no picture it can draw, and takes a cancel for no picture', async () => {
    const unknown = new File(['?'], 'scan.heic', { type: 'image/heic' });
    userChooses(unknown, await phonePhoto(30, 20), await phonePhoto(30, 20));
    const photos = await TestBed.inject(Camera).pickPhotos(2);
    expect(photos.map(({ name }) => name)).toEqual(['scan.heic', 'IMG_1.jpg']);
    userChooses();
    expect(await TestBed.inject(Camera).takePhoto()).toBeUndefined();
  });
});
