/** An entry of a menu that the tenant server composes: tiles, footers, sub-menus. */
export interface MenuItem {
  /** The entry's key; names the parent when its sub-menu is asked for. */
  syskey: number;
  /** English label; some footer entries are known by it. */
  t1: string;
  /** Myanmar label. */
  t2: string;
  /** A picture path; on a footer entry the icon, which also names its action. */
  t3: string;
  /** The target key: what a tap opens. */
  t4: string;
  /** Address of an outside site. */
  t5: string;
  /** The icon of a tile, which also names its badge. */
  t7: string;
  /** 0 when the entry is available. */
  n5: number;
  /** 1 when the outside site's address is to be completed with the user's keys. */
  n7: number;
  /** Background of a tile, or the colour of a footer entry's icon; set by the app. */
  color?: string;
  /** True while a footer entry ignores taps; set by the app. */
  isDisable?: boolean;
}

/** One line of tiles. */
export interface MenuRow {
  data: MenuItem[];
}

/** A menu as the server sends it. */
export interface Menu {
  menuList?: MenuItem[];
}
