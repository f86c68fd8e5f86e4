/** After its first letter a syllable goes on with stacked consonants, closing ones, and all that begins no other. */
const syllable = /\S(?:\u1039.|[\u1000-\u1021](?=\u1037?[\u1039\u103a])|[^\s\u1000-\u102a])*\s*/g;

/**
 * The pieces between which a line may break: the syllables of Myanmar, which is written without blanks, and the words
 * of other scripts. Each keeps the blanks that follow it.
 */
export function syllables(text: string): string[] {
  return text.match(syllable) ?? [];
}
