/** The tags of formatted texts: first those that end a line. Any other "<" is part of what was written. */
const lineEnds = /<br\s*\/?>|<\/(?:div|h[1-6]|li|p)>/gi;
const formatting =
  /<\/?(?:a|b|div|em|font|h[1-6]|i|li|ol|p|s|span|strong|u|ul)(?:\s+[\w-]+=(?:"[^"]*"|'[^']*'))*\s*>/gi;

const signs: Record<string, string> = {
  '&nbsp;': ' ',
  '&lt;': '<',
  '&gt;': '>',
  '&quot;': '"',
  '&#39;': "'",
  '&amp;': '&',
};

/** What people read in a text that may carry markup. */
export function plainText(markup: string): string {
  return markup
    .replace(lineEnds, '\n')
    .replace(formatting, '')
    .replace(/&(?:nbsp|lt|gt|quot|#39|amp);/g, (sign) => signs[sign]);
}
