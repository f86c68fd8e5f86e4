import { TestBed } from '@angular/core/testing';
import { type Fix, Position } from '@/platform/position/position';
import { Navigation } from '@/providers/screens/navigation';
import { openScreen } from '@/testing/open-screen';

describe('the current location', () => {
  it('follows the phone until the screen is closed', async () => {
    const hearers = new Set<(fix: Fix) => void>();
    const watch: Position['watch'] = (hear) => {
      hearers.add(hear);
      return () => hearers.delete(hear);
    };
    const providers = [{ provide: Position, useValue: { watch } }];
    const { page } = await openScreen('BackgroundLocationPage', {}, { providers });
    await expect.poll(() => hearers.size).toBe(1);
    hearers.forEach((hear) => hear({ latitude: 16.8253, longitude: 96.1289, accuracy: 10 }));
    await expect.element(page.getByText('16.8253,96.1289')).toBeVisible();

    await TestBed.inject(Navigation).setRoot('ThemePage');
    expect(hearers.size).toBe(0);
  });
});
