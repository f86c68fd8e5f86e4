import { addDays, format } from 'date-fns';
import { stayAway } from '@/testing/away';
import { press } from '@/testing/controls';
import { openScreen } from '@/testing/open-screen';
import { pick } from '@/testing/requests';
import { loseReply, outOfReach, sentTo } from '@/testing/servers';

const aDay = 24 * 60;
const saving = 'serviceOvertime/saveOvertime';
const listing = 'serviceOvertime/SearchOvertime';
const underPolicy = 1005;

describe('a form that is left open overnight', () => {
  const [today, tomorrow] = [0, 1].map((later) => addDays(new Date(), later));
  const shown = (day: Date) => format(day, 'dd MMM yyyy');

  it('is for the new day, with all that was typed, also where nobody can choose the day', async () => {
    const { page, server } = await openScreen('RequestearlyoutnewPage', {}, { as: underPolicy });
    await press('Save');
    await page.getByLabelText(/^Reason/).fill('Dentist');
    await press('Save');
    await expect.element(page.getByText(/could not be same/)).toBeVisible();
    await pick('End Time', '17:30');
    stayAway(aDay);
    for (const label of ['Applied Date', 'Start Date', 'End Date'])
      await expect.element(page.getByLabelText(label)).toHaveValue(shown(tomorrow));
    await press('Save');
    const day = format(tomorrow, 'yyyyMMdd');
    await expect
      .poll(() => sentTo(server, saving))
      .toMatchObject([{ t1: day, t2: day, t3: day, t5: 'Dentist', t9: '17:30' }]);
  });

  it('stays for the evening whose hours it tells, though only its times were chosen', async () => {
    const { page } = await openScreen('RequestovertimenewPage');
    // At any time of the day, midnight has passed.
    await pick('Start Time', '00:00');
    stayAway(aDay);
    await expect.element(page.getByLabelText('Applied Date')).toHaveValue(shown(tomorrow));
    await expect.element(page.getByLabelText('Start Date')).toHaveValue(shown(today));
  });

  it('keeps a day that was chosen, though it was the proposed one, and looks for what it has sent as that was', async () => {
    const { page, server } = await openScreen('RequestlatearrivalPage');
    await press('New request');
    await pick('Start Date', format(today, 'yyyy-MM-dd'));
    await pick('End Time', '23:30');
    stayAway(aDay);
    await expect.element(page.getByLabelText('Applied Date')).toHaveValue(shown(tomorrow));
    await expect.element(page.getByLabelText('End Date')).toHaveValue(shown(today));

    await page.getByLabelText(/^Reason/).fill('Bus strike');
    const list = server.answerTo(listing);
    loseReply(server, saving);
    const save = server.answerTo(saving);
    server.on(saving, (...asked) => {
      server.on(listing, outOfReach);
      return save(...asked);
    });
    await press('Save');
    await expect.element(page.getByText(/It may be saved/)).toBeVisible();
    server.on(listing, list);
    stayAway(aDay);
    await press('Save');
    await expect.element(page.getByLabelText(/^Reason/)).not.toBeInTheDocument();
    expect(sentTo(server, saving)).toHaveLength(1);
    expect(page.getByText(/last changes/).elements()).toEqual([]);
  });
});
