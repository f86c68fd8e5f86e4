import type { World } from '@sandbox/company/world';
import type { ScreenName, ScreenParams } from '@/app/screens';

/** How the tour comes to one screen. */
export interface Row<N extends ScreenName = ScreenName> {
  /** The key of who opens it: the employee's, unless told otherwise. */
  as?: number | 'nobody';
  /** How it opens: on the stack, unless told otherwise. */
  how?: 'root' | 'stack' | 'dialog' | 'menu' | 'modal';
  /** Its parameters, which may be taken from the sandbox's stores. */
  params?: (world: World) => ScreenParams<N>;
  /** What must be on the phone beforehand. It may `inject`. */
  before?: (world: World) => Promise<unknown>;
}

/** A row for each screen of a list. */
export type Tour<List> = { [N in keyof List & ScreenName]: Row<N> };
