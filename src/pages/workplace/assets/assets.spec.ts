import { assets } from '@sandbox/areas/workplace/assets';
import { page } from 'vitest/browser';
import { Camera } from '@/platform/media/camera';
import { Position } from '@/platform/position/position';
import { saveOnBadNetwork } from '@/testing/bad-network';
import { button } from '@/testing/controls';
import { employee, officer, openScreen } from '@/testing/open-screen';
import { scrollToEnd } from '@/testing/scroll-to-end';
import { loseReply, outOfReach, sentTo } from '@/testing/servers';

const dataorg = { syskey: employee, t2: 'Ma Aye Chan' };

describe('assets', () => {
  it('saves a record with its position once, though the answer is lost, and not before its photo has arrived', async () => {
    const { server } = await openScreen(
      'AssetAssignmentModifyPage',
      { dataorg },
      {
        providers: [
          { provide: Camera, useValue: { takePhoto: async () => new File(['photo'], 'camera.jpg') } },
          { provide: Position, useValue: { fix: async () => ({ latitude: 16.8, longitude: 96.12345678 }) } },
        ],
      },
    );
    const saved = () => sentTo(server, 'saveAssetAssignment');
    await button('Add').nth(1).click();
    await button('OK').click();
    await expect.element(page.getByText('Please fill description.')).toBeVisible();
    await expect.element(page.getByText('Please choose files.')).toBeVisible();

    await page.getByRole('textbox', { name: 'Description' }).fill('A scratch');
    await button('Take Photo').click();
    server.on('file/fileuploadMobile', outOfReach);
    await button('OK').click();
    await expect.element(page.getByText('Photo upload failed!')).toBeVisible();
    expect(saved()).toEqual([]);

    server.restore('file/fileuploadMobile');
    loseReply(server, 'serviceAssetAssignment/saveAssetAssignment');
    await button('OK').click();
    await expect.element(page.getByRole('button', { name: /A scratch/ })).toBeVisible();
    expect(saved()).toMatchObject([
      {
        syskey: 0,
        n2: 2,
        n3: 100301,
        n4: '16.800000',
        n5: '96.123457',
        t5: expect.stringMatching(/^Vantor_V-003_\d+_\d+\.jpg\|\|$/),
      },
    ]);
  });

  it('updates a record with its stored point, and deletes it', async () => {
    const { server } = await openScreen('AssetAssignmentModifyPage', { dataorg });
    const row = page.getByRole('button', { name: /Received/ });
    await row.click();
    await page.getByRole('textbox', { name: 'Description' }).fill('Received, with a scratch');
    // The user's other phone has added a photo.
    assets(server).find(({ holder }) => holder === employee)!.assetAssignmentDataset.datalist[0].t5 += 'scratch.svg||';
    await saveOnBadNetwork(server, 'serviceAssetAssignment/saveAssetAssignment', 'Update');
    await row.click();
    const changed = { syskey: 1003, t2: 'Received, with a scratch', t5: 'label.svg||scratch.svg||', n4: '16.825312' };
    expect(sentTo(server, 'saveAssetAssignment')).toMatchObject([changed, changed]);
    await button('Delete').click();
    await button('Yes').click();
    await expect.element(page.getByText('Deleted Successfully.')).toBeVisible();
    await expect.element(row).not.toBeInTheDocument();
  });

  it("pages another's assets, and only shows their records, the photos without a token", async () => {
    await openScreen(
      'AssetAssignmentModifyPage',
      { dataorg },
      { as: officer, prepare: ({ files }) => (files.photostatus = 1) },
    );
    await expect.element(page.getByText('Desk lamp')).toBeInTheDocument();
    await scrollToEnd(() => expect(page.getByText('No more data is available!').query()).not.toBeNull());
    await expect.element(button('Add')).not.toBeInTheDocument();
    await page.getByText(/Received in good/).click();
    await expect
      .poll(() => document.querySelector<HTMLImageElement>('app-attachment-strip img')?.src)
      .toMatch(/assetAssignment\/label\.svg$/);
    for (const name of ['Update', 'Delete', 'Take Photo', 'Remove'])
      await expect.element(button(name)).not.toBeInTheDocument();
  });
});
