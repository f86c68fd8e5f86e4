import { computed, effect, inject, Service, signal, type Signal } from '@angular/core';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { type AppEvents, Events } from '@/providers/events';
import { ChangefontProvider } from '@/providers/texts/myanmar-text';

export type LanguageName = AppEvents['language:change'];
/** The encoding that Myanmar text is shown and typed in: Unicode or Zawgyi. */
export type FontMode = AppEvents['font:change'];

/** A fixed text of a screen in every language. */
export type TextPair = readonly [eng: string, myanmar: string];

/** The code of each language, and its place in a text pair. */
const languages: Record<LanguageName, { code: string; place: number }> = {
  eng: { code: 'en', place: 0 },
  myanmar: { code: 'my', place: 1 },
};

/** The language and the font mode of the moment, and the one place that changes them. */
@Service()
export class Language {
  private readonly encodings = inject(ChangefontProvider);
  private readonly events = inject(Events);
  private readonly store = inject(KeyValueStore);

  private readonly currentLanguage = signal<LanguageName>('eng');
  private readonly currentFont = signal<FontMode>('uni');

  readonly current = this.currentLanguage.asReadonly();
  readonly font = this.currentFont.asReadonly();

  /** The one of the texts that is in the language of the moment, or the English one where that is missing. */
  readonly text = (pair: TextPair) => pair[languages[this.current()].place] ?? pair[0];

  /** The label of a server's record that carries one in each language. Not everybody fills both in. */
  readonly label = ({ t1, t2 }: { t1: string; t2: string }) => this.text([t1, t2 || t1]);

  constructor() {
    effect(() => {
      document.documentElement.lang = languages[this.current()].code;
    });
  }

  /** Takes up the stored language at the start of the app. A first start is in English, and every start in Unicode. */
  async restore(): Promise<void> {
    const stored = await this.store.get('language');
    // Every screen of older versions took what is not English for Myanmar, whatever its name.
    if (stored) this.currentLanguage.set(Object.hasOwn(languages, stored) ? stored : 'myanmar');
    else await this.store.set('language', this.current());
    await this.setFont('uni');
  }

  async setLanguage(language: LanguageName): Promise<void> {
    this.currentLanguage.set(language);
    await this.store.save('language', language);
    this.events.publish('language:change', language);
  }

  async setFont(mode: FontMode): Promise<void> {
    this.currentFont.set(mode);
    await this.store.set('textFont', mode);
    this.events.publish('font:change', mode);
  }

  /** A Unicode text as the font mode shows it. */
  changelanguageText(mode: FontMode, text: string): string {
    return mode === 'zg' ? this.encodings.UnitoZg(text) : text;
  }

  /** What was typed in the font mode, in Unicode. */
  changeUniText(mode: FontMode, text: string): string {
    return mode === 'zg' ? this.encodings.ZgtoUni(text) : text;
  }
}

/**
 * The fixed texts of a screen, by name, in the language of the moment. Myanmar texts are in Unicode, unless the screen
 * gives the font mode that they follow.
 */
export function texts<T extends Record<string, TextPair>>(
  pairs: T,
  font?: Signal<FontMode>,
): Signal<Record<keyof T, string>> {
  const language = inject(Language);
  return computed(() => {
    const show = ([eng, myanmar, ...others]: TextPair) =>
      language.text([eng, language.changelanguageText(font?.() ?? 'uni', myanmar), ...others]);
    return Object.fromEntries(Object.entries(pairs).map(([name, pair]) => [name, show(pair)])) as Record<
      keyof T,
      string
    >;
  });
}
