import { TestBed } from '@angular/core/testing';
import { Navigation } from '@/providers/screens/navigation';
import { employee, openScreen } from '@/testing/open-screen';
import { HomeTiles } from './home-tiles';

async function openTiles() {
  const home = await openScreen('HomePage');
  return { ...home, tiles: TestBed.inject(HomeTiles), push: vi.spyOn(TestBed.inject(Navigation), 'push') };
}

describe('the tiles of the home screen', () => {
  it('lead at once to the documents, of which the sections that not everybody has show when they hold something', async () => {
    const { page, server, tiles } = await openTiles();
    const release = server.hold('serviceOrder/getSelfOrderList');
    server.on('serviceOrder/getwarningletterList', () => ({ datalist: [] }));
    await tiles.open({ t4: 'HandbooklistPage' });
    const sections = () => [...document.querySelectorAll('app-fold-out')].map((one) => one.textContent.trim());
    await expect.poll(sections).toEqual(['Regulations', 'Others']);
    release();
    await expect.element(page.getByRole('button', { name: 'Self' })).toBeVisible();
    expect(sections()).toHaveLength(3);
  });

  it('open what was tapped last', async () => {
    const { tiles, push } = await openTiles();
    await Promise.all(['TabsPage', 'TabsPage', 'AdminPage'].map((t4) => tiles.open({ t4, syskey: 7 })));
    expect(push.mock.calls).toEqual([['AdminPage', { adsyskey: 7 }]]);
  });

  it('lead to the learning site of the user', async () => {
    const { tiles } = await openTiles();
    const open = vi.spyOn(window, 'open').mockReturnValue(null);
    await tiles.open({ t4: 'ELearningPage', t5: 'https://learning.example/', n7: 1 });
    expect(open.mock.lastCall?.[0]).toBe(`https://learning.example/${employee}/demo/7003`);
  });
});
