/** What a document's name ends in. */
const documentExtensions = [
  'PDF',
  'XLS',
  'PPTX',
  'DOC',
  'TXT',
  'DOCX',
  'HTML',
  'CSV',
  'XML',
  'XLSX',
  'XHTML',
  'PPT',
  'HTM',
  'CSS',
];

const webMark = /https?:\/\/|www\./;
const domainMark = /\.(co|org|edu|net)/;

/** A stretch of a message's text; a link has the web address that it opens. */
export interface Segment {
  text: string;
  address?: string;
}

/** A message's text as it was typed. An edited one has "<br>" at the end of each line. */
export function typedText(t2: string): string {
  return t2.replace(/<br>$/, '').replace(/<br>|\r\n?/g, '\n');
}

/** A text as an edit sends it. */
export function editedText(typed: string): string {
  const lines = typed.split(/\r\n?|\n/);
  return lines.length > 1 && lines[0] !== '' ? lines.map((line) => `${line}<br>`).join('') : typed;
}

/** Whether a whole text is the name of a stored document. Its extension may stand anywhere. */
export function isDocument(t2: string): boolean {
  return !webMark.test(t2) && documentExtensions.some((extension) => t2.toUpperCase().includes(`.${extension}`));
}

/** Whether a file can be sent as a document. */
export function isDocumentFile(name: string): boolean {
  return documentExtensions.some((extension) => name.toUpperCase().endsWith(`.${extension}`));
}

/** A text cut into its links and what stands between them. */
export function segments(t2: string): Segment[] {
  const cut: Segment[] = [];
  for (const text of typedText(t2).split(/(\s+)/)) {
    const address = webAddress(text);
    const last = cut.at(-1);
    if (!address && last && !last.address) last.text += text;
    else if (text) cut.push(address ? { text, address } : { text });
  }
  return cut;
}

/** Where a word leads, which is never anything but a web page. */
function webAddress(word: string): string | undefined {
  const whole = /https?:\/\/.+/i.exec(word)?.[0];
  if (whole) return whole;
  const host = /www\..+/.exec(word)?.[0] ?? (domainMark.test(word) && `www.${word}`);
  return host ? `http://${host}` : undefined;
}
