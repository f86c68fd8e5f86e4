import { computed, inject, linkedSignal, Service, signal, type Signal, type WritableSignal } from '@angular/core';
import { roundedTime } from '@/providers/requests/span';
import { formNow, type Moment } from '@/providers/texts/time-texts';
import { Today } from '@/providers/today';

/**
 * The day and the time that a form proposes. Where it is left open they are the new day's, until its user has chosen others,
 * be they the same ones, or saves it. The screen of a form provides it: date fields and `Saving` tell it what its user does.
 */
@Service({ autoProvided: false })
export class Proposal {
  private readonly today = inject(Today).day;
  private readonly isDayChosen = signal(false);
  private readonly isTimeChosen = signal(false);
  /** True once the user saves what the form holds: it may arrive, or be looked for, on another day. */
  readonly isTaken = signal(false);
  /** True where nobody can choose the day: what could not be saved is for the next one then. */
  readonly isDayFixed = signal(false);
  /** The minutes from one time that can be chosen to the next. */
  readonly step = signal(1);

  /** When the form is filled in, whatever its user has chosen. */
  readonly now = this.followed();
  private readonly proposedDay = this.followed(this.isDayChosen);
  private readonly proposedTime = this.followed(this.isTimeChosen);
  readonly day = computed(() => this.proposedDay()[0]);
  readonly moment = computed((): Moment => [this.day(), roundedTime(this.proposedTime()[1], this.step())]);

  /** Who chooses a `time` that has passed tells of this day. */
  choose(part: 'day' | 'time', time?: string): void {
    const isOfToday = !!time && time <= formNow()[1] && !this.isDayFixed();
    if (part === 'time') this.isTimeChosen.set(true);
    if (part === 'day' || isOfToday) this.isDayChosen.set(true);
  }

  /**
   * What a form holds: a stored record or, for a new one, what `valuesOf` proposes. What a new day makes of that takes the
   * place of the former proposal, and all else stays.
   */
  values<R, V extends object>(
    stored: () => R | undefined,
    valuesOf: (stored: R | undefined, moment: Moment, now: Moment) => V,
  ): WritableSignal<V> {
    const proposed = computed(() => {
      const record = stored();
      return {
        record,
        values: record ? valuesOf(record, formNow(), formNow()) : valuesOf(record, this.moment(), this.now()),
      };
    });
    return linkedSignal<ReturnType<typeof proposed>, V>({
      source: proposed,
      computation: ({ record, values }, before) =>
        before && before.source.record === record ? renewed(before.value, before.source.values, values) : values,
    });
  }

  /** The moment at which its day began for the form. */
  private followed(isChosen?: Signal<boolean>): Signal<Moment> {
    const day = linkedSignal<{ today: string; stays: boolean }, string>({
      source: () => ({ today: this.today(), stays: this.isTaken() || !!isChosen?.() }),
      computation: ({ today, stays }, before) => (before && stays ? before.value : today),
    });
    return computed(() => {
      day();
      return formNow();
    });
  }
}

/** What a form holds, with the new proposal wherever it still has the former one. */
function renewed<T>(held: T, former: T, latest: T): T {
  if (held === former) return latest;
  if (!(former instanceof Object) || Array.isArray(former)) return held;
  const names = Object.keys(former) as (keyof T)[];
  return {
    ...held,
    ...Object.fromEntries(names.map((name) => [name, renewed(held[name], former[name], latest[name])])),
  };
}
