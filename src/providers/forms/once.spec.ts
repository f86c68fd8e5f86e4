import { HttpErrorResponse } from '@angular/common/http';
import { isUnclear } from '@/providers/servers/answers';
import { Alike, Once } from './once';

const failure = (status: number) => new HttpErrorResponse({ status });

/** A server that fails as told after or before it has taken what was sent. */
function server(...failures: { status: number; arrives: boolean }[]) {
  const held: string[] = [];
  const once = new Once<string>();
  let isReachable = true;
  return {
    held,
    disappear: () => (isReachable = false),
    appear: () => (isReachable = true),
    press: (text: string) =>
      once.deliver(text, {
        look: async (sent) => {
          if (!isReachable) throw failure(0);
          return held.includes(sent);
        },
        send: async (sent) => {
          const next = failures.shift();
          if (next?.arrives !== false) held.push(sent);
          if (next) throw failure(next.status);
          return { state: 'saved' };
        },
      }),
  };
}

describe('something that is to arrive once', () => {
  it.each([0, 408, 429, 500, 504])('is found after status %i', async (status) => {
    const { held, press } = server({ status, arrives: true });
    expect(await press('a')).toEqual({ found: 'a' });
    expect(await press('b')).toEqual({ state: 'saved' });
    expect(held).toEqual(['a', 'b']);
  });

  it('is looked for before the next try when nobody could say what became of it', async () => {
    const { held, press, disappear, appear } = server({ status: 0, arrives: true });
    disappear();
    await expect(press('a')).rejects.toBeDefined();
    await expect(press('a')).rejects.toBeDefined();
    appear();
    // What was typed since is not what has arrived.
    expect(await press('b')).toEqual({ found: 'a' });
    expect(held).toEqual(['a']);
  });

  it('leaves again when it has not arrived, or was refused', async () => {
    const { held, press } = server({ status: 0, arrives: false }, { status: 403, arrives: false });
    await expect(press('a')).rejects.toMatchObject({ status: 0 });
    await expect(press('a')).rejects.toMatchObject({ status: 403 });
    expect(await press('a')).toEqual({ state: 'saved' });
    expect(held).toEqual(['a']);
  });
});

it.each([
  [404, '<html>Not Found</html>', true],
  [404, 'default backend - 404', true],
  [404, '{"message":"It is gone."}', false],
  [413, '<html>Request Entity Too Large</html>', false],
  [403, '<html>Forbidden</html>', false],
])('a %i that says %s leaves open whether the server has refused: %s', (status, error, is) => {
  expect(isUnclear(new HttpErrorResponse({ status, error }))).toBe(is);
});

describe('something new that may have an equal', () => {
  const held = [{ key: 1, text: 'a' }];
  const keys = async (sent: string) => held.filter(({ text }) => text === sent).map(({ key }) => key);
  const keep = (text: string) => held.push({ key: held.length + 1, text });

  it('is not taken for an older one, and arrives once', async () => {
    const once = new Once<string>();
    const losing = (arrives: boolean) => ({
      before: keys,
      look: keys,
      send: async (text: string): Promise<object> => {
        if (arrives) keep(text);
        throw failure(0);
      },
    });
    await expect(once.deliver('a', losing(false))).rejects.toMatchObject({ status: 0 });
    expect(once.mayBeThere).toBe(false);
    expect(await once.deliver('a', losing(true))).toEqual({ found: 'a', mark: 2 });
    expect(held).toHaveLength(2);
  });

  it('has not left a phone without a network, and is looked for all the same', async () => {
    const once = new Once<string>(() => false);
    const unread = async () => {
      throw failure(0);
    };
    const way = { before: unread, look: unread, send: vi.fn(unread) };
    for (const press of ['first', 'second']) {
      await expect(once.deliver('a', way), press).rejects.toBeDefined();
      expect(once.mayBeThere, press).toBe(false);
    }
    expect(way.send).toHaveBeenCalledOnce();
  });

  it('is told apart by its user where nobody knows what was there before', async () => {
    const once = new Once<string>();
    const unread = async () => {
      throw failure(0);
    };
    await expect(once.deliver('a', { before: unread, look: keys, send: unread })).rejects.toBeDefined();
    expect(once.mayBeThere).toBe(true);
    const way = { before: keys, look: keys, send: async (text: string) => ({ count: keep(text) }) };
    await expect(once.deliver('a', way)).rejects.toBeInstanceOf(Alike);
    expect(await once.deliver('a', way)).toEqual({ count: 3 });
  });
});
