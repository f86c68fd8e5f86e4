import { Component, DestroyRef, effect, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { add, bulb, bulbOutline, remove } from 'ionicons/icons';
import { ChoiceList } from '@/components/forms/choice-list';
import { TitleBar } from '@/components/frame/title-bar';
import { texts } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';
import { FacilitiesController } from './controller';
import { atTick, type Detector, detectors, isAlarm, type Reading } from './detectors';

/** How long the door shows as open after the controller's answer. */
const doorTimer = 3000;

/** A detector and its light, as they stand on the screen. */
class Pair {
  readonly isOn = signal(false);
  readonly drivesLight = signal(false);
  readonly reading = signal<Reading>(0);
  /** What the last tick found. */
  readonly wasAlarm = signal(false);
  /** The number of the tick whose reading shows: an older one no longer counts. */
  readAt = 0;

  constructor(readonly detector: Detector) {
    this.forget(0);
  }

  forget(tick: number) {
    this.reading.set(this.detector.atRest);
    this.wasAlarm.set(false);
    this.readAt = tick;
  }
}

/** Opens the door, and keeps a watch over three detectors, each of which can drive a light. */
@Component({
  selector: 'page-iot',
  imports: [ChoiceList, IonButton, IonContent, IonIcon, IonToggle, Spoken, TitleBar],
  providers: [FacilitiesController],
  templateUrl: './iot.html',
  styleUrl: './iot.css',
})
export class DoorLockPage {
  private readonly controller = inject(FacilitiesController);

  protected readonly textData = texts({ threshold: ['Threshold', 'ကန့်သတ်ချက်'] });
  protected readonly icons = { add, bulb, bulbOutline, remove };
  protected readonly thresholds = Array.from({ length: 26 }, (_, place) => ({
    name: `${20 + place}°C`,
    data: 20 + place,
  }));
  protected readonly pairs = detectors.map((detector) => new Pair(detector));

  protected readonly isWatching = signal(false);
  /** The seconds from one tick to the next. */
  protected readonly period = signal(3);
  protected readonly threshold = signal(20);
  protected readonly doorOpened = signal(false);

  private ticks = 0;
  private readonly holds: ReturnType<typeof setTimeout>[] = [];

  constructor() {
    effect((onCleanup) => {
      if (!this.isWatching()) return;
      const interval = setInterval(() => this.tick(), 1000 * this.period());
      onCleanup(() => clearInterval(interval));
    });
    inject(DestroyRef).onDestroy(() => {
      this.holds.forEach(clearTimeout);
      if (this.isWatching()) this.start(false);
    });
  }

  protected start(isOn: boolean) {
    this.isWatching.set(isOn);
    if (isOn) return;
    for (const pair of this.pairs) {
      pair.isOn.set(false);
      pair.drivesLight.set(false);
      pair.forget(this.ticks);
      void this.controller.turn(pair.detector.light, false);
    }
  }

  protected changePeriod(by: number) {
    this.period.update((seconds) => Math.min(10, Math.max(3, seconds + by)));
  }

  /** Water and items show as soon as they are read, the temperature with the next tick. An unknown item has no dot. */
  protected dot({ detector, isOn, reading, wasAlarm }: Pair): 'Alert' | 'Quiet' | undefined {
    const alarm = isOn() && (detector.name === 'Temperature' ? wasAlarm() : isAlarm(reading(), this.threshold()));
    if (alarm === undefined && detector.name === 'Item') return undefined;
    return alarm ? 'Alert' : 'Quiet';
  }

  protected async doorChange(toggle: IonToggle) {
    if (!toggle.checked) return;
    const close = () => {
      toggle.checked = false;
      this.doorOpened.set(false);
    };
    const hasOpened = await this.controller.openDoor();
    if (hasOpened === undefined) return close();
    if (hasOpened) this.doorOpened.set(true);
    this.holds.push(setTimeout(close, doorTimer));
  }

  /** The lights go by the readings of earlier ticks: what is asked now counts at the next. */
  private tick() {
    const tick = ++this.ticks;
    for (const pair of this.pairs) {
      if (pair.isOn()) void this.measure(pair, tick);
      else pair.forget(tick);
    }
    for (const pair of this.pairs) {
      const { alarm, light } = atTick(pair.reading(), this.threshold(), pair.drivesLight());
      pair.wasAlarm.set(alarm);
      if (light !== undefined) void this.controller.turn(pair.detector.light, light);
    }
  }

  private async measure(pair: Pair, tick: number) {
    const reading = await this.controller.measure(pair.detector);
    if (reading === undefined || tick <= pair.readAt) return;
    pair.readAt = tick;
    pair.reading.set(reading);
  }
}
