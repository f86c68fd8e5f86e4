import { Component, effect, ElementRef, inject, input, ViewEncapsulation } from '@angular/core';
import { IconDrawings } from './icon-drawings';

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
  'game-controller-a': 'game-controller',
  'game-controller-b': 'game-controller',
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
  quote: 'chatbox-ellipses',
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
  'volume-down': 'volume-low',
  'volume-up': 'volume-high',
};

/**
 * An icon by its name, as servers give it. A menu has many, so it is lighter than an `ion-icon`; as an image or a mask
 * each would cost a document of its own.
 */
@Component({
  selector: 'app-icon',
  template: '',
  styles: `
    app-icon {
      display: inline-flex;
    }

    app-icon[slot='icon-only'] {
      font-size: 1.5rem;
    }

    app-icon > svg {
      width: 1em;
      height: 1em;
      fill: currentColor;
      stroke: currentColor;
    }

    app-icon .ionicon-fill-none {
      fill: none;
    }

    app-icon .ionicon-stroke-width {
      stroke-width: 32px;
    }
  `,
  // The drawing is no part of the template.
  encapsulation: ViewEncapsulation.None,
  host: { 'aria-hidden': 'true' },
})
export class AppIcon {
  readonly name = input.required<string>();

  constructor() {
    const drawings = inject(IconDrawings);
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    effect(async () => {
      const name = this.name();
      const [, stem, outline = ''] = /^(?:ios-|md-)?(.*?)(-outline)?$/s.exec(name)!;
      const file = `${renamed[stem] ?? stem}${outline}`;
      const atHand = drawings.atHand(file);
      // An empty drawing keeps the place of one that is still to come, or that there is not.
      host.innerHTML = atHand ?? '<svg></svg>';
      const drawing = !atHand && (await drawings.fetch(file));
      if (drawing && name === this.name()) host.innerHTML = drawing;
    });
  }
}
