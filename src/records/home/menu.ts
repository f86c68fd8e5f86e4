import { list, number, optional, record, text } from '../reader.ts';

/** An entry of a menu that the tenant server composes: tiles, footers, sub-menus. */
export const menuItem = record({
  /** The entry's key; names the parent when its sub-menu is asked for. */
  syskey: number,
  /** English label; some footer entries are known by it. */
  t1: text,
  /** Myanmar label. */
  t2: text,
  /** A picture path; on a footer entry the icon, which also names its action. */
  t3: text,
  /** The target key: what a tap opens. */
  t4: text,
  /** Address of an outside site. */
  t5: text,
  /** The icon of a tile, which also names its badge. */
  t7: text,
  /** 0 when the entry is available; one that says nothing is not. */
  n5: optional(number),
  /** 1 when the outside site's address is to be completed with the user's keys. */
  n7: number,
});
export type MenuItem = ReturnType<typeof menuItem>;

/** One line of tiles. */
export const menuRow = record({ data: list(menuItem) });
export type MenuRow = ReturnType<typeof menuRow>;

/** A menu as the server sends it. */
export const menu = record({ menuList: list(menuItem) });
export type Menu = ReturnType<typeof menu>;
