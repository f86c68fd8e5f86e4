export interface Organisation {
  syskey: number;
  name: string;
}

export interface Branch {
  syskey: number;
  name: string;
  town: string;
  /** The key of its organisation. */
  organisation: number;
  /** The key of the registered place where its people work. */
  place: number;
}

export const organisations: Organisation[] = [
  { syskey: 1, name: 'Golden Teak Trading' },
  { syskey: 2, name: 'Golden Teak Retail' },
];

export const branches: Branch[] = [
  { syskey: 21, name: 'Head Office', town: 'Yangon', organisation: 1, place: 5001 },
  { syskey: 22, name: 'Hlaing Tharyar', town: 'Yangon', organisation: 1, place: 5002 },
  { syskey: 23, name: 'Mandalay', town: 'Mandalay', organisation: 2, place: 5004 },
  { syskey: 24, name: 'Nay Pyi Taw', town: 'Nay Pyi Taw', organisation: 2, place: 5005 },
];
