import { Component, computed, inject, input, linkedSignal, type OnInit, signal } from '@angular/core';
import { form, FormField, validate } from '@angular/forms/signals';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { locationOutline, mapOutline } from 'ionicons/icons';
import { type Choice, ChoiceList } from '@/components/forms/choice-list';
import { ErrorLine } from '@/components/forms/error-line';
import { Browser } from '@/platform/browser';
import { platformName } from '@/platform/phone';
import { Events } from '@/providers/events';
import { Global } from '@/providers/global';
import { log } from '@/providers/log';
import { CurrentPosition } from '@/providers/places/current-position';
import { positionText, typedPosition } from '@/providers/places/position-text';
import { Navigation } from '@/providers/screens/navigation';
import { Spoken } from '@/providers/texts/spoken';
import type { GroupReference } from '@/records/chat/chat';
import { GroupInformation } from './group-information';
import { type GroupPlace, nowhere, placeOf } from './group-place';

/** Stand among the keys of the places: for a new one, and for none. */
const [other, none] = [-1, -2];
const allowances = [0.001, 0.002, 0.003];

const unless = (isValid: unknown, message: string) => (isValid ? undefined : { kind: 'required', message });

/** The place of a group: the one it has, another registered one, or a new one. */
@Component({
  selector: 'app-place-fields',
  templateUrl: './place-fields.html',
  imports: [ChoiceList, ErrorLine, FormField, IonButton, IonIcon, IonInput, Spoken],
  host: { class: 'form' },
  styles: `
    :host {
      padding: 0;
    }

    .beside {
      display: flex;
      align-items: center;
    }

    .beside > app-choice-list {
      flex: 1;
      min-width: 0;
    }
  `,
})
export class PlaceFields implements OnInit {
  private readonly browser = inject(Browser);
  private readonly information = inject(GroupInformation);
  private readonly mapSearch = inject(Global).mapSearch;
  private readonly navigation = inject(Navigation);
  private readonly position = inject(CurrentPosition);

  readonly reference = input.required<GroupReference>();
  /** Whether the group can't do without a place. */
  readonly required = input(false);
  readonly disabled = input(false);

  private readonly own = computed(() => placeOf(this.reference()));
  private readonly ownKey = computed(() => this.own()?.key ?? none);
  /** The key of the chosen place, or one that stands for none. */
  protected readonly chosen = linkedSignal(() => this.ownKey());
  /** Whether the user has chosen one, be it the same again: that may have moved since the group got it. */
  protected readonly isTaken = signal(false);
  protected readonly place = computed(() => this.places().find(({ key }) => key === this.chosen()));
  /** A new place is entered, or would have to be. */
  protected readonly isEntered = computed(
    () => !this.disabled() && (this.chosen() === other || (this.chosen() === none && this.required())),
  );
  private readonly entered = signal({ name: '', position: '', allowance: 0.002 });

  protected readonly icons = { locationOutline, mapOutline };
  readonly fields = form(this.entered, ({ name, position, allowance }) => {
    validate(name, ({ value }) => unless(value().trim(), 'Please enter location name'));
    validate(position, ({ value }) => unless(typedPosition(value()), 'Please enter latitude/longitude'));
    validate(allowance, ({ value }) => unless(value(), 'Please enter distance allowance'));
  });
  protected readonly allowances = computed(() =>
    [...new Set([...allowances, this.entered().allowance])]
      .filter(Boolean)
      .map((data) => ({ name: String(data), data })),
  );

  /** One that was registered from here; the server may not list it yet. */
  private readonly added = signal<GroupPlace | undefined>(undefined);
  /** The group's own place can be chosen also where the server no longer lists it. */
  private readonly places = computed(() => {
    const places = [...this.information.places()];
    for (const own of [this.added(), this.own()]) {
      if (own && !places.some(({ key }) => key === own.key)) places.unshift(own);
    }
    return places;
  });
  protected readonly choices = computed((): Choice<number>[] => [
    ...(this.own() ? [] : [{ name: '-', data: none }]),
    ...this.places().map(({ key, name }) => ({ name, data: key })),
    // A group without a place can get its first one also where the tenant has registered none.
    ...(!this.own() || this.information.places().length > 0 ? [{ name: 'Other', data: other }] : []),
  ]);

  constructor() {
    inject(Events).on('mapdragloc', (position) => position && this.fields.position().value.set(position));
    void this.information.getLocationList();
  }

  ngOnInit() {
    this.fields.allowance().value.set(this.reference().n8);
    if (!this.place() && !this.disabled()) void this.locate();
  }

  /** Whether the place can be saved; what a new one lacks shows under its fields. */
  check(): boolean {
    if (!this.isEntered()) return true;
    this.fields().markAsTouched();
    return this.fields().valid();
  }

  /** The chosen place, unless the group has it already. A new one is registered first, and is from then on chosen like any other. */
  readonly settle = async (): Promise<GroupPlace | 'kept' | undefined> => {
    if (!this.isEntered())
      return this.chosen() === this.ownKey() && !this.isTaken() ? 'kept' : (this.place() ?? nowhere);
    const position = typedPosition(this.entered().position)?.join() ?? '';
    const place = await this.information.register({ ...this.entered(), position });
    this.added.set(place);
    if (place) this.chosen.set(place.key);
    return place;
  };

  protected async locNameChange(chosen: number) {
    this.chosen.set(chosen);
    const allowance = this.place()?.allowance;
    if (chosen === other) await this.locate();
    else if (allowance) this.fields.allowance().value.set(allowance);
  }

  protected gomap() {
    const [lat, lng] = typedPosition(this.entered().position) ?? [0, 0];
    return this.navigation.push('ShowmapPage', { data: { lat, lng }, page: 'change-group-name' });
  }

  protected goCurrentLocation() {
    this.browser.open(`${platformName === 'android' ? 'geo://' : this.mapSearch}?q=${this.place()?.position}`);
  }

  /** Proposes where the phone is, unless the user has given a position while it was looked for. */
  private async locate() {
    const { value } = this.fields.position();
    const before = value();
    const fix = await this.position.find().catch((failure) => log.info('No position for the group', failure));
    if (fix && value() === before) value.set(positionText(fix));
  }
}
