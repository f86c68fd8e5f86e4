import type { Sandbox } from '@sandbox/sandbox';
import { press, says } from './controls';
import { outOfReach } from './servers';

/** Saves a form whose request gets lost at first, then every reply, and then nothing more: it must arrive once. */
export async function saveOnBadNetwork(server: Sandbox, operation: string, label: string): Promise<void> {
  const { distort } = server;
  const answer = server.answerTo(operation);
  server.on(operation, outOfReach);
  await press(label);
  await says('Not saved.');

  server.on(operation, (...asked) => {
    server.on(operation, answer);
    server.distort = outOfReach;
    answer(...asked);
    return outOfReach();
  });
  await press(label);
  await says('It may be saved. Press again to find out.');

  server.distort = distort;
  await press(label);
}
