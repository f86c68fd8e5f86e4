import { flag, record, text } from './reader.ts';

/** The chosen tenant: where its server is and which code it goes by. */
export interface TenantAddress {
  /** Base address of the tenant server, without a slash at its end. */
  urlname: string;
  keyname: string;
  /** The tenant code that requests carry. */
  domain: string;
  /** How the tenant was chosen: "demo", "domain", "url" or the tenant's own name. */
  name: string;
}

/** The signed-in user: the reply that accepted them, with `email` and `domain` added by the app. */
export interface UserData {
  /** The employee key. */
  empSK: number;
  sessionID: string;
  /** The employee's ID as people write it. */
  userId: string;
  userName: string;
  /** The user's record key. */
  usersyskey: number;
  personSK: number;
  /** Phone number ("+959…") or e-mail address; the user's id on the chat server. */
  t1: string;
  /** File name of the user's photo. */
  t2: string;
  /** E-mail address for the learning site. */
  t7: string;
  /** The photo field that the chat registration sends. */
  t8: string;
  /** The user's key on the chat server; 0 until the user is registered there. */
  n7: number;
  /** How stored files are reached: 0 by plain address, 1 with the access token, 2 by signed addresses. */
  photostatus: 0 | 1 | 2;
  /** Base address of employee photos. */
  link: string;
  /** Base address of the file store. */
  orderlink: string;
  azuretoken: string;
  payrollLink: string;
  menuList: unknown[];
  phonedata: { position: string; department: string };
  position: string;
  department: string;
  /** Set for a reporting officer, who sees and decides on a team's records. */
  ro: number | boolean;
  /** Set for an administrator. */
  admin: boolean;
  /** The attendance ID; empty until an administrator has given one. */
  attID: string;
  /** 1 lets the contacts screen merge the phone's own contacts. */
  msg: number;
  /** Set when a reporting officer may not decide on their own records. */
  disapprove: boolean;
  imagepath: string;
  /** The sign-in id as the sign-in sent it. */
  email: string;
  /** The tenant code at sign-in. */
  domain: string;
}

/** What most answers of the servers carry. */
export const serviceReply = record({
  /** True when the operation was done. */
  state: flag,
  /** The message to show when it was not. */
  msgDesc: text,
});
export type ServiceReply = ReturnType<typeof serviceReply>;
