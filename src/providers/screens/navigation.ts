import { DestroyRef, ElementRef, inject, Service, signal, type Type } from '@angular/core';
import type { ScreenClass, ScreenName, ScreenParams, ScreenResult, Screens } from '@/app/screens';
import { AppLife } from '@/platform/app-life';
import { Queue } from '@/platform/queue';
import { onDemand } from '@/providers/on-demand';
import { shutCovered } from '@/providers/screens/covered';
import { leadFocus } from '@/providers/screens/focus';
import { LateTaps } from '@/providers/screens/late-taps';
import { lasting, uncovered } from '@/providers/screens/overlays';
import type { Windows } from '@/providers/screens/windows';
import { Session } from '@/providers/session/session';
import { SpokenNames } from '@/providers/texts/spoken';

export type { ScreenName, ScreenParams };

/** The way in which a screen ends itself. What it hands back goes to whoever opened it and waits for that. */
export type Close<R> = (result?: R) => Promise<void>;

/** Lets a screen end itself, from any part of it. Nothing happens once the user has left the screen. */
export function closer<R = never>(): Close<R> {
  const navigation = inject(Navigation);
  const part = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  return (result) => navigation.close(part, result);
}

/**
 * Tells a screen, or a part of it, whether it is in front. An answer that comes when it is not opens nothing any more:
 * the user has gone on.
 */
export function inFront(): () => boolean {
  const navigation = inject(Navigation);
  const part = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  return () => navigation.isInFront(part);
}

/** Whether the user may leave a screen: it can ask them first, until the screen has `gone` by itself. */
type MayLeave = (gone: AbortSignal) => boolean | Promise<boolean>;

/**
 * Has a screen asked before the user leaves it: by the title bar, the phone's button, the menu or a tapped push. It is
 * not asked when it closes itself, or when the app closes it.
 */
export function beforeLeaving(mayLeave: MayLeave): void {
  const part = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  inject(DestroyRef).onDestroy(inject(Navigation).guard(part, mayLeave));
}

/** What a small window hands back when its time is over: what is typed there by then. */
export interface Unfinished {
  unfinished: string;
}

/** Whether a small window has closed without an answer: that is no "Cancel". */
export function isUnanswered<A>(answer: A): answer is Extract<A, Unfinished | undefined> {
  return answer === undefined || (answer instanceof Object && 'unfinished' in answer);
}

/** Has a small window hand back what is typed there when its time is over. */
export function handBack(typed: () => string): void {
  const part = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  inject(DestroyRef).onDestroy(inject(Navigation).handBack(part, typed));
}

const questions = `ion-action-sheet, ion-alert:not(.${lasting})`;
/** All that can lie over the stack and closes with the screen under it. */
const covers = `${questions}, ion-modal, ion-popover`;

/** Opens screens by their names, with the inputs that they declare: on the one stack, or over it. */
@Service()
export class Navigation {
  private readonly appLife = inject(AppLife);
  private readonly lateTaps = inject(LateTaps);
  private readonly session = inject(Session);
  private readonly spoken = inject(SpokenNames);
  private readonly windows = onDemand(() => import('@/providers/screens/windows').then((m) => m.Windows));

  private screens!: Screens;
  private stack!: HTMLIonNavElement;
  /** The screens on the stack whose openers wait for what they hand back. */
  private readonly waiting: { element: HTMLElement; finish: (result?: unknown) => void }[] = [];
  private readonly guards = new Set<{ part: HTMLElement; mayLeave: MayLeave; gone: AbortController }>();
  private readonly typed = new Map<HTMLElement, () => string>();
  /** A screen may close itself just as the user leaves it: the second closing must find it gone. */
  private readonly closings = new Queue();
  private opening?: ScreenName;
  private isLeaving = false;
  /** The user's latest way out of a screen: it ends once they have gone on, or stay. */
  private departure: Promise<unknown> = Promise.resolve();
  /** How many waits the user has turned away from. */
  private turnedAway = 0;

  /** Set once the user asks for the side menu before its code has come: it tells whether they still wait for it. */
  readonly awaitsMenu = signal<(() => boolean) | undefined>(undefined);

  /** Called once by the root component, which draws the stack and knows the screens. */
  attach(stack: HTMLIonNavElement, screens: Screens): void {
    this.screens = screens;
    this.stack = stack;
    leadFocus(stack);
    stack.addEventListener('ionNavDidChange', () => this.answerLeftScreens());
    stack.addEventListener('click', (event) => this.takeBackArrow(event), { capture: true });
    const app = stack.closest('ion-app')!;
    app.addEventListener('ionLoadingWillDismiss', (event) => {
      if ((event as CustomEvent<{ role?: string }>).detail.role === uncovered) this.turnedAway++;
    });
    shutCovered(app);
    this.lateTaps.catchIn(app);
  }

  /** Whether the screen that an element is a part of is in front, with nothing open over it. */
  isInFront(part: HTMLElement): boolean {
    // A screen may be a part of another one that shows a different tab.
    if (!part.isConnected || part.closest('[hidden]')) return false;
    return !!this.front()?.contains(part);
  }

  /**
   * For a service that opens something for whatever screen is in front: the answer tells whether it still is, and the user
   * has not turned away from a wait there.
   */
  asker(): () => boolean {
    const [screen, turnedAway] = [this.front(), this.turnedAway];
    return () => screen === this.front() && turnedAway === this.turnedAway;
  }

  /** For a question that can wait: the answer tells whether the user is on the screen of the moment, or on the first one. */
  returner(): () => boolean {
    const screen = this.stack.lastElementChild;
    return () => [screen, this.stack.firstElementChild].includes(this.front());
  }

  private front(): Element | null {
    return openOverlays().at(-1) ?? this.stack.lastElementChild;
  }

  /** Opens a screen on the stack. */
  async push<N extends ScreenName>(name: N, params?: ScreenParams<N>): Promise<void> {
    await this.open(name, (component) => this.stack.push(component, params));
  }

  /** Opens a screen directly above the first one. Those that led to it have done their job, and leave the stack. */
  async pushAboveRoot<N extends ScreenName>(name: N, params?: ScreenParams<N>): Promise<void> {
    await this.open(name, async (component) => {
      const between = (await this.stack.getLength()) - 1;
      // Asked for together, so that nothing else gets on the stack in between.
      await Promise.all([this.stack.push(component, params), between > 0 && this.stack.removeIndex(1, between)]);
    });
  }

  /** A screen that is drawn as a part of another one. */
  component(name: ScreenName): Promise<Type<unknown>> {
    return this.screens[name]();
  }

  /** Opens a screen on the stack and answers what it hands back; nothing when the user leaves it otherwise. */
  async ask<N extends ScreenName>(name: N, params?: ScreenParams<N>): Promise<ScreenResult<N> | undefined> {
    const throwIfGone = this.session.watch();
    const view = await this.open(name, async (component) => {
      await this.stack.push(component, params);
      return this.stack.getActive();
    });
    const element = view?.element;
    if (!element) return undefined;
    const result = await new Promise((finish) => this.waiting.push({ element, finish }));
    throwIfGone();
    return result as ScreenResult<N> | undefined;
  }

  /** Closes every open screen and begins again with this one. */
  async setRoot<N extends ScreenName>(name: N, params?: ScreenParams<N>): Promise<void> {
    this.uncover();
    await this.stack.setRoot(await this.screens[name](), params);
  }

  /** Begins again with the home screen, as the user asks for it: an open screen may hold them. */
  goHome(): Promise<void> {
    return this.depart(async () => {
      if (await this.mayLeaveAll([document.body])) await this.setRoot('HomePage');
    });
  }

  /**
   * Brings a screen to the front. One that is open with the same inputs comes back, and what lies over it closes, unless
   * that holds the user.
   */
  show<N extends ScreenName>(
    name: N,
    params?: ScreenParams<N>,
    isSame?: (open: ScreenParams<N>) => boolean,
  ): Promise<void> {
    return this.depart(async () => {
      const place = await this.placeOf(name, isSame);
      const above = place === undefined ? [] : [...this.stack.children].slice(place + 1);
      if (!(await this.mayLeaveAll([...openOverlays(), ...above]))) return;
      this.uncover();
      if (place === undefined) await this.push(name, params);
      else if (above.length > 0) await this.stack.popTo(place);
    });
  }

  /** Opens the side menu. Right after the start, the press has its code fetched at once, and it opens as it comes. */
  async openSideMenu(): Promise<void> {
    const menu = document.querySelector('ion-menu');
    if (menu) await menu.open();
    else this.awaitsMenu.set(this.asker());
  }

  /** Closes the menu and whatever else lies over the open screen. */
  private uncover(): void {
    void document.querySelector('ion-menu')?.close();
    for (const overlay of document.querySelectorAll<HTMLIonModalElement>(covers)) void overlay.dismiss();
  }

  /**
   * Closes what lies over the open screen as the back button does. Ionic offers that button to what has opened last, also to
   * a toast, which leaves it. False when there is nothing.
   */
  closeOverlay(): boolean {
    const open = openOverlays().at(-1) as HTMLIonModalElement | undefined;
    void open?.dismiss(undefined, 'backdrop');
    return !!open;
  }

  /** Goes back by one screen as the user does, unless that screen holds them. False at the root. */
  pop(): Promise<boolean> {
    return this.leave(async () => (await this.stack.canGoBack()) && (await this.stack.getActive())?.element);
  }

  /** Closes a screen as the user does, once at a time. False when there is none. */
  private async leave(find: () => Promise<HTMLElement | false | undefined>): Promise<boolean> {
    if (this.isLeaving) return true;
    this.isLeaving = true;
    try {
      return await this.depart(async () => {
        const screen = await find();
        if (screen && (await this.mayLeave(screen))) await this.close(screen);
        return !!screen;
      });
    } finally {
      this.isLeaving = false;
    }
  }

  private depart<T>(go: () => Promise<T>): Promise<T> {
    const going = go();
    this.departure = going;
    return going;
  }

  /**
   * Waits until a user who is on the way out has gone on, or stays. The question whether to leave closes once a save has
   * its answer.
   */
  async settled(): Promise<void> {
    const { departure } = this;
    await Promise.allSettled([departure]);
    // A push may have asked anew.
    if (departure !== this.departure) await this.settled();
  }

  /** Closes all that lies above the nearest screen of that name. False when none is open: nothing closes then. */
  async backTo(name: ScreenName): Promise<boolean> {
    const place = await this.placeOf(name);
    if (place === undefined) return false;
    this.uncover();
    if (place < (await this.stack.getLength()) - 1) await this.stack.popTo(place);
    return true;
  }

  /** Asks before the user leaves the screen that an element is a part of, until the answer is called. */
  guard(part: HTMLElement, mayLeave: MayLeave): () => void {
    const guard = { part, mayLeave, gone: new AbortController() };
    this.guards.add(guard);
    return () => {
      this.guards.delete(guard);
      guard.gone.abort();
    };
  }

  /** What the small window that an element is a part of hands back when its time is over, until the answer is called. */
  handBack(part: HTMLElement, typed: () => string): () => void {
    this.typed.set(part, typed);
    return () => this.typed.delete(part);
  }

  /**
   * Opens a small screen in the middle, over the open one. It closes by itself after `patience` milliseconds in which
   * nobody has typed, and hands back what is typed there by then.
   */
  dialog<N extends ScreenName>(
    name: N,
    params?: ScreenParams<N>,
    patience?: number,
  ): Promise<ScreenResult<N> | undefined> {
    const create = ({ modals }: Windows, component: ScreenClass<N>) =>
      modals.create({ component, componentProps: params, cssClass: 'dialog' });
    return this.over(name, create, patience);
  }

  /** Opens a small screen beside the control that was pressed. */
  menu<N extends ScreenName>(name: N, event: Event, params?: ScreenParams<N>): Promise<ScreenResult<N> | undefined> {
    const htmlAttributes = { role: 'dialog', 'aria-label': this.spoken.say('Menu') };
    return this.over(name, ({ popovers }, component) =>
      popovers.create({ component, componentProps: params, event, htmlAttributes }),
    );
  }

  /** Opens a whole screen over the open one. */
  modal<N extends ScreenName>(name: N, params?: ScreenParams<N>): Promise<ScreenResult<N> | undefined> {
    return this.over(name, ({ modals }, component) => modals.create({ component, componentProps: params }));
  }

  /** Ends the screen that an element is a part of, wherever it stands. */
  async close(part: HTMLElement, result?: unknown): Promise<void> {
    const over = part.closest<HTMLIonModalElement | HTMLIonPopoverElement>('ion-modal, ion-popover');
    const screen = over ?? [...this.stack.children].slice(1).find((open) => open.contains(part));
    // The second of two taps would do once more what has just ended the screen.
    screen?.toggleAttribute('inert', true);
    if (over) await over.dismiss(result);
    else await this.closings.add(() => this.takeOffStack(part, result));
  }

  /** Where on the stack the nearest screen of that name stands. */
  private async placeOf<N extends ScreenName>(
    name: N,
    isSame: (open: ScreenParams<N>) => boolean = () => true,
  ): Promise<number | undefined> {
    const component = await this.screens[name]();
    for (let index = (await this.stack.getLength()) - 1; index >= 0; index--) {
      const view = await this.stack.getByIndex(index);
      if (view?.component === component && isSame((view.params ?? {}) as ScreenParams<N>)) return index;
    }
    return undefined;
  }

  private async takeOffStack(part: HTMLElement, result: unknown): Promise<void> {
    for (let index = (await this.stack.getLength()) - 1; index > 0; index--) {
      const view = await this.stack.getByIndex(index);
      if (!view?.element?.contains(part)) continue;
      const asked = this.waiting.findIndex(({ element }) => element === view.element);
      if (asked >= 0) this.waiting.splice(asked, 1)[0].finish(result);
      await this.stack.removeIndex(index);
      return;
    }
  }

  /** A second press while a screen opens changes nothing, and none opens for a user who has left while its code came. */
  private async open<N extends ScreenName, T>(
    name: N,
    show: (component: ScreenClass<N>) => Promise<T>,
  ): Promise<T | undefined> {
    if (this.opening === name) return undefined;
    this.opening = name;
    try {
      return await show((await this.session.stay(this.screens[name]())) as ScreenClass<N>);
    } finally {
      this.opening = undefined;
    }
  }

  private async over<N extends ScreenName>(
    name: N,
    create: (windows: Windows, component: ScreenClass<N>) => Promise<HTMLIonModalElement | HTMLIonPopoverElement>,
    patience?: number,
  ): Promise<ScreenResult<N> | undefined> {
    const throwIfGone = this.session.watch();
    const element = await this.open(name, async (component) => {
      const created = await create(await this.windows(), component);
      if ('canDismiss' in created) created.canDismiss = async (_, role) => !this.holds(created, role);
      await created.present();
      return created;
    });
    if (!element) return undefined;
    const stop = patience && this.closeAfter(patience, element);
    const { data } = await element.onDidDismiss<ScreenResult<N>>();
    if (stop) stop();
    throwIfGone();
    return data;
  }

  /** The back button and a tap beside a window close it as the user leaves a screen; all else closes it at once. */
  private holds(over: HTMLElement, role?: string): boolean {
    if (role !== 'backdrop') return false;
    void this.leave(async () => over);
    return true;
  }

  private closeAfter(patience: number, over: HTMLIonModalElement | HTMLIonPopoverElement): () => void {
    const close = () => {
      const typed = [...this.typed].find(([part]) => over.contains(part))?.[1];
      return over.dismiss(typed && ({ unfinished: typed() } satisfies Unfinished));
    };
    let stop = this.appLife.after(patience, close);
    over.addEventListener('input', () => {
      stop();
      stop = this.appLife.after(patience, close);
    });
    return () => stop();
  }

  /** Left to itself, the arrow of a title bar would close its screen unasked. */
  private takeBackArrow(event: Event): void {
    if (!(event.target as Element).closest('ion-back-button')) return;
    event.stopPropagation();
    void this.pop();
  }

  private async mayLeave(screen: Element): Promise<boolean> {
    for (const { part, mayLeave, gone } of this.guards) {
      if (screen.contains(part) && !(await mayLeave(gone.signal))) return false;
    }
    return true;
  }

  /** Asks every screen in some elements. A question that is open already would lie over theirs: it closes unanswered. */
  private async mayLeaveAll(elements: Element[]): Promise<boolean> {
    await Promise.all([...document.querySelectorAll<HTMLIonAlertElement>(questions)].map((open) => open.dismiss()));
    for (const element of elements) if (!(await this.mayLeave(element))) return false;
    return true;
  }

  private answerLeftScreens(): void {
    for (const asked of this.waiting.filter(({ element }) => !element.isConnected)) {
      this.waiting.splice(this.waiting.indexOf(asked), 1);
      asked.finish();
    }
  }
}

/** The screens and questions that lie over the stack, the topmost last. */
function openOverlays(): HTMLElement[] {
  return [...document.querySelectorAll<HTMLElement>(covers)].filter(
    ({ classList }) => !classList.contains('overlay-hidden'),
  );
}
