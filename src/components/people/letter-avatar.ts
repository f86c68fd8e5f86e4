import { Component, computed, inject, input, Service } from '@angular/core';

/** Gives a name its colour, always the same. */
@Service()
export class ColorGenerator {
  private readonly COLORS = [
    '#e57373',
    '#f06292',
    '#ba68c8',
    '#9575cd',
    '#7986cb',
    '#64b5f6',
    '#4fc3f7',
    '#4dd0e1',
    '#4db6ac',
    '#81c784',
    '#aed581',
    '#ff8a65',
    '#d4e157',
    '#673ab7',
    '#ffb74d',
    '#a1887f',
    '#90a4ae',
  ];

  getColor(text: string): string {
    return this.COLORS[Math.abs(this.generateHashCode(text)) % this.COLORS.length];
  }

  generateHashCode(text: string): number {
    return text.split('').reduce((hash, unit) => (Math.imul(31, hash) + unit.charCodeAt(0)) | 0, 0);
  }
}

/** A round badge with the first letter of a name, where there is no photo. The name stands beside it. */
@Component({
  selector: 'text-avatar',
  template: '{{ letter() }}',
  styles: `
    :host {
      display: inline-flex;
      flex: none;
      align-items: center;
      justify-content: center;
      width: var(--picture-size, 42px);
      height: var(--picture-size, 42px);
      border-radius: 50%;
      color: #ffffff;
      font-size: 1.25rem;
      font-weight: 600;
      text-shadow: 0 0 2px rgb(0 0 0 / 50%);
    }
  `,
  host: { class: 'uni', 'aria-hidden': 'true', '[style.background-color]': 'color()' },
})
export class LetterAvatarDirective {
  private readonly colors = inject(ColorGenerator);

  readonly text = input.required<string>();
  /** An emoji takes two places of a text. */
  protected readonly letter = computed(() => [...this.text().trim()].at(0));
  protected readonly color = computed(() => this.colors.getColor(this.text()));
}
