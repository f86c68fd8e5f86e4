import { HttpErrorResponse } from '@angular/common/http';
import { Refusal } from '@/providers/servers/request-server';
import { SessionEnded } from '@/providers/session/session';
import { Faults, faultText } from './faults';

const app = 'https://localhost/main-5A7C.js';
const signed = 'https://ko:hidden@files.test/7/a.jpg?sig=hidden&n=1';

const at = (stack: string, failure: Error) => Object.assign(failure, { stack });

function unreadable(json: string): Error {
  try {
    return JSON.parse(json);
  } catch (failure) {
    return failure as Error;
  }
}

describe('What a release writes of an uncaught failure', () => {
  it.each<[string, unknown, string]>([
    [
      'the places of an Android phone, without the words before them',
      at(
        `Error: Ma Hidden\n    at e.save (${app}:1:20)\n    at async ${app}:1:9`,
        new TypeError('x is not a function'),
      ),
      `TypeError: x is not a function\n    at e.save (${app}:1:20)\n    at async ${app}:1:9`,
    ],
    [
      'the places of an iPhone',
      at(`save@${app}:1:20\n@https://maps.test/js?key=hidden:3:4\n[native code]`, new RangeError('Invalid time value')),
      `RangeError: Invalid time value\nsave@${app}:1:20\n@https://maps.test/js?…`,
    ],
    [
      'a request, and nothing of its reply',
      new HttpErrorResponse({ url: signed, status: 500, statusText: 'Broken', error: '{"name":"hidden"}' }),
      'HttpErrorResponse: Http failure response for https://files.test/7/a.jpg?… 500 Broken',
    ],
    [
      'no part of a reply that is no JSON',
      at('', unreadable('{"pay": hidden}')),
      "SyntaxError: Unexpected token 'h', …",
    ],
    ['no words of a server', at('', new Refusal('Ma Hidden is on leave')), 'Error: A server has refused'],
    [
      'what has caused it',
      at('', new Error('Not uploaded', { cause: at('', new Error(`No answer from ${signed}`)) })),
      'Error: Not uploaded\nCaused by Error: No answer from https://files.test/7/a.jpg?…',
    ],
    [
      'no picture of an address',
      at('', new Error('No data:image/png;base64,hidden here')),
      'Error: No data:image/… here',
    ],
    [
      'no record in the place of words',
      Object.assign(new Error(), { message: { name: 'hidden' }, stack: null }),
      'Error: [object Object]',
    ],
    ['words alone', 'overlay does not exist', 'overlay does not exist'],
    ['no text that may be a reply', '{"name":"hidden"}', '{…'],
    ['nothing of a record', { name: 'hidden', message: 'hidden', cause: 'hidden' }, '[object Object]'],
    ['the kind of an event', new Event('error'), '[object Event]'],
    ['that there was none', undefined, '[object Undefined]'],
  ])('holds %s', (_, failure, written) => {
    expect(faultText(failure)).toBe(written);
  });

  it('ends, though a failure is its own cause', () => {
    const failure = at('', new Error('Round'));
    failure.cause = failure;
    expect(faultText(failure)).toMatch(/^Error: Round\nCaused by Error: Round/);
  });
});

it('writes down what nobody has caught, but for the end of a session', () => {
  const written = vi.spyOn(console, 'error').mockReturnValue();
  const failure = new Error('Broken');
  new Faults().handleError(new SessionEnded());
  new Faults().handleError(failure);
  expect(written.mock.calls).toEqual([['ERROR', failure]]);
});
