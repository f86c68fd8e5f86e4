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
/** A stored name may have blanks, but no folder, and at most its server's own addition follows the extension. */
const documentName = new RegExp(
  String.raw`^[^/\n]*\.(${documentExtensions.join('|')})((?=[^\p{L}\p{M}\s]+\w)\S+)?$`,
  'iu',
);

/** What web addresses are made of. Myanmar words, emoji and invisible signs follow them without a blank. */
const sign = String.raw`[^\s()<>"\p{Cf}\p{Extended_Pictographic}\p{Script=Myanmar}]`;
/** Brackets belong to an address in pairs, and what ends a sentence does not belong to its end. */
const signs = String.raw`(${sign}|\(${sign}*\))+(?<![.,:;!?'’”…\]])`;
/** A domain by itself, which is no part of a mail address. */
const domain = String.raw`(?<![\w@-]\.?)((?![\w-]*\bwww\.)[\w-]+\.)+(com?|org|edu|net)(?![\w@-])(\.[a-z]{2}\b)?`;
const links = new RegExp(
  String.raw`([Hh]ttp|HTTP)[Ss]?://${signs}|(?<![\w@])[Ww]ww\.(?=\w)${signs}|${domain}((?=[:/?#])${signs})?`,
  'gu',
);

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

/** Whether a whole text is the name of a stored document. A sentence that names a file is none. */
export function isDocument(t2: string): boolean {
  const name = typedText(t2).trim();
  return !webMark.test(name) && documentName.test(name);
}

/** Whether a file can be sent as a document. */
export function isDocumentFile(name: string): boolean {
  return documentExtensions.some((extension) => name.toUpperCase().endsWith(`.${extension}`));
}

/** A text cut into its links, which are never anything but web pages, and what stands between them. */
export function segments(t2: string): Segment[] {
  const text = typedText(t2);
  const cut: Segment[] = [];
  let end = 0;
  for (const { 0: link, index } of text.matchAll(links)) {
    cut.push({ text: text.slice(end, index) }, { text: link, address: webAddress(link) });
    end = index + link.length;
  }
  return [...cut, { text: text.slice(end) }].filter(({ text }) => text);
}

function webAddress(link: string): string {
  if (/^https?:/i.test(link)) return link;
  return /^www\./i.test(link) ? `http://${link}` : `http://www.${link}`;
}
