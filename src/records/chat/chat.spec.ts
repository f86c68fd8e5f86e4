import { chatChannel, chatRows } from './chat';

describe('an empty list of the chat server', () => {
  it.each<[reply: object, isTold: boolean]>([
    [{ data: [] }, true],
    [{ data: null }, true],
    [{ state: null, data: null }, true],
    [{ data: null, msgDesc: 'Please sign in' }, false],
    [{ state: true }, true],
    [{ state: false, data: [] }, true],
    [{ state: false, data: null }, false],
    [{ state: false }, false],
    [{}, false],
  ])('is told by %j: %s', (reply, isTold) => {
    expect(chatRows(chatChannel).fits(reply)).toBe(isTold);
  });
});
