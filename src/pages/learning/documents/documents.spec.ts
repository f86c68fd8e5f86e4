import { TestBed } from '@angular/core/testing';
import { type Sandbox } from '@sandbox/sandbox';
import { page } from 'vitest/browser';
import { Browser } from '@/platform/browser';
import { Downloads } from '@/platform/files/downloads';
import { FileOpener } from '@/platform/files/file-opener';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Navigation } from '@/providers/screens/navigation';
import { stayAway } from '@/testing/away';
import { openScreen } from '@/testing/open-screen';
import { outOfReach } from '@/testing/servers';
import { isForBrowser } from './document-opener';
import { OrderFiles } from './order-files';

/** A busy machine takes long to start the viewer's worker, and to draw with it. */
const drawing = { timeout: 60_000, interval: 250 };

async function openDocs(photostatus: 0 | 1 | 2) {
  const browser = vi.fn();
  const opened: string[] = [];
  const open = async (uri: string) => void opened.push(await (await fetch(uri)).text());
  const { server } = await openScreen('HandbooklistPage', undefined, {
    prepare: ({ files }: Sandbox) => (files.photostatus = photostatus),
    providers: [
      { provide: Browser, useValue: { open: browser } },
      { provide: FileOpener, useValue: { open } },
    ],
  });
  await page.getByRole('button', { name: 'Regulations' }).click();
  return { server, browser, opened };
}

describe('documents', () => {
  it.each([
    ['https://a.example/Sheet.XLSX?sign=1', true],
    ['https://a.example/old.doc.pdf', true],
    ['https://a.example/slides.ppt', true],
    ['https://my.docs.example/REPORT.PDF', false],
    ['https://a.example/file?from=a.txt', false],
  ])('%s goes to the browser: %s', (address, expected) => expect(isForBrowser(address)).toBe(expected));

  it.each([
    [0, /order\/Allowances\.CSV$/],
    [2, /CSV\?signature/],
  ] as const)('opens another type than PDF in the browser, with photostatus %i', async (photostatus, address) => {
    const { browser } = await openDocs(photostatus);
    await page.getByText(/Allowances/).click();
    await expect.poll(() => browser.mock.lastCall?.[0]).toMatch(address);
  });

  it('draws only the pages in view of a long PDF', { timeout: 3 * drawing.timeout }, async () => {
    const drawn = () => [...document.querySelectorAll('app-pdf-page:has(canvas)')].map((shown) => shown.textContent);
    await openDocs(2);
    await page.getByText(/Employee Handbook/).click();
    await expect.poll(() => drawn().at(0), drawing).toContain('Page 1 of 200');

    const last = document.querySelector('[aria-label="Page 200"]')!;
    const widths = () => last.clientWidth / last.parentElement!.clientWidth;
    await page.getByLabelText('Zoom out').click();
    await page.getByLabelText('Zoom in').click();
    await expect.poll(widths).toBeCloseTo(1.25);
    last.scrollIntoView();
    await expect.poll(() => drawn().at(-1), drawing).toContain('Page 200 of 200');
    await expect.poll(() => drawn().length).toBeLessThan(5);
  });

  it('says that a damaged document cannot be shown', { timeout: 2 * drawing.timeout }, async () => {
    await openDocs(0);
    await page.getByText(/A damaged scan/).click();
    await expect.element(page.getByText("This document can't be shown."), drawing).toBeVisible();
  });

  it('keeps a copy, renews it when its file has changed, and opens it offline', async () => {
    const { server, opened } = await openDocs(1);
    await TestBed.inject(Downloads).clear();
    const storedSize = async () => (await TestBed.inject(KeyValueStore).get('orderlist'))?.[2].orgsize;
    const openAgain = async (content: string) => {
      opened.length = 0;
      await TestBed.inject(Navigation).setRoot('HandbooklistPage');
      await page.getByRole('button', { name: 'Regulations' }).click();
      await expect.poll(storedSize).toBe(content.length);
      await page.getByText(/Allowances/).click();
      await expect.poll(() => opened).toEqual([content]);
    };
    for (const content of ['first', 'second']) {
      server.files.set('order/Allowances.CSV', new Blob([content]));
      await openAgain(content);
    }
    // A list that was left open offers the new file as well.
    server.files.set('order/Allowances.CSV', new Blob(['the third']));
    stayAway(10);
    await expect.poll(storedSize).toBe(9);
    await page.getByText(/Allowances/).click();
    await expect.poll(() => opened.at(-1)).toBe('the third');

    const unreachable = outOfReach;
    server.on('serviceOrder/getOrderList', unreachable);
    server.files.set('order/Allowances.CSV', unreachable);
    await openAgain('the third');
    await expect.element(page.getByText('Already Downloaded!')).toBeVisible();
    await expect.element(page.getByText(/^As of \d/)).toBeVisible();
  });

  it.each([
    ['waits for', new Promise<undefined>(() => undefined)],
    ['does not get', Promise.resolve(undefined)],
  ])('opens the copy that it has while it %s sizes anew', async (_, answer) => {
    const { opened } = await openDocs(1);
    await TestBed.inject(Downloads).clear();
    await expect.poll(() => TestBed.inject(KeyValueStore).get('orderlist')).toBeDefined();
    await page.getByText(/Allowances/).click();
    await expect.poll(() => opened).toHaveLength(1);
    const size = vi.spyOn(OrderFiles.prototype, 'size').mockReturnValue(answer);
    stayAway(10);
    await expect.poll(() => size.mock.calls.length).toBeGreaterThan(0);
    await page.getByText(/Allowances/).click();
    await expect.element(page.getByText('Already Downloaded!')).toBeVisible();
  });

  it('shows hundreds of documents, and asks for their sizes a few at a time', async () => {
    const { server } = await openDocs(1);
    const size = vi.spyOn(OrderFiles.prototype, 'size').mockReturnValue(new Promise(() => undefined));
    const dataList = Array.from({ length: 300 }, (_, place) => ({
      t8: `${place}.pdf`,
      orderTitle: `Circular ${place}`,
    }));
    server.on('serviceOrder/getOrderList', () => ({ dataList }));
    await TestBed.inject(Navigation).setRoot('HandbooklistPage');
    await page.getByRole('button', { name: 'Regulations' }).click();
    await expect.element(page.getByText('Circular 0')).toBeVisible();
    await expect.poll(() => size.mock.calls.filter(([name]) => /^\d+\.pdf$/.test(name))).toHaveLength(10);
  });

  it('names a document without title and date by its file', async () => {
    const { server } = await openDocs(0);
    server.on('serviceOrder/getSelfOrderList', () => ({ dataList: [{ t8: 'contract.pdf' }, { t8: '' }] }));
    await TestBed.inject(Navigation).push('HandbooklistPage', { menu: [{ key: 4, name: 'Personal' }] });
    await page.getByRole('button', { name: 'Personal' }).click();
    await expect.element(page.getByText('contract.pdf')).toBeVisible();
    expect(document.querySelectorAll('page-handbooklist:last-child ion-item')).toHaveLength(1);
  });

  it('tells the files of a public document apart, and asks the server where they lie', async () => {
    const { server, opened } = await openDocs(1);
    await TestBed.inject(Downloads).clear();
    await page.getByRole('button', { name: 'Others' }).click();
    await expect.element(page.getByText(/Allowances/)).not.toBeInTheDocument();
    await page.getByText('wardens.csv').click();
    await expect.poll(() => opened[0]).toMatch(/^Floor,Warden/);
    expect(server.requests.at(-1)).toMatchObject({ method: 'GET', query: { fileName: 'wardens.csv', empid: '""' } });
  });
});
