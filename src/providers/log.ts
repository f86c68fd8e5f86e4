import { HttpErrorResponse } from '@angular/common/http';

/** Fields whose values are nobody's business, whatever record carries them. */
const secretFields = /session|token|passw|passcode|otpcode|secret|payroll/i;

/** Operations that carry push tokens, sign-in keys or pay data in fields with everyday names. */
const secretOperations = /saveDeviceRegistrationId|checkValidWebLoginQR|servicePaySlip|readPaySalary/;

/** How much of a list is written: the places of a large tenant would hold up the screen for a second. */
const writtenEntries = 20;

/** The developer's log, on the console of sandbox builds. A release writes nothing. */
export const log = {
  request: (operation: string, body: unknown) => writeBody('request', operation, body),
  response: (operation: string, body: unknown) => writeBody('response', operation, body),
  info: write,
};

/** Waits until all of it is done as far as it can be, and logs what failed. */
export async function logFailures(message: string, ...work: Promise<unknown>[]): Promise<void> {
  for (const part of await Promise.allSettled(work)) {
    if (part.status === 'rejected') log.info(message, part.reason);
  }
}

/** A text without what its addresses carry: passwords, session keys, the signatures of stored files, and whole pictures. */
export function withoutKeys(text: string): string {
  return text.replace(/(:\/\/)[^\s/?#"]*@/g, '$1').replace(/(:\/\/[^\s?#"]*[?#]|\bdata:\w+\/)[^\s"]*/g, '$1…');
}

function writeBody(kind: string, operation: string, body: unknown): void {
  write(`${kind} ${operation.split('?')[0]}>>`, secretOperations.test(operation) ? '(secret)' : body);
}

function write(message: string, details?: unknown): void {
  if (!SANDBOX) return;
  const isFailure = details instanceof Error || details instanceof HttpErrorResponse;
  const text = isFailure ? details.message : (JSON.stringify(details, written) ?? '');
  console.info(withoutKeys(`${message} ${text}`));
}

function written(field: string, value: unknown): unknown {
  if (secretFields.test(field)) return '…';
  if (!Array.isArray(value) || value.length <= writtenEntries) return value;
  return [...value.slice(0, writtenEntries), `… (${value.length} in all)`];
}
