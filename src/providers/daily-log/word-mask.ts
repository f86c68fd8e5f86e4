/** Words that the tenant server does not take as they stand, also within other words. */
const words = 'call|upsert|savepoint|rollback|kill|drop';

/** A text as the server takes it: each of those words stands in small letters between two marks. */
export function checkInvalidChar(text: string): string {
  return text.replace(new RegExp(words, 'gi'), (word) => `$%${word.toLowerCase()}$%`);
}

/** A text of the server without its marks. One in which no word is marked stays as it is. */
export function removeInvalidChar(text: string): string {
  return new RegExp(`\\$%(${words})\\$%`, 'i').test(text) ? text.replaceAll('$%', '') : text;
}

/** A description as it is typed: the server has its lines joined, and some words masked. */
export function typedText(sent: string): string {
  return removeInvalidChar(sent).replaceAll('<br>', '\n');
}

/** A description as the server takes it. */
export function sentText(typed: string): string {
  return checkInvalidChar(typed.replaceAll('\n', '<br>'));
}
