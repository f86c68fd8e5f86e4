import { anything, flag, list, number, oneOf, optional, reader, record, text } from '../reader.ts';

/** The chosen tenant: where its server is and which code it goes by. */
export const tenantAddress = record({
  /** Base address of the tenant server, without a slash at its end. */
  urlname: text,
  keyname: text,
  /** The tenant code that requests carry. */
  domain: text,
  /** How the tenant was chosen: "demo", "domain", "url" or the tenant's own name. */
  name: text,
});
export type TenantAddress = ReturnType<typeof tenantAddress>;

/** True for a set flag, and for every number but 0. */
const flagOrCount = reader((value) => flag(value) || number(value) !== 0);

/** The signed-in user: the reply that accepted them, with `email` and `domain` added by the app. */
export const userData = record({
  /** The employee key. */
  empSK: number,
  sessionID: text,
  /** The employee's ID as people write it. */
  userId: text,
  userName: text,
  /** The user's record key. */
  usersyskey: number,
  personSK: number,
  /** Phone number ("+959…") or e-mail address; the user's id on the chat server. */
  t1: text,
  /** File name of the user's photo. */
  t2: text,
  /** E-mail address for the learning site. */
  t7: text,
  /** The photo field that the chat registration sends. */
  t8: text,
  /** The user's key on the chat server; 0 until the user is registered there. */
  n7: number,
  /** How stored files are reached: 0 by plain address, 1 with the access token, 2 by signed addresses. */
  photostatus: oneOf([0, 1, 2], 0),
  /** Base address of employee photos. */
  link: text,
  /** Base address of the file store. */
  orderlink: text,
  azuretoken: text,
  payrollLink: text,
  menuList: list(anything),
  phonedata: optional(record({ position: text, department: text })),
  position: text,
  department: text,
  /** Set for a reporting officer, who sees and decides on a team's records; missing where the sign-in does not tell. */
  ro: optional(flagOrCount),
  /** Set for an administrator. */
  admin: flag,
  /** The attendance ID; empty until an administrator has given one. */
  attID: text,
  /** 1 lets the contacts screen merge the phone's own contacts. */
  msg: number,
  /** Set when a reporting officer may not decide on their own records. */
  disapprove: flag,
  imagepath: text,
  /** The sign-in id as the sign-in sent it. */
  email: text,
  /** The tenant code at sign-in. */
  domain: text,
});
export type UserData = ReturnType<typeof userData>;

/** What most answers of the servers carry. */
export const serviceReply = record({
  /** True when the operation was done. */
  state: flag,
  /** The message to show when it was not. */
  msgDesc: text,
});

/** As `serviceReply`, for what must not be done twice: one without a `state` leaves open whether it is done. */
export const clearReply = reader(serviceReply, (value) => flag.fits((value as { state?: unknown } | null)?.state));

/** How the operations on passwords and payslips answer. */
export const resultReply = record({
  /** True when the operation was done. */
  result: flag,
  /** The message to show. */
  msg: text,
});
