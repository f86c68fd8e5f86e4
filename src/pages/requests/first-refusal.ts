import { signal } from '@angular/core';

/**
 * Checks of which a form tells only the first that fails. `failures` names them in their order, each with its message
 * while it fails. The message stays until the user has mended its cause, or saves again.
 */
export function firstRefusal<Check extends string>(failures: () => Record<Check, string | false>) {
  const told = signal<Check | undefined>(undefined);
  return {
    /** Runs the checks; true when all pass. */
    passes(): boolean {
      const now = failures();
      told.set((Object.keys(now) as Check[]).find((check) => now[check]));
      return told() === undefined;
    },
    /** The message to show, if it is that of one of these checks. */
    of(...checks: Check[]): string | undefined {
      const check = told();
      return (check && checks.includes(check) && failures()[check]) || undefined;
    },
  };
}
