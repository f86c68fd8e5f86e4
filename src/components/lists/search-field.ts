import { booleanAttribute, Component, effect, ElementRef, inject, input, output, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { SearchName } from '@/components/lists/search-name';
import { Language, texts } from '@/providers/texts/language';

/** How many characters are searched for as they are typed. */
const leastText = 3;

/** The field above a list that can be searched. */
@Component({
  selector: 'app-search-field',
  imports: [IonButton, IonSearchbar, SearchName],
  template: `
    <ion-searchbar
      [class]="font()"
      [appSearchName]="placeholder() || textData().search"
      [placeholder]="placeholder() ?? textData().search"
      [debounce]="atOnce() ? 0 : 300"
      (ionInput)="follow()"
      (keydown.enter)="submit()"
    />
    @if (hasButton()) {
      <ion-button (click)="submit()">Search</ion-button>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: none;
      align-items: end;
      padding-bottom: var(--app-space-xs);
      background: var(--app-page);
    }

    ion-button {
      flex: none;
      margin: 0 var(--app-space-m) 0 0;
    }
  `,
})
export class SearchField {
  private readonly bar = viewChild.required(IonSearchbar);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly font = inject(Language).font;

  readonly placeholder = input<string>();
  /** Lets the screen put another text into the field. */
  readonly value = input('');
  /** For a list that is searched only when the user asks for it. */
  readonly hasButton = input(false, { transform: booleanAttribute });
  /** Submits a text without being asked, as soon as it is long enough. */
  readonly submitsTyped = input(false, { transform: booleanAttribute });
  /** Waits for no pause in the typing: for a list that is narrowed down on the phone. */
  readonly atOnce = input(false, { transform: booleanAttribute });

  /** The text, whenever the user has changed it. */
  readonly typed = output<string>();
  readonly cleared = output();
  /** What is to be searched for: the user has asked for it, or has typed enough. */
  readonly submitted = output<string>();

  /** The text that the screen has been told last, or has put in. */
  private known = '';

  protected readonly textData = texts({ search: ['Search...', 'ရှာရန်...'] }, this.font);

  constructor() {
    // The user's own text comes back a moment late: written into the field, it would undo what was typed since.
    effect(() => {
      if (this.value() !== this.known) this.bar().value = this.known = this.value();
    });
  }

  clear(): void {
    this.bar().value = '';
  }

  protected follow(): void {
    const text = (this.known = this.text());
    this.typed.emit(text);
    if (!text) this.cleared.emit();
    else if (this.submitsTyped() && text.length >= leastText && text.trim()) this.submit();
    if (!text || this.atOnce()) this.showTop();
  }

  protected submit(): void {
    const text = this.text();
    this.submitted.emit(text);
    if (text) this.showTop();
  }

  /** Above an open keyboard, Chromium would go on to where one was among the former rows, as those that are found come. */
  private showTop(): void {
    void this.element.parentElement?.querySelector('ion-content')?.scrollToTop();
  }

  protected text(): string {
    return this.bar().value ?? '';
  }
}
