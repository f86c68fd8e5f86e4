import { TestBed } from '@angular/core/testing';
import { Navigation } from '@/providers/screens/navigation';
import { employee, openScreen } from '@/testing/open-screen';
import { outOfReach } from '@/testing/servers';
import { HomeTiles } from './home-tiles';

async function openTiles() {
  const home = await openScreen('HomePage');
  return { ...home, tiles: TestBed.inject(HomeTiles), push: vi.spyOn(TestBed.inject(Navigation), 'push') };
}

describe('the tiles of the home screen', () => {
  it('lead to the kinds of documents that the user is known to have', async () => {
    const { page, server, tiles, push } = await openTiles();
    server.on('serviceOrder/getwarningletterList', outOfReach);
    server.on('serviceOrder/getSelfOrderList', () => ({ totalCount: 2 }));
    await tiles.open({ t4: 'HandbooklistPage' });
    const menu = ['Regulations', 'Others', 'Self'].map((name) => expect.objectContaining({ name }));
    expect(push.mock.calls).toEqual([['HandbooklistPage', { menu }]]);
    await expect.element(page.getByText("Can't connect right now. [005-125]")).toBeVisible();
  });

  it('open what was tapped last', async () => {
    const { tiles, push } = await openTiles();
    await Promise.all(['HandbooklistPage', 'HandbooklistPage', 'AdminPage'].map((t4) => tiles.open({ t4, syskey: 7 })));
    expect(push.mock.calls).toEqual([['AdminPage', { adsyskey: 7 }]]);
  });

  it('lead to the learning site of the user', async () => {
    const { tiles } = await openTiles();
    const open = vi.spyOn(window, 'open').mockReturnValue(null);
    await tiles.open({ t4: 'ELearningPage', t5: 'https://learning.example/', n7: 1 });
    expect(open.mock.lastCall?.[0]).toBe(`https://learning.example/${employee}/demo/7003`);
  });
});
