import { plainDigits } from '@/providers/texts/number-texts';

/**
 * The text before "@" is a run of characters with single dots inside, or anything in double quotes. After it stands a
 * name with at least one dot, or an address of four numbers in square brackets.
 */
const email =
  /^([^\s<>()[\]\\.,;:@"]+(\.[^\s<>()[\]\\.,;:@"]+)*|".+")@(\[\d{1,3}(\.\d{1,3}){3}\]|([a-z\d-]+\.)+[a-z]{2,})$/i;

/** Says why a text is neither an e-mail address nor a phone number; nothing when it is one. */
export function faultIn(text: string): string {
  if (text.includes('@')) return email.test(text) ? '' : 'Invalid Email Address!';
  return /^\+?\p{Nd}+$/u.test(text) ? '' : 'Invalid. Please try again!';
}

/** The id as the servers know it: a phone number stands with its country, which is Myanmar unless it says otherwise. */
export function signInId(text: string): string {
  if (text.includes('@')) return text;
  const number = plainDigits(text);
  return number.startsWith('+') ? number : `+959${number.replace(/^(09|959)/, '')}`;
}
