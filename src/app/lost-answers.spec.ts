import { forgetful } from '@sandbox/company/people';
import { leaveRequests } from '@sandbox/company/requests/leave';
import { page, userEvent } from 'vitest/browser';
import { saveOnBadNetwork } from '@/testing/bad-network';
import { choose } from '@/testing/choose';
import { button, press, says } from '@/testing/controls';
import { loose } from '@/testing/loose';
import { employee, openScreen } from '@/testing/open-screen';
import { pick } from '@/testing/requests';
import { sentTo } from '@/testing/servers';

const write = (label: RegExp, text: string) => page.getByLabelText(label).first().fill(text);

async function tick(label: string, entry: string) {
  // What was said of the last request may still lie over the field.
  await Promise.all([...document.querySelectorAll('ion-toast')].map((toast) => toast.dismiss()));
  await page.getByRole('button', { name: new RegExp(`^${label}`) }).click({ force: true });
  const choice = page.getByRole('checkbox', { name: entry });
  await choice.click();
  await userEvent.keyboard('{Escape}');
  await expect.element(choice).not.toBeInTheDocument();
}

async function fillInTime() {
  await pick('End Time', '23:59');
  await write(/^Reason/, 'Dentist');
}

/** Each kind of request: its list, where it is saved, and the least that it must hold. */
const kinds = [
  {
    list: 'RequestleavePage',
    save: 'serviceLeave/saveLeavetaken',
    async fillIn() {
      await choose('Leave Type', 'Annual Leave');
      await write(/^Reason/, 'Wedding');
    },
  },
  {
    list: 'RequestclaimPage',
    save: 'serviceOvertime/saveOvertime',
    async fillIn() {
      await choose('Claim Type', 'Taxi');
      await write(/^From Place/, 'Office');
      await write(/^To Place/, 'Port');
      await write(/^Amount/, '5000');
      await write(/^Description/, 'Samples');
    },
  },
  { list: 'RequestovertimePage', save: 'serviceOvertime/saveOvertime', fillIn: fillInTime },
  { list: 'RequestlatearrivalPage', save: 'serviceOvertime/saveOvertime', fillIn: fillInTime },
  { list: 'RequestearlyoutPage', save: 'serviceOvertime/saveOvertime', fillIn: fillInTime },
  {
    list: 'RequestTravelPage',
    save: 'serviceTravel/saveTravelRequest',
    async fillIn() {
      await choose('INS,OUS,ITS', 'OUS');
      await choose('Destination', 'Bangkok');
      await pick('Return Time', '23:59');
      await write(/^Purpose/, 'Fair');
      await tick('Mode of Travel', 'By Air');
      await tick('Vehicle Use', 'Public Transportation');
    },
  },
  {
    list: 'GenerallistPage',
    save: 'serviceGeneral/saveGeneral',
    async fillIn() {
      await choose('Service Type', 'Building');
      await choose('Request Type', 'Repair');
      await choose('Cost Center', 'Finance');
      await choose('Priority', 'Low');
      await choose('Status', 'Submitted');
      await write(/^Description/, 'The door sticks');
    },
  },
  { list: 'RequestTrainingPage', save: 'serviceTraining/saveTraining', fillIn: () => write(/^Course/, 'Welding') },
  {
    list: 'UnregAndIncompListPage',
    save: 'serviceAttApproval/saveAttApprovalList',
    as: forgetful,
    async fillIn() {
      await press('Search');
      const record = page.getByText(/^Rank ~/);
      await record.first().click();
      await expect.element(record).not.toBeInTheDocument();
      await write(/^Reason/, 'Forgot');
    },
  },
] as const;

it.each(kinds)('a request of $list is made once, whatever gets lost, though an older one is equal', async (kind) => {
  vi.setSystemTime('2026-05-08T08:30');
  const as = 'as' in kind ? kind.as : employee;
  const { server } = await openScreen(kind.list, {}, { as });
  server.distort = (reply) => (reply instanceof Blob ? reply : loose(reply));
  const write = async () => {
    if (kind.list === 'RequestleavePage') await press('More');
    await press('New request');
    await kind.fillIn();
  };
  const isClosed = () => expect.element(button('Save')).not.toBeInTheDocument();
  // A time that has been asked for is not offered again.
  const older = kind.list === 'UnregAndIncompListPage' ? 0 : 1;
  if (older) {
    await write();
    await press('Save');
    await isClosed();
    // The server takes no second leave for the same days but after a rejection.
    if (kind.list === 'RequestleavePage') leaveRequests(server)[0].n5 = 3;
  }

  await write();
  await saveOnBadNetwork(server, kind.save, 'Save');
  await says('Saved.');
  await isClosed();
  expect(sentTo(server, kind.save)).toHaveLength(older + 2);
});
