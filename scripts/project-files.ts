import { execFileSync } from 'node:child_process';
import { readFileSync, writeFileSync } from 'node:fs';

const templates = { android: 'android-template', ios: 'ios-spm-template' };

/** Puts files of a phone project back as Capacitor's template has them, whatever an older version of this app left there. */
export function restore(platform: keyof typeof templates, ...files: string[]): void {
  const template = `node_modules/@capacitor/cli/assets/${templates[platform]}.tar.gz`;
  execFileSync('tar', ['-xzf', template, '-C', platform, ...files]);
}

/** Rewrites a file of a phone project. */
export function edit(file: string, change: (text: string) => string): void {
  writeFileSync(file, change(readFileSync(file, 'utf8')));
}

/** Puts lines before the last place of a mark. */
export function insert(text: string, mark: string, ...lines: string[]): string {
  const place = text.lastIndexOf(mark);
  if (place < 0) throw new Error(`The phone project's template has no ${mark} any more.`);
  return text.slice(0, place) + lines.map((line) => `${line}\n`).join('') + text.slice(place);
}

/** Which build of its version this is: the stores take no second one of the same number. */
export function buildNumber(): number {
  return Number(process.env['BUILD_NUMBER'] || 1);
}
