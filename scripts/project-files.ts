import { readFileSync, writeFileSync } from 'node:fs';

/** Rewrites a file of a phone project. */
export function edit(file: string, change: (text: string) => string): void {
  writeFileSync(file, change(readFileSync(file, 'utf8')));
}

/** Puts lines before the last place of a mark, unless they are there already. */
export function insert(text: string, mark: string, ...lines: string[]): string {
  const place = text.lastIndexOf(mark);
  if (place < 0) throw new Error(`The phone project's template has no ${mark} any more.`);
  const missing = lines.filter((line) => !text.includes(line)).map((line) => `${line}\n`);
  return text.slice(0, place) + missing.join('') + text.slice(place);
}

/** Which build of its version this is: the stores take no second one of the same number. */
export function buildNumber(): number {
  return Number(process.env['BUILD_NUMBER'] || 1);
}
