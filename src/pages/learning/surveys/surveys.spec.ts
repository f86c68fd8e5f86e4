import { TestBed } from '@angular/core/testing';
import { surveys } from '@sandbox/areas/learning/surveys';
import { Sandbox } from '@sandbox/sandbox';
import { Navigation } from '@/providers/screens/navigation';
import { surveyRow } from '@/records/learning/survey';
import { stayAway } from '@/testing/away';
import { openScreen } from '@/testing/open-screen';
import { scrollToEnd } from '@/testing/scroll-to-end';
import { loseReply, outOfReach, sentTo, serverError, tellNoneInWords } from '@/testing/servers';

const save = 'serviceQuestion/savevote';
const trip = { data: surveyRow(surveys(new Sandbox())[0]) };

describe('surveys', () => {
  it('sends only answered questions, shows the own answers, and goes back from them to the list', async () => {
    const { page, server } = await openScreen('SurveyPage', { from: 'home' });
    await page.getByText('Annual staff trip').click();
    await page.getByRole('button', { name: 'Next' }).click();
    await page.getByRole('checkbox', { name: 'Karaoke' }).click();
    await page.getByRole('checkbox', { name: 'Hiking' }).click();
    await page.getByRole('button', { name: 'Next' }).click();
    loseReply(server, save);
    const release = server.hold(save);
    await page.getByRole('button', { name: 'Submit' }).click();
    void TestBed.inject(Navigation).pop();
    await expect.element(page.getByText('Still sending. Leave all the same?')).toBeVisible();
    release();

    await expect
      .poll(() => [...document.querySelectorAll('page-survey-answer li')].map((li) => li.textContent))
      .toEqual(['Hiking', 'Karaoke']);
    expect(sentTo(server, save)).toMatchObject([
      { n1: 1003, n4: 342, choiceList: [{ n2: 3421, choicesys: [34214, 34210] }] },
    ]);
    expect(sentTo(server, 'serviceQuestion/searchQueList')).toMatchObject([
      { start: 1, end: 30 },
      { start: 1, end: 60 },
    ]);
    await expect.poll(() => document.querySelector('page-subquestionlist')).toBeNull();
    await TestBed.inject(Navigation).pop();
    await expect.element(page.getByText('The new uniform')).toBeVisible();
  });

  it('refuses six ticks, and keeps the ticks of a vote that was not saved', async () => {
    const { page, server } = await openScreen('SubquestionlistPage', trip);
    const [next, submit] = ['Next', 'Submit'].map((name) => page.getByRole('button', { name }));
    await next.click();
    for (let place = 0; place < 6; place++) await page.getByRole('checkbox').nth(place).click();
    await next.click();
    await submit.click();
    await expect.element(page.getByText(/five answers at most/)).toBeVisible();

    await page.getByRole('button', { name: 'Previous' }).click();
    await page.getByRole('checkbox').first().click();
    await next.click();
    server.on(save, () => ({ state: true, msgDesc: 'This survey has ended.' }));
    await submit.click();
    await expect.element(page.getByText('This survey has ended.')).toBeVisible();
    server.on(save, serverError);
    await submit.click();
    await expect.element(page.getByText(/Can't connect/)).toBeVisible();
    const vote = { choiceList: [{ choicesys: [34211, 34212, 34213, 34214, 34215] }] };
    expect(sentTo(server, save)).toMatchObject([vote, vote]);
  });

  it('lists a vote that may have arrived, though its user has left without an answer', async () => {
    const { page, server } = await openScreen('SurveyPage', { from: 'home' });
    await page.getByText('ရုံးစားသောက်ဆိုင် စစ်တမ်း').click();
    await page.getByRole('checkbox').first().click();
    loseReply(server, save);
    server.on('serviceQuestion/getQueData', outOfReach);
    const submit = page.getByRole('button', { name: 'Submit' });
    await submit.click();
    await expect.element(page.getByText('It may be saved. Press again to find out.')).toBeVisible();
    await expect.element(submit).toBeEnabled();
    void TestBed.inject(Navigation).pop();
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect.poll(() => document.querySelectorAll('page-questionlist .unanswered')).toHaveLength(2);
  });

  it('pages, and shows an administrator the votes from the highest down', async () => {
    const { page, server } = await openScreen('SurveyPage', { from: 'admin' });
    const data = [3, 10, 0].map((vote_amount) => ({ t1: 'A', vote_amount }));
    server.on('serviceQuestion/adminvoterestult', () => ({ data: [{ t1: 'Which?', data }] }));
    tellNoneInWords(server, 'serviceQuestion/searchQueList');
    await expect.element(page.getByText('The new uniform')).toBeVisible();
    await scrollToEnd(() => expect(page.getByText('Weekly pulse 1').query()).not.toBeNull());
    await scrollToEnd(() => expect(sentTo(server, 'searchQueList').at(-1)).toMatchObject({ start: 43 }));
    await expect.element(page.getByText(/^Load(ing)? more/)).not.toBeInTheDocument();
    expect(page.getByText('No data found').query()).toBeNull();
    await page.getByText('Weekly pulse 12').click();
    const votes = () => [...document.querySelectorAll('.number')].map((count) => count.textContent);
    await expect.poll(votes).toEqual(['10', '3', '0']);
    data[1].vote_amount = 12;
    stayAway(10);
    await expect.poll(votes).toEqual(['12', '3', '0']);
  });
});
