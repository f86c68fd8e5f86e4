import { TestBed } from '@angular/core/testing';
import { StoredFiles } from '@/providers/storage/stored-files';
import { StoredPhoto } from './stored-photo';

it('shows a photo by a new address once the old one has run out, and its fallback when that is no better', async () => {
  const picture = (id: unknown) => `data:image/svg+xml,%3Csvg xmlns='http://www.w3.org/2000/svg' id='${id}'/%3E`;
  let asked = 0;
  const address: StoredFiles['address'] = async (_form, _name, { mayBeOld } = {}) =>
    picture(mayBeOld ? 'known' : ++asked);
  TestBed.configureTestingModule({ providers: [{ provide: StoredFiles, useValue: { address } }] });
  const photo = TestBed.createComponent(StoredPhoto);
  photo.componentRef.setInput('name', 'aye.jpg');
  photo.componentRef.setInput('fallback', picture('none'));
  await photo.whenStable();
  const image = (photo.nativeElement as HTMLElement).querySelector('img')!;
  expect(image.src).toBe(picture('known'));
  image.dispatchEvent(new Event('error'));
  await photo.whenStable();
  expect(image.src).toBe(picture(1));
  image.dispatchEvent(new Event('error'));
  await photo.whenStable();
  expect([image.src, asked]).toEqual([picture('none'), 1]);
});
