import type { TextPair } from '@/providers/texts/language';

/** The five moods by their keys, from the unhappiest to the happiest. */
export const moodScale = {
  sosad: ['Very unhappy', 'အရမ်းဝမ်းနည်းသည်'],
  sad: ['Somewhat unhappy', 'ဝမ်းနည်းသည်'],
  normal: ['Neutral', 'ပုံမှန်ဖြစ်သည်'],
  happy: ['Somewhat happy', 'ပျော်ရွှင်သည်'],
  sohappy: ['Very happy', 'အရမ်းပျော်ရွှင်သည်'],
} satisfies Record<string, TextPair>;

/** The picture of a mood. A tenant may name a mood that the app has none for. */
export function moodPicture(key: string, size: '' | '-small' = ''): string {
  return Object.hasOwn(moodScale, key) ? `assets/emo/${key}${size}.png` : 'assets/imgErr.png';
}
