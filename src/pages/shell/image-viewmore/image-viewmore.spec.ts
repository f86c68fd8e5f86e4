import { openScreen } from '@/testing/open-screen';

describe('the image viewer', () => {
  it('zooms about the tapped spot and shows a picture in place of a broken one', async () => {
    const { page } = await openScreen('ImageViewmorePage', { data: 'assets/blank.jpg' });
    const photo = page.getByRole('img', { name: 'Photo' });
    const width = () => Math.round(photo.element().getBoundingClientRect().width);
    await expect.poll(width).toBe(innerWidth);
    const before = photo.element().getBoundingClientRect();
    await photo.dblClick({ position: { x: 100, y: 100 } });
    await expect.poll(width).toBe(innerWidth * 2.5);
    expect(photo.element().getBoundingClientRect().left).toBeCloseTo(before.left + 100 - 100 * 2.5, 0);
    await photo.dblClick({ position: { x: 300, y: 300 } });
    await expect.poll(width).toBe(innerWidth);

    photo.element().dispatchEvent(new Event('error'));
    await expect.element(photo).toHaveAttribute('src', 'assets/imgErr.png');
  });
});
