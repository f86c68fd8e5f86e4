import { Component, computed, inject, signal } from '@angular/core';
import { ChoiceScreen } from '@/pages/shell/choice-screen';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Events } from '@/providers/events';
import { type FontMode, Language } from '@/providers/texts/language';

/** The choice of the font that texts are typed in; its names show in the chosen one. No screen opens it at present. */
@Component({
  selector: 'page-changelanguage',
  imports: [ChoiceScreen],
  template: `
    <app-choice-screen
      title="Language"
      [choices]="textData2()"
      [value]="language()"
      [font]="font()"
      (choose)="chkfunction($event)"
    />
  `,
})
export class LanguagePage {
  private readonly encodings = inject(Language);
  private readonly events = inject(Events);
  private readonly store = inject(KeyValueStore);

  protected readonly language = signal<FontMode | undefined>(undefined);
  protected readonly font = computed(() => this.language() ?? 'uni');
  protected readonly textData2 = computed(() => [
    { name: this.encodings.changelanguageText(this.font(), 'မြန်မာ'), value: 'uni' as const },
    { name: this.encodings.changelanguageText(this.font(), 'ဇော်ဂျီ'), value: 'zg' as const },
  ]);

  constructor() {
    void this.store.get('inputLanguage').then((stored) => this.language.set(stored));
  }

  protected async chkfunction(font: FontMode) {
    this.language.set(font);
    await this.store.save('inputLanguage', font);
    this.events.publish('changeLanguage', font);
  }
}
