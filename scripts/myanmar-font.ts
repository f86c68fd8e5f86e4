/*
 * Makes the files of src/theme/fonts/ from the package of the font, once for each new version: `node scripts/myanmar-font.ts`.
 * By its own measures a line is twice as high as its letters. These hold every sign above and below, in the middle. The
 * style sheet could say so too, but WebKit doesn't read that there.
 */
import { copyFileSync, readFileSync, writeFileSync } from 'node:fs';
import { brotliCompressSync, brotliDecompressSync, constants } from 'node:zlib';

const from = 'node_modules/@fontsource/noto-sans-myanmar';
const to = 'src/theme/fonts';

/** How far a line reaches above and below the foot of its letters, and what lies between two, in thousandths of the size. */
const [own, better] = [
  [1324, -860, 0],
  [1080, -540, 0],
].map((measures) => Buffer.from(Int16Array.from(measures).buffer).swap16());

for (const weight of [400, 600]) {
  const font = readFileSync(`${from}/files/noto-sans-myanmar-myanmar-${weight}-normal.woff2`);
  const start = startOfTables(font);
  const tables = brotliDecompressSync(font.subarray(start, start + font.readUInt32BE(20)));
  if (!tables.includes(own)) throw new Error(`${weight}: its measures are not those that are to be replaced.`);
  // Two tables hold them, for different systems.
  for (let at = tables.indexOf(own); at >= 0; at = tables.indexOf(own, at)) better.copy(tables, at);

  const params = { [constants.BROTLI_PARAM_MODE]: constants.BROTLI_MODE_FONT };
  const packed = brotliCompressSync(tables, { params });
  const file = Buffer.alloc(Math.ceil((start + packed.length) / 4) * 4);
  font.copy(file, 0, 0, start);
  packed.copy(file, start);
  file.writeUInt32BE(file.length, 8);
  file.writeUInt32BE(packed.length, 20);
  writeFileSync(`${to}/noto-sans-myanmar-${weight}.woff2`, file);
}
copyFileSync(`${from}/LICENSE`, `${to}/LICENSE`);

/** Where the directory of a WOFF2 file ends: each table has its kind, perhaps a name, and one size or two. */
function startOfTables(font: Buffer): number {
  let at = 48;
  for (let tables = font.readUInt16BE(12); tables > 0; tables--) {
    const [kind, form] = [font[at] & 63, font[at] >> 6];
    at += kind === 63 ? 5 : 1;
    // The outlines and their places are packed in form 0, all else in any other.
    const isPacked = (kind === 10 || kind === 11) === (form === 0);
    for (let sizes = isPacked ? 2 : 1; sizes > 0; at++) if (font[at] < 128) sizes--;
  }
  return at;
}
