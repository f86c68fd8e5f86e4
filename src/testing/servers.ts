import { Unreachable } from '@sandbox/engine/exchange';
import type { Sandbox } from '@sandbox/sandbox';

/** The bodies that were sent to an operation, oldest first. It goes by its whole name, or by the last part alone. */
export function sentTo({ requests }: Sandbox, name: string) {
  return requests.filter(({ operation }) => `/${operation}`.endsWith(`/${name}`)).map(({ body }) => body);
}

/** Stands in for an operation whose server gives no answer. */
export function outOfReach(): never {
  throw new Unreachable();
}

/** Lets a server give no answer to the next request to an operation, and answer those after it. */
export function failOnce(server: Sandbox, operation: string): void {
  const answer = server.answerTo(operation);
  server.on(operation, () => {
    server.on(operation, answer);
    return outOfReach();
  });
}

/** Stands in for an operation that fails with an HTTP status. */
export const failsWith = (status: number) => (): never => {
  throw new Unreachable(status);
};

/** Stands in for an operation that breaks down on its server. */
export function serverError(): never {
  throw new Unreachable(500);
}

/** Lets a server do what the next request to an operation asks, and loses its reply. */
export function loseReply(server: Sandbox, operation: string): void {
  const answer = server.answerTo(operation);
  server.on(operation, (body, asked) => {
    server.on(operation, answer);
    answer(body, asked);
    throw new Unreachable();
  });
}

/** Lets a server answer the next request to an operation, and none after it. */
export function answerOnce(server: Sandbox, operation: string): void {
  const answer = server.answerTo(operation);
  server.on(operation, (...asked) => {
    server.on(operation, outOfReach);
    return answer(...asked);
  });
}

/** What some servers say in place of an empty list. */
export const noneInWords = { state: false, msgDesc: 'No data found' };

/** Has a server say in words that there are none, wherever it would answer an empty list. */
export function tellNoneInWords(server: Sandbox, operation: string): void {
  const answer = server.answerTo(operation);
  server.on(operation, (...asked) => {
    const reply = answer(...asked);
    const lists = [reply, ...Object.values(reply as object)].filter(Array.isArray);
    return lists.some(({ length }) => length > 0) ? reply : noneInWords;
  });
}
