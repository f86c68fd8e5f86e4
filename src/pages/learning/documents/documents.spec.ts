import { TestBed } from '@angular/core/testing';
import { type Sandbox, Unreachable } from '@sandbox/sandbox';
import { page } from 'vitest/browser';
import { Browser } from '@/platform/browser';
import { Downloads } from '@/platform/files/downloads';
import { FileOpener } from '@/platform/files/file-opener';
import { openScreen } from '@/testing/open-screen';
import { isForBrowser } from './document-opener';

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

  it.each([0, 2] as const)(
    'draws only the pages in view of a long PDF, with photostatus %i',
    async (photostatus) => {
      const { browser } = await openDocs(photostatus);
      await page.getByText(/Allowances/).click();
      await expect
        .poll(() => browser.mock.lastCall?.[0])
        .toMatch(photostatus ? /CSV\?signature/ : /order\/Allowances\.CSV$/);
      await page.getByText(/Employee Handbook/).click();
      await expect.element(page.getByText('Page 1 of 200'), { timeout: 30_000 }).toBeInTheDocument();

      const last = page.getByRole('group', { name: 'Page 200' }).element();
      const width = last.clientWidth;
      await page.getByRole('button', { name: 'Zoom out' }).click();
      await page.getByRole('button', { name: 'Zoom in' }).click();
      await expect.poll(() => last.clientWidth).toBe(Math.round(1.25 * width));
      last.scrollIntoView();
      await expect.element(page.getByText('Page 200 of 200')).toBeInTheDocument();
      expect(document.querySelectorAll('canvas').length).toBeLessThan(5);
    },
    60_000,
  );

  it('says that a damaged document cannot be shown', async () => {
    await openDocs(0);
    await page.getByText(/A damaged scan/).click();
    await expect.element(page.getByText("This document can't be shown."), { timeout: 10_000 }).toBeVisible();
  });

  it('keeps a copy, renews it when its file has changed, and opens it offline', async () => {
    const { server, opened } = await openDocs(1);
    await TestBed.inject(Downloads).clear();
    const tap = async (content: string) => {
      opened.length = 0;
      await page.getByText(/Allowances/).click();
      await expect.poll(() => opened).toEqual([content]);
    };
    for (const content of ['first', 'second']) {
      server.files.set('order/Allowances.CSV', new Blob([content]));
      await tap(content);
    }
    server.files.set('order/Allowances.CSV', () => {
      throw new Unreachable();
    });
    await tap('second');
    await expect.element(page.getByText('Already Downloaded!')).toBeVisible();
  });

  it('asks the server where a public document lies', async () => {
    const { server, opened } = await openDocs(1);
    await TestBed.inject(Downloads).clear();
    await page.getByRole('button', { name: 'Others' }).click();
    await expect.element(page.getByText(/Allowances/)).not.toBeInTheDocument();
    await page.getByText('Fire drill Safety').last().click();
    await expect.poll(() => opened[0]).toMatch(/^Floor,Warden/);
    expect(server.requests.at(-1)).toMatchObject({ method: 'GET', query: { fileName: 'wardens.csv', empid: '""' } });
  });
});
