import { inject, Pipe, type PipeTransform, Service } from '@angular/core';
import { resource } from '@/providers/resource';
import { Language } from '@/providers/texts/language';
import type { myanmarNames } from '@/providers/texts/spoken-names';

/** The name of a button or sign without a text, in English. */
export type SpokenName = keyof typeof myanmarNames;

/** What a screen reader says of buttons and signs without a text. */
@Service()
export class SpokenNames {
  private readonly language = inject(Language);

  /** Loaded for an app in Myanmar: its start goes without them. */
  private readonly myanmar = resource({
    params: () => this.language.current() === 'myanmar' || undefined,
    loader: async () => (await import('@/providers/texts/spoken-names')).myanmarNames,
  });

  /** The name in the language of the moment. The second text takes the place of its "…". */
  readonly say = (english: SpokenName, of: string | number = '') => {
    const myanmar = this.myanmar.hasValue() ? this.myanmar.value()[english] : english;
    return this.language.text([english, myanmar]).replace('…', () => String(of));
  };
}

/** Names a button or sign in its template: `[attr.aria-label]="'Call …' | spoken: person.name"`. */
@Pipe({ name: 'spoken', pure: false })
export class Spoken implements PipeTransform {
  readonly transform = inject(SpokenNames).say;
}
