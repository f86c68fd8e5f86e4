import { Component, computed, input, signal, type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { form } from '@angular/forms/signals';
import { Camera } from '@/platform/media/camera';
import { NetworkProvider } from '@/platform/network/network';
import { Events } from '@/providers/events';
import { rowsIn } from '@/providers/lists/server-list';
import { type Attachment, attachmentName } from '@/providers/requests/attachments';
import type { FormMode } from '@/providers/requests/form-mode';
import { type RequestKind, sameIn } from '@/providers/requests/request-kind';
import { type LeaveRow, leaveRow } from '@/records/requests/leave';
import { requestStatus, statusCode } from '@/records/requests/request';
import { choose } from '@/testing/choose';
import { employee, openScreen } from '@/testing/open-screen';
import { noneInWords, outOfReach, sentTo, serverError } from '@/testing/servers';
import { AttachmentStrip } from './attachment-strip';
import { RequestForm, type RequestScreen } from './request-form';
import { type Opened, RequestList } from './request-list';

type Kind = RequestKind<LeaveRow>;

const errands = [
  { syskey: 1, parentid: employee, empid: 'V-003', empName: 'Ma Aye Chan', n5: 1 },
  { syskey: 2, parentid: 1004, empid: 'V-004', empName: 'Ko Htet Naing', n5: 2 },
] as LeaveRow[];

/** A kind with the least that a kind can have. */
const errand: Kind = {
  title: ['Errands', 'Errands'],
  search: (range, type) => ({
    operation: 'errand/search',
    fields: { ...range, type },
    reply: rowsIn('dataList', leaveRow),
  }),
  row: ({ empid, empName, n5, username }, type) => ({
    ...{ empid, empName, status: requestStatus(n5), decider: username },
    lines: [`Of type ${type}`],
  }),
  isOwn: ({ parentid }, { empSK }) => parentid === empSK,
  save: { operation: 'errand/save', callSite: 1, isSame: sameIn('t5') },
  remove: { operation: 'errand/delete', fields: () => ({}), list: { callSite: 2 }, form: { callSite: 3 } },
  reloadEvent: 'getleavelist',
  isInInbox: false,
};

@Component({ imports: [RequestList], template: '<app-request-list [kind]="kind()" (gotoDetail)="opened()($event)" />' })
class ListPage {
  readonly kind = input.required<Kind>();
  readonly opened = input.required<(opened: Opened<LeaveRow>) => void>();
}

@Component({
  imports: [AttachmentStrip, RequestForm],
  template: `
    <app-request-form [screen]="this">
      <app-attachment-strip form="claim" replaces keepsName [limit]="1" [(value)]="receipt" />
    </app-request-form>
  `,
})
class FormPage implements RequestScreen<LeaveRow> {
  readonly kind: Kind = {
    ...errand,
    secondDecision: {
      lastDay: () => '29991231',
      fields: ({ syskey }, status) => ({ syskey, n5: statusCode(status) }),
      sendsBack: true,
    },
  };
  readonly data = input<LeaveRow>();
  readonly mode = computed((): FormMode => {
    const data = this.data();
    return !data ? 'new' : data.parentid === employee ? 'own' : 'decide';
  });
  readonly receipt = signal<Attachment[]>(['former.jpg']);
  readonly fields = form(this.receipt);
  readonly addedToDecision = async () => ({ reason: 'Once more' });
  readonly filledIn = async () => ({ receipt: attachmentName(this.receipt()[0]), t5: 'Bank' });
}

async function open(screen: Type<unknown>, params: object) {
  const camera = {
    takePhoto: async () =>
      new File(['<svg xmlns="http://www.w3.org/2000/svg"/>'], 'receipt.svg', { type: 'image/svg+xml' }),
  };
  const { page, server } = await openScreen(
    'RequestmainPage',
    {},
    { providers: [{ provide: Camera, useValue: camera }] },
  );
  server.on('errand/search', () => ({ dataList: errands }));
  server.on('errand/save', () => ({ state: true }));
  server.on('errand/delete', () => ({ state: false, msgDesc: 'It is under way.' }));
  await document.querySelector('ion-nav')!.push(screen, params);
  const sent = (name: string) => sentTo(server, name);
  return { page, server, sent };
}

describe('kinds of request', () => {
  it('lists all that the server gives where a kind has no filters, numbers or deciders', async () => {
    const { page, sent } = await open(ListPage, { kind: errand });
    await expect.element(page.getByText('V-004_Ko Htet Naing')).toBeVisible();
    expect(page.getByText(/Approved by/).elements()).toEqual([]);
    expect(page.getByRole('button', { name: 'Filters' }).elements()).toEqual([]);
    expect(sent('serviceChat/getfromdateandtodate')).toEqual([]);
  });

  it('tells namesakes apart', async () => {
    const row: Kind['row'] = (record) => ({ ...errand.row(record), refNo: `E-${record.syskey}`, empName: 'Aung Aung' });
    const { page } = await open(ListPage, { kind: { ...errand, row } });
    await expect.element(page.getByText('E-2 ~ Aung Aung (V-004)')).toBeVisible();
  });

  it('marks each status with a colour of its own', async () => {
    const { page } = await openScreen('RequestclaimPage');
    for (const [name, backgroundColor] of Object.entries({
      submitted: '#f53d3d',
      approved: '#ffca05',
      rejected: '#616161',
      completed: '#92c353',
    }))
      await expect.element(page.getByRole('img', { name })).toHaveStyle({ backgroundColor });
  });

  it.each([true, false])('asks for a type with the days that show (kept by a reload: %s)', async (keepsRange) => {
    const opened = vi.fn();
    const kind: Kind = { ...errand, filters: { days: true, types: ['Near', 'Far'] }, keepsRange };
    const { page, server, sent } = await open(ListPage, { kind, opened });
    await page.getByRole('button', { name: 'Filters' }).click();
    await expect.element(page.getByLabelText('End Date')).not.toHaveValue('');
    await expect.element(page.getByText('Of type 0').first()).toBeVisible();
    const release = server.hold('errand/search');
    await choose('Type', 'Far');
    expect(page.getByText(/Of type/).elements()).toEqual([]);
    release();
    await expect.element(page.getByText('Of type 1').first()).toBeVisible();
    await expect.poll(() => sent('errand/search')).toHaveLength(2);
    TestBed.inject(Events).publish(kind.reloadEvent);
    await expect
      .poll(() => sent('errand/search').map(({ type, from }) => [type, !!from]))
      .toEqual([
        [0, false],
        [1, true],
        [1, keepsRange],
      ]);
    await page.getByRole('button', { name: 'New request' }).click();
    expect(opened).toHaveBeenCalledWith({ mayDecide: false, type: 1 });
  });

  it('stays at a refused delete, and lets a new picture take the place of the only one', async () => {
    const { page, sent } = await open(FormPage, { data: errands[0] });
    await page.getByRole('button', { name: 'Delete' }).click();
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect.element(page.getByText('It is under way.')).toBeVisible();

    await page.getByRole('button', { name: 'Choose File' }).click();
    await page.getByText('Take Photo').click();
    await expect
      .element(page.getByRole('img', { name: 'Attachment' }))
      .toHaveAttribute('src', expect.stringMatching(/^blob:/));
    await page.getByRole('button', { name: 'Update' }).click();
    await expect
      .poll(() => sent('errand/save'))
      .toMatchObject([{ receipt: expect.stringMatching(/^receipt_\d{6}_\d{8}\.svg$/) }]);
  });

  it('makes a request once whose answer was lost, though an equal one was there before', async () => {
    const earlier = { syskey: 1, parentid: employee, t5: 'Bank', n5: 1 };
    const stored = [earlier];
    const { page, server } = await open(ListPage, { kind: errand });
    server.on('errand/search', () => ({ dataList: stored }));
    await expect.element(page.getByText('Of type 0').first()).toBeVisible();

    await document.querySelector('ion-nav')!.push(FormPage, { data: undefined });
    const save = page.getByRole('button', { name: 'Save' });
    server.on('errand/save', outOfReach);
    await save.click();
    await expect.element(page.getByText('Not saved.')).toBeVisible();

    server.on('errand/save', () => {
      stored.push({ ...earlier, syskey: 3 });
      return outOfReach();
    });
    await save.click();
    await expect.element(page.getByText('Saved.', { exact: true })).toBeVisible();
    await expect.element(save).not.toBeInTheDocument();
    expect(stored).toHaveLength(2);
  });

  it.each([
    ['beside an empty list', { dataList: '' }],
    ['in place of one', {}],
  ])('makes the first one of its kind after a lost answer, though the server has words %s', async (_, list) => {
    const { page, server, sent } = await open(FormPage, { data: undefined });
    server.on('errand/search', () => ({ state: false, msgDesc: 'No record found', ...list }));
    server.on('errand/save', outOfReach);
    const save = page.getByRole('button', { name: 'Save' });
    await save.click();
    await expect.element(page.getByText('Not saved.')).toBeVisible();
    server.on('errand/save', () => ({ state: true }));
    await save.click();
    await expect.element(page.getByText('Saved.', { exact: true })).toBeVisible();
    expect(sent('errand/save')).toHaveLength(2);
  });

  it('lists what may have arrived once its form is left, though nobody could say so there', async () => {
    const { page, server } = await open(ListPage, { kind: errand });
    await expect.element(page.getByText('V-004_Ko Htet Naing')).toBeVisible();
    await document.querySelector('ion-nav')!.push(FormPage, { data: undefined });
    server.on('errand/save', outOfReach);
    server.on('errand/search', outOfReach);
    await page.getByRole('button', { name: 'Save' }).click();
    await expect.element(page.getByText('It may be saved. Press again to find out.')).toBeVisible();
    server.on('errand/search', () => ({ dataList: { ...errands[0], syskey: 3, empName: 'Arrived' } }));
    await page.getByRole('button', { name: 'Cancel' }).click();
    await expect.element(page.getByText('V-003_Arrived')).toBeVisible();
  });

  it.each([
    ['Not saved.', 'none'],
    ['It may be saved. Press again to find out.', 'one for a moment'],
  ])('says "%s" where the phone had no network at the press, and then %s', async (words, network) => {
    const { page, server, sent } = await open(FormPage, { data: undefined });
    for (const operation of ['errand/save', 'errand/search']) server.on(operation, outOfReach);
    const tell = (event: 'online' | 'offline') => window.dispatchEvent(new Event(event));
    await vi.waitFor(() => {
      tell('offline');
      expect(TestBed.inject(NetworkProvider).checkNetwork()).toBe(false);
    });
    const release = server.hold('errand/save');
    await page.getByRole('button', { name: 'Save' }).click();
    await expect.poll(() => sent('errand/save')).toHaveLength(1);
    if (network !== 'none') {
      tell('online');
      tell('offline');
    }
    release();
    await expect.element(page.getByText(words)).toBeVisible();
  });

  it('says that a change is not saved which was lost, though the fields that tell requests apart are the same', async () => {
    const { page, server, sent } = await open(FormPage, { data: errands[0] });
    const stored = { ...errands[0], t5: 'Bank', t6: 'Before noon' };
    server.on('errand/search', () => ({ dataList: stored }));
    server.on('errand/save', outOfReach);
    const update = page.getByRole('button', { name: 'Update' });
    await update.click();
    await expect.element(page.getByText('Not saved.')).toBeVisible();

    server.on('errand/save', () => {
      stored.t6 = 'After noon';
      return outOfReach();
    });
    await update.click();
    await expect.element(page.getByText('Saved.', { exact: true })).toBeVisible();
    expect(sent('errand/save')).toHaveLength(2);
  });

  it('sends no change any more once its form was left while it looked at the request', async () => {
    const { page, server, sent } = await open(FormPage, { data: errands[0] });
    const release = server.hold('errand/search');
    await page.getByRole('button', { name: 'Update' }).click();
    await expect.poll(() => sent('errand/search')).toHaveLength(1);
    await page.getByRole('button', { name: 'Cancel' }).click();
    release();
    await expect.element(page.getByText('Not sent: the screen was closed.')).toBeVisible();
    expect(sent('errand/save')).toEqual([]);
  });

  it.each([
    ['decided', errands[0], 'Update', { n5: 2 }],
    ['decided once more', errands[1], 'Save', { username: 'Daw Khin Thiri' }],
  ])('leaves alone what somebody has %s since the form was opened', async (_, data, label, change) => {
    const { page, server, sent } = await open(FormPage, { data });
    server.on('errand/search', () => ({ state: false, msgDesc: 'Session expired' }));
    server.on('serviceAttendance/checkvalidUser1', () => ({ state: false }));
    await page.getByRole('button', { name: label }).click();
    await expect.element(page.getByText('Session expired')).toBeVisible();
    server.on('errand/search', () => ({ dataList: [{ ...data, ...change }] }));
    await page.getByRole('button', { name: label }).click();
    await expect.element(page.getByText('Not saved: the request has been decided meanwhile.')).toBeVisible();
    expect(sent('errand/save')).toEqual([]);
  });

  it.each([
    ['changes a request that is too old for the list of all', { state: true }, 'Saved.'],
    ['says that another phone has deleted a request, and lists it no more', { state: false, msgDesc: 'Gone' }, 'Gone'],
  ])('%s', async (_, reply, words) => {
    const { page, server, sent } = await open(ListPage, { kind: errand });
    await expect.element(page.getByText('V-003_Ma Aye Chan')).toBeVisible();
    await document.querySelector('ion-nav')!.push(FormPage, { data: errands[0] });
    server.on('errand/search', () => ({ dataList: [errands[1]] }));
    server.on('errand/save', () => reply);
    await page.getByRole('button', { name: 'Update' }).click();
    await expect.element(page.getByText(words, { exact: true })).toBeVisible();
    expect(sent('errand/save')).toHaveLength(1);
    await expect.poll(() => document.querySelector('app-request-rows')!.textContent).not.toContain('Ma Aye Chan');
  });

  it.each([
    ['since it took the first', [2, 3, 4], 'Busy'],
    ['since it took the first, and says nothing', [2, 3, 4], ''],
    ['all along', [1, 2, 3], 'Busy'],
  ])('makes no second one where the server is busy %s', async (when, searches, msgDesc) => {
    const { page, server, sent } = await open(FormPage, { data: undefined });
    const getBusy = () => server.on('errand/search', () => ({ state: false, msgDesc }));
    if (when === 'all along') getBusy();
    server.on('errand/save', () => {
      getBusy();
      return outOfReach();
    });
    for (const looks of searches) {
      await page.getByRole('button', { name: 'Save' }).click();
      await expect.poll(() => sent('errand/search')).toHaveLength(looks);
      await expect.element(page.getByText('It may be saved. Press again to find out.')).toBeVisible();
    }
    expect(sent('errand/save')).toHaveLength(1);
  });

  it('deletes the last one, though both tries got no answer, and the server has words for an empty list', async () => {
    const { page, server } = await open(FormPage, { data: errands[0] });
    const remove = async () => {
      await page.getByRole('button', { name: 'Delete' }).click();
      await page.getByRole('button', { name: 'Yes' }).click();
    };
    server.on('errand/delete', outOfReach);
    await remove();
    await expect.element(page.getByText(/^Can't connect/)).toBeVisible();
    server.on('errand/delete', () => {
      server.on('errand/search', () => noneInWords);
      server.on('errand/delete', () => ({ state: false }));
      return outOfReach();
    });
    await remove();
    await expect.element(page.getByRole('button', { name: 'Delete' })).not.toBeInTheDocument();
  });

  it('decides nothing while the server has words in place of what others may have decided', async () => {
    const { page, server, sent } = await open(FormPage, { data: errands[1] });
    server.on('errand/search', () => ({ state: false, msgDesc: 'Busy' }));
    await page.getByRole('button', { name: 'Save' }).click();
    await expect.element(page.getByText('Busy')).toBeVisible();
    expect(sent('errand/save')).toEqual([]);
  });

  it('changes a request that the server has words for in place of a list', async () => {
    const { page, server } = await open(FormPage, { data: errands[0] });
    server.on('errand/search', () => ({ state: false, msgDesc: 'No record found' }));
    await page.getByRole('button', { name: 'Update' }).click();
    await expect.element(page.getByText('Saved.', { exact: true })).toBeVisible();
  });

  it('lists what may have arrived after its form was left while it was sent', async () => {
    const { page, server, sent } = await open(ListPage, { kind: errand });
    await expect.element(page.getByText('V-004_Ko Htet Naing')).toBeVisible();
    await document.querySelector('ion-nav')!.push(FormPage, { data: undefined });
    server.on('errand/save', outOfReach);
    const release = server.hold('errand/save');
    await page.getByRole('button', { name: 'Save' }).click();
    await expect.poll(() => sent('errand/save')).toHaveLength(1);
    await page.getByRole('button', { name: 'back' }).click();
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect.element(page.getByRole('button', { name: 'Save' })).not.toBeInTheDocument();
    const arrived = () => ({ dataList: { ...errands[0], syskey: 3, empName: 'Arrived' } });
    server.on('errand/search', () => {
      server.on('errand/search', arrived);
      return outOfReach();
    });
    release();
    await expect.element(page.getByText('V-003_Arrived')).toBeVisible();
  });

  it.each([true, false])(
    'deletes a request, though an answer gets lost and lists leave out older ones (arrived: %s)',
    async (arrived) => {
      const { page, server } = await open(ListPage, { kind: errand });
      await expect.element(page.getByText('V-003_Ma Aye Chan')).toBeVisible();
      await document.querySelector('ion-nav')!.push(FormPage, { data: errands[0] });
      let isThere = !arrived;
      for (const operation of ['errand/delete', 'errand/search']) server.on(operation, outOfReach);
      const remove = async () => {
        await page.getByRole('button', { name: 'Delete' }).last().click();
        await page.getByRole('button', { name: 'Yes' }).click();
      };
      await remove();
      await expect.element(page.getByText(/005-3/)).toBeVisible();
      server.on('errand/delete', () => {
        if (!isThere) return serverError();
        isThere = false;
        return { state: true };
      });
      server.on('errand/search', () => ({ dataList: [errands[1]] }));
      await remove();
      await expect.element(page.getByRole('button', { name: 'Update' })).not.toBeInTheDocument();
      await expect.element(page.getByText('V-003_Ma Aye Chan')).not.toBeInTheDocument();
      expect(isThere).toBe(false);
    },
  );

  it('lists a new request that has the key of a deleted one, and the deleted one no more', async () => {
    const { page, server } = await open(ListPage, { kind: errand });
    await expect.element(page.getByText('V-003_Ma Aye Chan')).toBeVisible();
    await document.querySelector('ion-nav')!.push(FormPage, { data: errands[0] });
    server.on('errand/delete', () => ({ state: true }));
    server.on('errand/search', outOfReach);
    await page.getByRole('button', { name: 'Delete' }).last().click();
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect.element(page.getByRole('button', { name: 'Update' })).not.toBeInTheDocument();
    await expect.element(page.getByText('V-004_Ko Htet Naing')).toBeVisible();
    expect(page.getByText('V-003_Ma Aye Chan').elements()).toEqual([]);

    await document.querySelector('ion-nav')!.push(FormPage, { data: undefined });
    server.on('errand/search', () => ({ dataList: [errands[1]] }));
    server.on('errand/save', () => {
      server.on('errand/search', () => ({ dataList: [{ ...errands[0], empName: 'Asked again' }, errands[1]] }));
      return { state: true };
    });
    await page.getByRole('button', { name: 'Save' }).click();
    await expect.element(page.getByText('V-003_Asked again')).toBeVisible();
  });

  it('sends a decided request back to submitted where there is nothing to choose', async () => {
    const { page, sent } = await open(FormPage, { data: errands[1] });
    const save = page.getByRole('button', { name: 'Save' });
    await expect.element(save).toBeVisible();
    expect(page.getByRole('button', { name: /^Status/ }).elements()).toEqual([]);
    await save.click();
    await expect.poll(() => sent('errand/save')).toMatchObject([{ syskey: 2, n5: 1, reason: 'Once more' }]);
  });
});
