import { generalRequests } from '@sandbox/company/requests/general';
import { Camera } from '@/platform/media/camera';
import { choose } from '@/testing/choose';
import { press } from '@/testing/controls';
import { openScreen } from '@/testing/open-screen';
import { readyCamera, takePhoto } from '@/testing/requests';
import { sentTo, serverError } from '@/testing/servers';

const save = 'serviceGeneral/saveGeneral';

describe('general requests', () => {
  it('tells one refusal at a time, and uploads the photo only once all is well', async () => {
    const { page, server } = await openScreen('GenerallistPage', {}, { providers: [readyCamera] });
    const told = () =>
      page
        .getByText(/^Please, /)
        .elements()
        .map(({ textContent }) => textContent);
    await press('New request');
    await takePhoto();
    await expect.element(page.getByRole('img', { name: 'Attachment' })).toBeInViewport({ ratio: 1 });
    await press('Save');
    await expect.poll(told).toEqual(['Please, choose Service Type']);
    await choose('Service Type', 'Building');
    expect(told()).toEqual([]);
    await choose('Request Type', 'Repair');
    await choose('Cost Center', 'Finance');
    await choose('Priority', '-');
    await choose('Status', 'Rejected');
    await press('Save');
    await expect.poll(told).toEqual(['Please, fill description!']);
    await page.getByLabelText('Description').fill('The door sticks');
    await press('Save');
    await expect.element(page.getByText('Building, Repair, Status: Rejected')).toBeVisible();
    expect(sentTo(server, 'file/fileuploadMobile')).toHaveLength(1);
    expect(sentTo(server, save)).toMatchObject([
      { t1: 'TBA', n1: 53, n2: 72, n3: 0, n4: 4, n5: 62, t3: expect.stringMatching(/^IMG_/) },
    ]);
  });

  it('stays at the field that is filled in as a picture comes late', async () => {
    let finish!: (photo: File) => void;
    const photo = new Promise<File>((resolve) => (finish = resolve));
    const camera = { provide: Camera, useValue: { takePhoto: () => photo } };
    const { page } = await openScreen('GenerallistPage', {}, { providers: [camera] });
    await press('New request');
    await takePhoto();
    const form = await [...document.querySelectorAll('ion-content')].at(-1)!.getScrollElement();
    form.scrollTop = 0;
    await page.getByRole('button', { name: /^Service Type/ }).click({ force: true });
    await expect.element(page.getByRole('radio', { name: 'Building' })).toBeVisible();
    finish(await readyCamera.useValue.takePhoto());
    await expect.element(page.getByRole('img', { name: 'Attachment' })).toBeInTheDocument();
    await expect.poll(() => document.querySelector('app-attachment-strip ion-spinner')).toBeNull();
    expect(form.scrollTop).toBe(0);
  });

  it('shows the stored choices without their lists, and saves once these can be had', async () => {
    const { page, server } = await openScreen('GenerallistPage');
    server.on('serviceGeneral/servicetype', serverError);
    await page.getByText(/Status: Completed/).click();
    await expect.element(page.getByRole('button', { name: 'Service Type, Office Supplies' })).toBeInTheDocument();
    await press('Update');
    await expect.element(page.getByText(/-107]/)).toBeVisible();
    expect(page.getByText(/^Please, /).elements()).toEqual([]);
    expect(sentTo(server, save)).toEqual([]);
    server.restore('serviceGeneral/servicetype');
    await press('Update');
    await expect.poll(() => sentTo(server, save)).toMatchObject([{ syskey: 601, n1: 52, n2: 71, n5: 61 }]);
  });

  it('changes a completed request, in which a name that its list lacks is no choice', async () => {
    const { page, server } = await openScreen(
      'GenerallistPage',
      {},
      {
        prepare: (server) => generalRequests(server).forEach((row) => (row.costcenter = 'Closed down')),
      },
    );
    await page.getByText(/Status: Completed/).click();
    await press('Update');
    await expect.element(page.getByText('Please, choose Cost Center')).toBeVisible();
    await choose('Cost Center', 'Sales');
    await press('Update');
    await expect.poll(() => sentTo(server, save)).toMatchObject([{ syskey: 601, t1: 'GR-601', n1: 52, n2: 71, n4: 5 }]);
  });
});
