import { Component, computed, input } from '@angular/core';

/**
 * Servers name their icons after an older set, "ios-pin" or "md-add": those that are called otherwise today. What
 * stands behind a name, such as "-outline", stays.
 */
const renamed: Record<string, string> = {
  'arrow-dropdown': 'caret-down',
  'arrow-dropdown-circle': 'chevron-down-circle',
  'arrow-dropleft': 'caret-back',
  'arrow-dropleft-circle': 'chevron-back-circle',
  'arrow-dropright': 'caret-forward',
  'arrow-dropright-circle': 'chevron-forward-circle',
  'arrow-dropup': 'caret-up',
  'arrow-dropup-circle': 'chevron-up-circle',
  'arrow-round-back': 'arrow-back',
  'arrow-round-down': 'arrow-down',
  'arrow-round-forward': 'arrow-forward',
  'arrow-round-up': 'arrow-up',
  chatboxes: 'chatbubbles',
  clock: 'time',
  contact: 'person-circle',
  contacts: 'people',
  'done-all': 'checkmark-done',
  fastforward: 'play-forward',
  filing: 'file-tray',
  hand: 'hand-left',
  'heart-empty': 'heart-outline',
  jet: 'airplane',
  'list-box': 'reader',
  lock: 'lock-closed',
  microphone: 'mic',
  more: 'ellipsis-vertical',
  outlet: 'power',
  paper: 'document-text',
  photos: 'images',
  pie: 'pie-chart',
  pin: 'location',
  plane: 'airplane',
  'qr-scanner': 'scan',
  redo: 'arrow-redo',
  reorder: 'reorder-three',
  'return-left': 'return-up-back',
  'return-right': 'return-up-forward',
  'reverse-camera': 'camera-reverse',
  rewind: 'play-back',
  'share-alt': 'share-social',
  'skip-backward': 'play-skip-back',
  'skip-forward': 'play-skip-forward',
  stats: 'stats-chart',
  swap: 'swap-horizontal',
  switch: 'toggle',
  undo: 'arrow-undo',
  unlock: 'lock-open',
};

/**
 * An icon by its name, as servers give it. It is drawn by styles alone, so a screen of many opens quickly, and the first
 * screens do without the icon library's code.
 */
@Component({
  selector: 'app-icon',
  template: '',
  styles: `
    :host {
      display: inline-flex;
    }

    :host::before {
      content: '';
      width: 1em;
      height: 1em;
      background: currentColor;
      mask: var(--icon) center / contain no-repeat;
      forced-color-adjust: none;
    }

    :host([slot='icon-only']) {
      font-size: 1.5rem;
    }
  `,
  host: { '[style.--icon]': 'picture()' },
})
export class AppIcon {
  readonly name = input.required<string>();

  protected readonly picture = computed(() => {
    const [, name, outline = ''] = /^(?:ios-|md-)?(.*?)(-outline)?$/.exec(this.name())!;
    return `url("assets/icons/${encodeURIComponent(renamed[name] ?? name)}${outline}.svg")`;
  });
}
