import { Gallery } from '@/platform/media/gallery';
import { openScreen } from '@/testing/open-screen';

describe('the photo viewer', () => {
  const address = 'http://localhost:4300/files/employee/zawmin.svg';

  it.each([
    [{ image: address, photo: 'chat/new shelf.svg' }, 'new%20shelf.svg'],
    [{ image: address, former: 'http://localhost:4300/files/gone.svg' }, 'zawmin.svg'],
    [{ image: 'zawmin.svg', link: 'http://localhost:4300/files/employee/' }, 'zawmin.svg'],
  ])('saves what it shows, and says when it could not', async (params, name) => {
    const save = vi.fn().mockRejectedValueOnce(new Error('No room'));
    const providers = [{ provide: Gallery, useValue: { has: async () => false, save } }];
    const { page } = await openScreen('ViewPhotoMessagePage', params, { providers });
    await expect.element(page.getByAltText('Photo')).toHaveAttribute('src', address);

    await page.getByRole('button', { name: 'Save photo' }).click();
    await expect.element(page.getByText(/^Download Fail!/)).toBeVisible();
    await page.getByRole('button', { name: 'Save photo' }).click();
    await expect.element(page.getByText('Downloaded Complete!')).toBeVisible();
    expect(save).toHaveBeenLastCalledWith(address, name);
  });

  it.each([
    [1024, 768, 528],
    [390, 844, 390],
  ])(
    'shows all of an upright photo on a tablet, and fills a phone to its sides (%i × %i)',
    async (width, height, wide) => {
      const { page } = await openScreen('ViewPhotoMessagePage', {
        image: "data:image/svg+xml,%3Csvg xmlns='http://www.w3.org/2000/svg' width='900' height='1200'/%3E",
      });
      await page.viewport(width, height);
      const photo = page.getByAltText('Photo');
      const shown = () => Math.round(photo.element().getBoundingClientRect().width);
      await expect.poll(shown).toBe(wide);
      await photo.dblClick();
      expect(shown()).toBe(2.5 * wide);
      await photo.dblClick();
      await expect.element(photo).toBeInViewport({ ratio: 1 });
      photo.element().dispatchEvent(new WheelEvent('wheel', { deltaY: -2000, bubbles: true }));
      expect(shown()).toBe(5 * width);
    },
  );
});
