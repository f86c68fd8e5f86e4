import { Component, computed, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { play, stop } from 'ionicons/icons';
import { clock, type HeldMessage } from '@/pages/chat/conversation/rules/held-message';
import { Player } from '@/pages/chat/conversation/state/player';
import { Spoken } from '@/providers/texts/spoken';

/** The controls of a recording: its button, a slider, and its length or how far it has come. */
@Component({
  selector: 'app-voice-message',
  imports: [IonIcon, Spoken],
  template: `
    @if (canPlay()) {
      <button
        type="button"
        [attr.aria-label]="(isPlaying() ? 'Stop' : 'Play') | spoken"
        (click)="isPlaying() ? player.stop() : player.playAudio(message())"
      >
        <ion-icon aria-hidden="true" [icon]="isPlaying() ? icons.stop : icons.play" />
      </button>
    }
    <input
      #slider
      type="range"
      step="any"
      [attr.aria-label]="'Position' | spoken"
      [max]="length()"
      [value]="position()"
      [disabled]="!isPlaying()"
      (input)="player.seek(slider.valueAsNumber)"
    />
    <span class="muted">{{ label() }}</span>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--app-space-s);
    }

    button {
      display: grid;
      flex: none;
      place-items: center;
      width: var(--app-touch);
      height: var(--app-touch);
      border-radius: 50%;
      background: var(--ion-color-primary);
      color: var(--ion-color-primary-contrast);
      font-size: 20px;
    }

    input {
      width: 120px;
      min-width: 0;
      height: var(--app-touch);
      accent-color: var(--ion-color-primary);
    }

    span {
      flex: none;
      font-variant-numeric: tabular-nums;
    }
  `,
})
export class VoiceMessage {
  protected readonly player = inject(Player);

  readonly message = input.required<HeldMessage>();
  /** False until the recording's address is known. */
  readonly canPlay = input.required<boolean>();

  protected readonly isPlaying = computed(() => this.player.playing() === this.message().id);
  protected readonly length = computed(() => Math.max(0, this.message().t21));
  protected readonly position = computed(() => (this.isPlaying() ? this.player.position() : 0));
  protected readonly label = computed(() => clock(this.isPlaying() ? this.position() : this.length()));
  protected readonly icons = { play, stop };
}
