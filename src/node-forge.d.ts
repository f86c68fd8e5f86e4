/** The library's core, which holds only the parts that are imported beside it. Its own types know just the whole. */
declare module 'node-forge/lib/forge.js' {
  import type * as whole from 'node-forge';

  const forge: Pick<typeof whole, 'cipher' | 'util'>;
  export default forge;
}

declare module 'node-forge/lib/des.js';
