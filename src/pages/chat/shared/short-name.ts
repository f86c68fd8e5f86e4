/** What stands before a Myanmar name, and tells nobody apart. */
const honorifics = new Set('u daw ko ma mg maung dr dr. sai saw nang naw ဦး ဒေါ် ကို မ မောင် ဒေါက်တာ'.split(' '));

/** A name where there is little room: its first word, and after an honorific the next one too. */
export function shortName(name: string): string {
  const words = name.trim().split(/\s+/);
  return words.slice(0, honorifics.has(words[0].toLowerCase()) ? 2 : 1).join(' ');
}
