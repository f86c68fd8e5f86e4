import { type ConfigListEntry, configValue } from '@/records/administration/config-list';

/** A code by SMS, the payslip password, or a code by e-mail. */
export type PayslipAccessMode = 'phoneuse' | 'passuse' | 'mailuse';

/** The factor that a tenant asks of a user. None where it names none, or wants a code that can't reach them. */
export function accessMode(configList: readonly ConfigListEntry[], signInId: string): PayslipAccessMode | undefined {
  const isEmail = signInId.includes('@');
  switch (configValue(configList, 'payslip')) {
    case 'pass':
      return 'passuse';
    case 'phno':
      return isEmail ? undefined : 'phoneuse';
    case 'mail':
      return isEmail ? 'mailuse' : undefined;
    default:
      return undefined;
  }
}
