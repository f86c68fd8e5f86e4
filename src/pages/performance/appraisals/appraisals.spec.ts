import { TestBed } from '@angular/core/testing';
import { appraisalsOf } from '@sandbox/areas/performance/appraisals';
import { type Body, type Sandbox } from '@sandbox/sandbox';
import { type Locator, page, userEvent } from 'vitest/browser';
import type { ScreenParams } from '@/app/screens';
import { Navigation } from '@/providers/screens/navigation';
import { Session } from '@/providers/session/session';
import { stayAway } from '@/testing/away';
import { saveOnBadNetwork } from '@/testing/bad-network';
import { choose } from '@/testing/choose';
import { button } from '@/testing/controls';
import { administrator, drawApp, employee, officer, signIn } from '@/testing/open-screen';
import { scrollToEnd } from '@/testing/scroll-to-end';
import { noneInWords, sentTo, serverError } from '@/testing/servers';

const rows = () => page.getByText(/^Applied date/);

async function openList(
  as: number,
  domain: 'demo' | 'harbour',
  prepare?: (server: Sandbox) => void,
  params?: ScreenParams<'AppraisalListPage'>,
) {
  const { server } = await drawApp({ prepare });
  const session = TestBed.inject(Session);
  await session.chooseTenant({ ...session.demoTenant, domain });
  await turnTo(server, as, params);
  return server;
}

async function turnTo(server: Sandbox, as: number, params?: ScreenParams<'AppraisalListPage'>) {
  await signIn(server, as);
  await TestBed.inject(Navigation).setRoot('AppraisalListPage', params);
}

async function showTeam() {
  await button('Filters').click();
  await choose('Appraisals of', 'Team Members');
}

async function rate(field: Locator, grade: string) {
  // Not by its place, which may move while the boxes above it still grow.
  await expect.element(field).toBeEnabled();
  (field.element() as HTMLElement).click();
  await page.getByRole('radio', { name: grade }).click();
  await expect.element(page.getByRole('radio', { name: grade })).not.toBeInTheDocument();
}

async function send(label: 'Save' | 'Update') {
  await button(label).click();
  await expect.element(button(label)).not.toBeInTheDocument();
}

async function slideAndDelete(row: number) {
  const sliding = document.querySelectorAll('ion-item-sliding')[row];
  await sliding.open('end');
  await page.elementLocator(sliding.querySelector('ion-item-option')!).click();
}

describe('the list of appraisals', () => {
  it('opens no form until it knows which one the tenant has, and asks again after a failure', async () => {
    const server = await openList(employee, 'harbour', (server) =>
      server.on('serviceAppraisal/getAPARakFlag', serverError),
    );
    await expect.element(page.getByText(/\[002-18]/)).toBeVisible();
    server.restore('serviceAppraisal/getAPARakFlag');
    const release = server.hold('serviceAppraisal/getAPARakFlag');
    await button('New appraisal').click();
    await expect.poll(() => sentTo(server, 'getAPARakFlag')).toHaveLength(2);
    expect(button('Save').query()).toBeNull();
    release();
    await expect.element(page.getByLabelText('Employee Name')).toBeVisible();
  });

  it('loads on past the pages that "Self" hides, with ever more rows at once', async () => {
    const server = await openList(administrator, 'demo');
    const sizes = () => sentTo(server, 'getAPAHeaderByTemplateNDate').map(({ pager }) => (pager as Body)['size']);
    await expect.poll(() => rows().elements()).toHaveLength(2);
    await expect.poll(() => sizes().at(-1)).toBe(appraisalsOf(server, 'demo').length);
    expect(sizes().slice(0, 2)).toEqual([10, 20]);
    expect(sizes().length).toBeLessThan(8);
  });

  it('has those that others have made meanwhile when its user returns', async () => {
    const server = await openList(employee, 'demo');
    await expect.poll(() => rows().elements()).toHaveLength(2);
    const all = appraisalsOf(server, 'demo');
    const own = structuredClone(all.find(({ header }) => header.n1 === employee)!);
    own.header.syskey = 9001;
    all.unshift(own);
    stayAway(10);
    await expect.poll(() => rows().elements()).toHaveLength(3);
  });

  it('deletes a flexible appraisal only while a step is open', async () => {
    const server = await openList(officer, 'harbour', (server) => {
      const all = appraisalsOf(server, 'harbour');
      all.splice(0, all.length, ...all.filter(({ header }) => header.n1 === employee));
    });
    await showTeam();
    await slideAndDelete(1);
    await expect.element(page.getByText('You are not allowed to delete!')).toBeVisible();
    await button('OK').click();
    document.querySelector<HTMLElement>('ion-item-sliding .long-press-button')!.focus();
    await userEvent.keyboard('{Enter}');
    await button('Yes').click();
    await expect.poll(() => rows().elements()).toHaveLength(1);
    expect(appraisalsOf(server, 'harbour')).toMatchObject([{ header: { n4: 2, n5: 2 } }]);
  });
});

describe('the fixed form', () => {
  it('goes from the employee to the officer and back', async () => {
    const server = await openList(employee, 'demo');
    await button('New appraisal').click();
    await page
      .getByRole('textbox', { name: /^Description/ })
      .first()
      .fill('Closed twelve deals');
    await rate(button(/^Select Rating/).first(), '4');
    await send('Save');

    await turnTo(server, officer);
    await showTeam();
    await rows().first().click();
    await rate(button(/^Select Rating/).nth(1), '5');
    await page
      .getByRole('textbox', { name: /^Remark/ })
      .nth(1)
      .fill('Well done');
    // It stands among the officer's own, too.
    const list = 'serviceAppraisal/getAPAHeaderByTemplateNDate';
    const answer = server.answerTo(list);
    server.on(list, (body, asked) => (body['mstatus'] === 1 ? noneInWords : answer(body, asked)));
    await send('Update');
    expect(sentTo(server, 'saveAppraisal')).toMatchObject([
      { appraisalHeaderData: { syskey: 0, n1: employee, n2: 0, t6: '', n3: 1, n4: 1 } },
      { appraisalHeaderData: { n1: employee, t5: 'Ma Aye Chan', n2: officer, t6: 'U Zaw Min' } },
    ]);
    expect((sentTo(server, 'saveAppraisal')[1]['arlData'] as Body[])[0]).toMatchObject({
      t3: 'Closed twelve deals',
      n4: 74,
      n5: 75,
      tid: 'Annual review',
    });

    await turnTo(server, employee);
    await rows().first().click();
    await expect.element(page.getByRole('textbox', { name: /^Remark/ }).nth(1)).toHaveValue('Well done');
  });

  it('is about the member whose list it was begun in, also one who has the name of the user', async () => {
    const member = { data: { syskey: employee, t1: 'V-003' }, checkorg: 'org', empsk: employee };
    const server = await openList(officer, 'demo', undefined, {
      ...member,
      othername: 'U Zaw Min',
      username: 'U Zaw Min',
    });
    await button('New appraisal').click();
    await send('Save');
    expect(sentTo(server, 'getAPAHeaderByTemplateNDate')[0]).toMatchObject({ n1: employee, mstatus: 1 });
    expect(sentTo(server, 'saveAppraisal')).toMatchObject([{ appraisalHeaderData: { n1: employee } }]);
  });

  it('keeps the template of a saved appraisal, and saves nothing while its answers could not be read', async () => {
    const template = 'serviceAppraisal/getAPATemplate';
    const server = await openList(employee, 'demo', (server) => server.on(template, serverError));
    await rows().first().click();
    await expect.element(button('Try again')).toBeVisible();
    await expect.element(button('Update')).toBeDisabled();
    server.restore(template);
    await button('Try again').click();
    await expect
      .element(page.getByRole('textbox', { name: /^Description/ }).first())
      .toHaveValue('Met the targets that we agreed on.');
    await expect.element(button(/^Template/)).toBeDisabled();
  });

  it('keeps the answers to a template while another one is looked at', async () => {
    await openList(employee, 'demo');
    await button('New appraisal').click();
    const description = page.getByRole('textbox', { name: /^Description/ }).first();
    await description.fill('Closed twelve deals');
    for (const [template, answer] of [
      ['All-round review (360°)', ''],
      ['Annual review', 'Closed twelve deals'],
    ]) {
      await choose('Template', template);
      await expect.element(description).toHaveValue(answer);
    }
    await choose('Template', 'All-round review (360°)');
    await expect.element(description).toHaveValue('');
    void TestBed.inject(Navigation).pop();
    await expect.element(page.getByText('Leave without saving?')).toBeVisible();
  });

  it('is made once, whatever gets lost, also beside an equal one', async () => {
    const server = await openList(employee, 'demo');
    const before = appraisalsOf(server, 'demo').length;
    await button('New appraisal').click();
    await send('Save');
    await button('New appraisal').click();
    await saveOnBadNetwork(server, 'serviceAppraisal/saveAppraisal', 'Save');
    await expect.element(button('Save')).not.toBeInTheDocument();
    expect(appraisalsOf(server, 'demo')).toHaveLength(before + 2);
  });

  it('keeps the rating and the period that the officer has given while the form was open', async () => {
    const server = await openList(employee, 'demo');
    await rows().first().click();
    const description = page.getByRole('textbox', { name: /^Description/ }).first();
    await description.fill('Closed twelve deals');
    const own = appraisalsOf(server, 'demo').find(({ header }) => header.n1 === employee)!;
    const [question, answer] = [...own.answers][0];
    own.answers.set(question, { ...answer, n5: 75 });
    own.header.t3 = '20260101';
    await saveOnBadNetwork(server, 'serviceAppraisal/saveAppraisal', 'Update');
    await expect.element(button('Update')).not.toBeInTheDocument();
    expect(own.answers.get(question)).toMatchObject({ t3: 'Closed twelve deals', n5: 75 });
    expect(own.header.t3).toBe('20260101');
    expect(sentTo(server, 'saveAppraisal')).toHaveLength(2);

    await rows().first().click();
    await description.fill('Closed ten deals');
    own.header.n4 = 2;
    await button('Update').click();
    await expect.element(page.getByText('Not saved: the request has been decided meanwhile.')).toBeVisible();
    expect(sentTo(server, 'saveAppraisal')).toHaveLength(2);
  });

  it('offers no update of an own appraisal that is submitted', async () => {
    await openList(employee, 'demo');
    await rows().last().click();
    await expect.element(page.getByText('Quality of work')).toBeVisible();
    expect(button('Update').query()).toBeNull();
  });
});

describe('the flexible form', () => {
  async function pick(name: string) {
    await page.getByLabelText('Employee Name').click();
    await page.getByRole('searchbox').fill(name);
    await expect.poll(() => page.getByRole('radio').elements()).toHaveLength(1);
    await page.getByRole('radio').click();
    await expect.element(page.getByRole('searchbox')).not.toBeInTheDocument();
  }

  it('has each approver rate their own step, sub-questions in place of their question', async () => {
    const server = await openList(officer, 'harbour');
    await button('New appraisal').click();
    await pick('Aye Chan');
    await expect.element(button(/^Approval 2\(HR Manager\)/).first()).toBeDisabled();
    await rate(button(/^Approval 1/).nth(1), 'Very good = 80');
    await send('Save');
    await expect.element(page.getByText('Ma Aye Chan').first()).toBeVisible();
    const [first] = sentTo(server, 'saveUpdatedAppraisal');
    expect(first).toMatchObject({
      appraisalHeaderData: { syskey: 0, n1: employee, n2: officer, t6: 'U Zaw Min', n7: 1, n4: 0 },
      arlData: [
        { n3: 1000, n9: 0, userid: 'V-003' },
        { n3: 1011, n9: 1010, n4: 74, n5: 0 },
        { n3: 1012 },
        { n3: 1100 },
      ],
    });

    await turnTo(server, administrator);
    await showTeam();
    await rows().first().click();
    await expect.element(button(/^Approval 1/).first()).toBeDisabled();
    await expect.element(button('Update')).toBeEnabled();
    await rate(button(/^Approval 2/).nth(1), 'Good = 60');
    await send('Update');
    expect(sentTo(server, 'saveUpdatedAppraisal')[1]).toMatchObject({
      appraisalHeaderData: { n2: officer, t6: 'U Zaw Min' },
      arlData: [{}, { n4: 74, n5: 73 }, {}, {}],
    });
  });

  it('keeps what another step has rated and decided while the form was open', async () => {
    const server = await openList(officer, 'harbour');
    await showTeam();
    await rows().first().click();
    await expect.element(button(/^Approval 1/).first()).toBeInTheDocument();
    const [{ n2 }] = sentTo(server, 'getUpdatedAPATemplate');
    const { header, answers } = appraisalsOf(server, 'harbour').find((one) => one.header.syskey === n2)!;
    const [question, answer] = [...answers][0];
    answers.set(question, { ...answer, n5: 75 });
    header.n5 = 2;
    await send('Update');
    expect(answers.get(question)).toMatchObject({ n4: answer.n4, n5: 75 });
    expect(sentTo(server, 'saveUpdatedAppraisal')).toMatchObject([{ appraisalHeaderData: { n5: 2 } }]);
  });

  it('keeps what another rater of the same step has given meanwhile', async () => {
    const server = await openList(administrator, 'harbour');
    await showTeam();
    await rows().first().click();
    await rate(button(/^Approval 2/).nth(1), 'Good = 60');
    const [{ n2 }] = sentTo(server, 'getUpdatedAPATemplate');
    const { answers } = appraisalsOf(server, 'harbour').find((one) => one.header.syskey === n2)!;
    const [[theirs, answer], [mine]] = [...answers];
    answers.set(theirs, { ...answer, n5: 75 });
    await saveOnBadNetwork(server, 'serviceAppraisal/saveUpdatedAppraisal', 'Update');
    await expect.element(button('Update')).not.toBeInTheDocument();
    expect([mine, theirs].map((question) => answers.get(question)?.n5)).toEqual([73, 75]);
    expect(sentTo(server, 'saveUpdatedAppraisal')).toHaveLength(2);
  });

  it.each([{ data: [] }, noneInWords])('keeps its answers where no template is offered any more: %j', async (none) => {
    const server = await openList(administrator, 'harbour');
    for (const name of ['getAppraisalTemplateHeader', 'getRankByTemplateSk'])
      server.on(`serviceAppraisal/${name}`, () => none);
    await showTeam();
    await rows().first().click();
    await expect.element(button(/^Approval 1/).first()).toBeInTheDocument();
    await send('Update');
    expect(sentTo(server, 'saveUpdatedAppraisal')[0]['arlData']).not.toEqual([]);
  });

  it('keeps neither the officer of a former pick nor the step names of a former template', async () => {
    const server = await openList(officer, 'harbour');
    await button('New appraisal').click();
    await pick('Aye Chan');
    server.on('serviceEmployee/getROofemployee', serverError);
    await pick('Su Mon');
    // Without an answer nobody knows whether she has an officer.
    await expect.element(button('Save')).toBeDisabled();
    server.on('serviceEmployee/getROofemployee', () => ({ dataList: '' }));
    await button('Try again').click();
    await choose('Template', 'All-round review');
    await expect.element(button(/^Approval 1\(Self\)/).first()).toBeInTheDocument();
    await send('Save');
    const { appraisalHeaderData } = sentTo(server, 'saveUpdatedAppraisal')[0];
    expect(appraisalHeaderData).toMatchObject({ t5: 'Ma Su Mon', t6: '', n3: 2 });
    expect((appraisalHeaderData as Body)['n2']).toBeUndefined();
  });

  it('pages the employees, and searches for a single character only by the search key', async () => {
    const server = await openList(officer, 'harbour');
    await TestBed.inject(Navigation).push('EmployeeListPage');
    await expect.element(page.getByRole('radio').first()).toBeVisible();
    await scrollToEnd(() => expect(page.getByRole('radio').elements()).toHaveLength(server.company.people.length));
    await page.getByRole('searchbox').fill('%');
    await userEvent.keyboard('{Enter}');
    await expect.element(page.getByText('No result found')).toBeVisible();
    expect(sentTo(server, 'getEmployeeList')).toMatchObject([
      { start: 1, end: 20 },
      { start: 21, end: 40 },
      { start: 41, end: 60 },
      { start: 1, end: 20, searchval: '%' },
    ]);
  });
});
