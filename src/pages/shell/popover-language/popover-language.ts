import { Component, computed, inject } from '@angular/core';
import { type FontMode, Language, type LanguageName, texts } from '@/providers/language';
import { Navigation } from '@/providers/navigation';
import { ChoiceScreen } from '@/pages/shell/choice-screen';

/** The choice of the language that screens show their texts in. */
@Component({
  selector: 'page-popover-language',
  imports: [ChoiceScreen],
  template: `
    <app-choice-screen
      [title]="textData().title"
      [choices]="popoverItemList()"
      [value]="language.current()"
      (choose)="getLanguage($event)"
    />
  `,
})
export class LanguagePopOver {
  private readonly navigation = inject(Navigation);

  protected readonly language = inject(Language);
  protected readonly textData = texts({ title: ['Language', 'ဘာသာစကား'], myanmar: ['Myanmar', 'မြန်မာ'] });
  protected readonly popoverItemList = computed(() => [
    { name: this.textData().myanmar, value: 'myanmar' as const },
    { name: 'English', value: 'eng' as const },
  ]);

  protected async getLanguage(language: LanguageName) {
    await this.language.setLanguage(language);
    await this.navigation.close(this);
  }
}

/** The choice of the encoding that Myanmar texts are shown in. */
@Component({
  selector: 'page-popover-language',
  imports: [ChoiceScreen],
  template: `
    <app-choice-screen
      [title]="textData().title"
      [choices]="popoverItemList()"
      [value]="language.font()"
      (choose)="getLanguage($event)"
    />
  `,
  // Angular tells two screens of one selector apart by it.
  host: { 'data-choice': 'font' },
})
export class FontPopOver {
  private readonly navigation = inject(Navigation);

  protected readonly language = inject(Language);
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
    await this.navigation.close(this);
  }
}
