import { HttpErrorResponse } from '@angular/common/http';

/** Fields whose values are nobody's business, whatever record carries them. */
const secretFields = /session|token|passw|passcode|otpcode|secret|payroll/i;

/** Operations that carry push tokens, sign-in keys or pay data in fields with everyday names. */
const secretOperations = /saveDeviceRegistrationId|checkValidWebLoginQR|servicePaySlip/;

/** What follows the "?" of an address: session keys and the signatures of stored files. */
const query = /(https?:\/\/[^\s?"]*\?)[^\s"]*/g;

/** The developer's log, on the console of sandbox builds. A release writes nothing. */
export const log = {
  request: (operation: string, body: unknown) => writeBody('request', operation, body),
  response: (operation: string, body: unknown) => writeBody('response', operation, body),
  info: write,
};

function writeBody(kind: string, operation: string, body: unknown): void {
  write(`${kind} ${operation.split('?')[0]}>>`, secretOperations.test(operation) ? '(secret)' : body);
}

function write(message: string, details?: unknown): void {
  if (!SANDBOX) return;
  const isFailure = details instanceof Error || details instanceof HttpErrorResponse;
  const text = isFailure ? details.message : (JSON.stringify(details, withoutSecrets) ?? '');
  console.info(`${message} ${text}`.replace(query, '$1…'));
}

function withoutSecrets(field: string, value: unknown): unknown {
  return secretFields.test(field) ? '…' : value;
}
