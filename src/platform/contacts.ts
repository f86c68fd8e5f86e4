import { Service } from '@angular/core';
import { isPhone } from '@/platform/phone';

export interface DeviceContact {
  name: string;
  /** As they were typed. */
  numbers: string[];
}

/** The phone's own address book. */
@Service()
export class DeviceContacts {
  /** Everybody in it; fails when the user keeps them to themselves. */
  async all(): Promise<DeviceContact[]> {
    if (!isPhone) return SANDBOX ? sampleContacts() : [];
    const { Contacts } = await import('@capacitor-community/contacts');
    const access = (await Contacts.requestPermissions()).contacts;
    if (access !== 'granted' && access !== 'limited') throw new Error('No access to the contacts');
    const { contacts } = await Contacts.getContacts({ projection: { name: true, phones: true } });
    return contacts.map(({ name, phones = [] }) => ({
      name: name?.display ?? '',
      numbers: phones.flatMap(({ number }) => number ?? []),
    }));
  }
}

/** A browser has no address book: the sandbox's build makes one up, which can be refused as a phone's can. */
function sampleContacts(): DeviceContact[] {
  if (localStorage.getItem('sandbox-contacts') === 'refused') throw new Error('No access to the contacts');
  return [
    { name: 'Aunty May', numbers: ['09 420 111 222', '01 525 300'] },
    { name: 'Boss', numbers: ['09 700 000 002'] },
    { name: 'Dentist', numbers: ['+95 9 777 888 999'] },
  ];
}
