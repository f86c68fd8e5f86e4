import { HttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import * as areas from '@sandbox/areas';
import { workdays } from '@sandbox/company/attendance/workdays';
import { employee } from '@sandbox/company/people';
import { correctionRequests } from '@sandbox/company/requests/corrections';
import { type Reply, Sandbox } from '@sandbox/sandbox';
import { firstValueFrom } from 'rxjs';
import { StoredFiles } from '@/providers/storage/stored-files';
import { openScreen } from './open-screen';
import { SandboxBackend } from './sandbox-backend';

const clientOf = (server: Sandbox) => new HttpClient(new SandboxBackend(server));

describe('the sandbox', () => {
  it('has no operation that two areas answer', () => {
    const operations = Object.values(areas).flatMap((area) => Object.keys(area(new Sandbox())));
    expect(operations.filter((operation, index) => operations.indexOf(operation) !== index)).toEqual([]);
  });

  it.each<[string, Reply, string | null]>([
    ['POST', null, 'null'],
    ['GET', 'OK', 'OK'],
    ['HEAD', { state: true }, null],
  ])('answers %s with %j, and remembers the query', async (method, reply, content) => {
    const server = new Sandbox();
    server.on('service/ask', () => reply);
    const answer = clientOf(server).request(method, '/demo/module001/service/ask?a=1', { responseType: 'text' });
    expect(await firstValueFrom(answer)).toBe(content);
    expect(server.requests).toMatchObject([{ method, operation: 'service/ask', query: { a: '1' } }]);
  });

  it('holds one reply back while later ones pass', async () => {
    const server = new Sandbox();
    const arrived: unknown[] = [];
    server.on('chat/echo', ({ word }) => String(word));
    const ask = async (word: string) => arrived.push((await server.respond('POST', '/chat/echo', { word })).content);
    const release = server.hold('chat/echo');
    const first = ask('first');
    await ask('second');
    release();
    await first;
    expect(arrived).toEqual(['second', 'first']);
  });

  it.each([0, 1, 2] as const)('serves files to pictures and downloads with photostatus %i', async (photostatus) => {
    const { server } = await openScreen('ThemePage', {}, { prepare: ({ files }) => (files.photostatus = photostatus) });
    const address = (await TestBed.inject(StoredFiles).address('employee', 'ayechan.svg'))!;
    const loads = (src: string) =>
      Object.assign(new Image(), { src })
        .decode()
        .then(
          () => true,
          () => false,
        );
    expect(await loads(address)).toBe(true);
    expect(await loads(`${server.origin}/files/employee/ayechan.svg`)).toBe(photostatus === 0);
    const download = clientOf(server).get(address, { responseType: 'blob' });
    expect(await (await firstValueFrom(download)).text()).toContain('<svg');
  });

  it.each([1, 2, 3, 4, 5, 6, 7])('is alive on %i January', (date) => {
    const server = new Sandbox();
    server.now = () => new Date(2028, 0, date, 0, 5);
    const today = server.company.people.map((person) => workdays(server, person).at(-1)!);
    expect(today.filter(({ status }) => status === 'present').length).toBeGreaterThan(10);
    expect(today.some(({ status }) => status === 'absent')).toBe(true);
    expect(today.some(({ minutesLate }) => minutesLate > 0)).toBe(true);

    const days = workdays(server, server.company.person(employee)!).slice(0, -1);
    expect({
      absent: days.some(({ status }) => status === 'absent'),
      late: days.some(({ minutesLate }) => minutesLate > 0),
      early: days.some(({ minutesEarly }) => minutesEarly > 0),
      open: days.some(({ timeIn, timeOut }) => timeIn && !timeOut),
      unregistered: days.some(({ timeIn }) => timeIn?.locationSK === '0'),
    }).toEqual({ absent: true, late: true, early: true, open: true, unregistered: true });
    expect(correctionRequests(server), 'each has a record to be about').toHaveLength(8);
  });
});
