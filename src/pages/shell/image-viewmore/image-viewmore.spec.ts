import { openScreen } from '@/testing/open-screen';

describe('the image viewer', () => {
  it('zooms about the tapped spot and shows a picture in place of a broken one', async () => {
    const { page } = await openScreen('ImageViewmorePage', { data: 'assets/blank.jpg' });
    const photo = page.getByRole('img', { name: 'Photo' });
    await expect.element(photo).toHaveAttribute('style', 'width: 100%;');
    const before = photo.element().getBoundingClientRect();
    await photo.dblClick({ position: { x: 100, y: 100 } });
    await expect.element(photo).toHaveAttribute('style', 'width: 250%;');
    expect(photo.element().getBoundingClientRect().left).toBeCloseTo(before.left + 100 - 100 * 2.5, 0);
    await photo.dblClick({ position: { x: 300, y: 300 } });
    await expect.element(photo).toHaveAttribute('style', 'width: 100%;');

    photo.element().dispatchEvent(new Event('error'));
    await expect.element(photo).toHaveAttribute('src', 'assets/imgErr.png');
  });
});
