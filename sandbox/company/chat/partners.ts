import type { ChatContact } from '../../../src/records/chat/chat.ts';

const firms: [name: string, position: string, firm: string][] = [
  ['U Aung Myo', 'Buyer', 'Hledan Mart'],
  ['Daw Khin San', 'Owner', 'Sule Pharmacy'],
  ['Ko Tin Maung', 'Dispatcher', 'Delta Freight'],
  ['Ma Hla Hla', 'Auditor', 'Hla & Partners'],
  ['U Ba Thein', 'Instructor', 'Safety First'],
  ['Ma Nandar', 'Designer', 'Golden Leaf Print'],
  ['Ko Sithu', 'Technician', 'Cool Air Services'],
  ['Daw Yin Yin', 'Caterer', 'Yin Kitchen'],
  ['Ko Arkar', 'Ferry Driver', 'City Ferry'],
  ['Ma Zin Mar', 'Agent', 'Bagan Travel'],
  ['U Kyi Lwin', 'Landlord', 'Pyay Road Estates'],
  ['Ma Thet Thet', 'Teacher', 'Bright English'],
];

/** People of other firms who are registered for chat. Their numbers go up from +959710000001. */
export const partners = firms.map(([t2, t10, t11], index): ChatContact => ({
  syskey: 7101 + index,
  t1: `+9597100000${String(index + 1).padStart(2, '0')}`,
  t2,
  t10,
  t11,
  t18: '',
}));
