/*
 * Works out payslips from pay figures and answers the requests for them. Two requests give the
 * period to search, one for a logged-in person and one for a person whose enciphered password also
 * matches; a third gives the records between two days. No payslip is kept: each search builds 24
 * months afresh, filters them by the day of payment, cuts them to the page size and encodes their
 * text.
 */
import { endOfMonth, format, startOfMonth, subMonths } from 'date-fns';
import 'node-forge/lib/des.js';
import forge from 'node-forge/lib/forge.js';
import type { PayslipPeriod, PayslipRecord } from '../../src/records/payslip.ts';
import { sandbox as settings } from '../../src/settings.ts';
import { passwordOf } from '../company/access/passwords.ts';
import { dayText, today } from '../company/days.ts';
import { payOf } from '../company/pay.ts';
import type { Person } from '../company/people.ts';
import type { Answers, World } from '../company/world.ts';

/** The payslips, and the password that opens them. */
export function payslip(world: World): Answers {
  const refusal = (msg: string) => ({ result: false, msg });
  return {
    'servicePaySlip/getPaySlipPeriod': (_, { person }) => (person ? periodOf(world) : refusal('Please log in again.')),
    'servicePaySlip/checkOTPpayslip': ({ password }, { person }) =>
      person && deciphered(String(password)) === passwordOf(world, person)
        ? periodOf(world)
        : refusal('The password is wrong.'),
    'servicePaySlip/getTempPayOutPutDatasetByempID': ({ pager, fromdate, todate }, { person }) => {
      // Day texts are yyyyMMdd, so comparing them as strings compares the dates. Without a person
      // the list is empty, and state becomes false.
      const found = (person ? payslipsOf(world, person) : []).filter(
        ({ paid }) => paid >= String(fromdate) && paid <= String(todate),
      );
      // The cut comes after the filter, so totalCount still tells how many were found in all.
      const dataList = found.slice(0, (pager as { size: number }).size).map(({ payslip }) => encoded(payslip));
      return { state: found.length > 0, totalCount: found.length, dataList };
    },
  };
}

/** The last year and a half. */
export function periodOf(world: World): PayslipPeriod {
  return { result: true, msg: '', payfrom: dayText(startOfMonth(subMonths(world.now(), 18))), payto: today(world) };
}

/** Somebody's payslips of two years in plain text, the newest first, each with the day it was paid. */
export function payslipsOf(world: World, person: Person) {
  return Array.from({ length: 24 }, (_, index) => {
    // Index 0 is last month, so the current month has no payslip yet. On 31 March, subMonths falls
    // back to the last day of February.
    const month = endOfMonth(subMonths(world.now(), index + 1));
    const pay = payOf(person, month);
    // Deductions are negated. A bonus of 0 turns into text and skips the formatting below, while
    // numbers get two decimals: 6 hours read 6.00.
    const lines: [string, number | string][] = [
      ['အခြေခံလစာ (Basic pay)', pay.basic],
      ['Overtime hours', pay.overtimeHours],
      ['အချိန်ပိုကြေး (Overtime)', pay.overtime],
      ['Meal and transport allowance', pay.allowance],
      ['Bonus', pay.bonus || 'N/A'],
      ['လူမှုဖူလုံရေး (Social security)', -pay.socialSecurity],
      ['Income tax', -pay.tax],
      ['အသားတင်လစာ (Net pay)', pay.net],
    ];
    const payslip: PayslipRecord = {
      period: format(month, 'MMMM yyyy'),
      empName: person.userName,
      empId: person.userId,
      encodepayrollPreviewList: lines.map(([description, amount]) => ({
        description,
        amount: typeof amount === 'number' ? amount.toFixed(2) : amount,
      })),
    };
    return { paid: dayText(month), payslip };
  });
}

/**
 * The reviver changes strings alone and leaves property names as they are: N/A becomes Ti9B. UTF-8
 * has to come first, because btoa throws on characters above 255, such as the Burmese
 * descriptions.
 */
function encoded(payslip: PayslipRecord): object {
  return JSON.parse(JSON.stringify(payslip), (_, value) =>
    typeof value === 'string' ? btoa(forge.util.encodeUtf8(value)) : value,
  );
}

/** The bytes of an enciphered password, in which a changed one is kept too; nothing for what is no cipher text. */
function deciphered(cipherText: string): string | undefined {
  // Three-key 3DES takes a key of 24 bytes, and ECB has no initialization vector, so start is
  // called without one.
  const decipher = forge.cipher.createDecipher('3DES-ECB', settings('localhost', 0).payslipKey.slice(0, 24));
  decipher.start();
  decipher.update(forge.util.createBuffer(forge.util.decode64(cipherText)));
  // Bad padding makes finish return false; the caller then compares undefined with the password
  // and refuses.
  return decipher.finish() ? decipher.output.getBytes() : undefined;
}
