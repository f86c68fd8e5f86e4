import { Component, computed, inject } from '@angular/core';
import { ChoiceScreen } from '@/pages/shell/choice-screen';
import { type FontMode, Language, type LanguageName, texts } from '@/providers/texts/language';
import { closer } from '@/providers/screens/navigation';

const template = `
  <app-choice-screen
    [title]="textData().title"
    [choices]="popoverItemList()"
    [value]="chosen()"
    (choose)="getLanguage($event)"
  />
`;

/** The choice of the language that screens show their texts in. */
@Component({ selector: 'page-popover-language', imports: [ChoiceScreen], template })
export class LanguagePopOver {
  private readonly language = inject(Language);
  private readonly close = closer();

  protected readonly chosen = this.language.current;
  protected readonly textData = texts({ title: ['Language', 'ဘာသာစကား'], myanmar: ['Myanmar', 'မြန်မာ'] });
  protected readonly popoverItemList = computed(() => {
    const names: Record<LanguageName, string> = { myanmar: this.textData().myanmar, eng: 'English' };
    return Object.entries(names).map(([value, name]) => ({ name, value: value as LanguageName }));
  });

  protected async getLanguage(language: LanguageName) {
    await this.language.setLanguage(language);
    await this.close();
  }
}

/** The choice of the encoding that Myanmar texts are shown in. Its host attribute tells it from the screen above. */
@Component({
  selector: 'page-popover-language',
  imports: [ChoiceScreen],
  template,
  host: { 'data-choice': 'font' },
})
export class FontPopOver {
  private readonly language = inject(Language);
  private readonly close = closer();

  protected readonly chosen = this.language.font;
  protected readonly textData = texts({
    title: ['Fonts', 'ဖောင့်အမျိုးအစား'],
    uni: ['Unicode', 'မြန်မာ'],
    zg: ['Zawgyi', 'ဇော်ဂျီ'],
  });
  protected readonly popoverItemList = computed(() => [
    { name: this.textData().uni, value: 'uni' as const },
    { name: this.textData().zg, value: 'zg' as const },
  ]);

  protected async getLanguage(font: FontMode) {
    await this.language.setFont(font);
    await this.close();
  }
}
