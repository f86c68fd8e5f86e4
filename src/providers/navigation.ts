import { inject, Service, type Type } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';
import { PopoverController } from '@ionic/angular/popover-controller';
import { screens, type ScreenName, type ScreenParams, type ScreenResult } from '@/app/screens';
import { log } from '@/providers/log';
import { lasting } from '@/providers/overlays';

/** A screen that stands over the stack, or one whose opener waits for what it hands back. */
interface OpenScreen {
  component: unknown;
  finish(result?: unknown): void;
}

/**
 * Opens screens by their names, with the inputs that they declare: on the one stack, or over it. A screen ends itself
 * with `close(this, result)`, and the result goes to whoever opened it with `ask`, `dialog`, `menu` or `modal`.
 */
@Service()
export class Navigation {
  private readonly modals = inject(ModalController);
  private readonly popovers = inject(PopoverController);

  private stack!: HTMLIonNavElement;
  private readonly waiting: (OpenScreen & { element: HTMLElement })[] = [];
  private readonly overlays: OpenScreen[] = [];
  private opening?: ScreenName;

  /** Called once by the root component, which draws the stack. */
  attach(stack: HTMLIonNavElement): void {
    this.stack = stack;
    stack.addEventListener('ionNavDidChange', () => this.answerLeftScreens());
  }

  /** Opens a screen on the stack. A second press while it opens changes nothing. */
  async push<N extends ScreenName>(name: N, params?: ScreenParams<N>): Promise<void> {
    if (this.opening === name) return;
    this.opening = name;
    try {
      await this.stack.push(await screens[name](), params);
    } finally {
      this.opening = undefined;
    }
  }

  /** Opens a screen that a server names; one that this app does not have opens nothing. */
  async pushByName(name: string, params?: object): Promise<void> {
    if (Object.hasOwn(screens, name)) await this.push(name as ScreenName, params);
    else log.info('No such screen', name);
  }

  /** A screen that is drawn as a part of another one; none when this app does not have it. */
  async component(name: string): Promise<Type<unknown> | undefined> {
    return Object.hasOwn(screens, name) ? screens[name as ScreenName]() : undefined;
  }

  /** Opens a screen on the stack and answers what it hands back; nothing when the user leaves it otherwise. */
  async ask<N extends ScreenName>(name: N, params?: ScreenParams<N>): Promise<ScreenResult<N> | undefined> {
    if (this.opening === name) return undefined;
    await this.push(name, params);
    const view = await this.stack.getActive();
    if (!view?.element) return undefined;
    const { component, element } = view;
    return new Promise((finish) => this.waiting.push({ component, element, finish: finish as OpenScreen['finish'] }));
  }

  /** Closes every open screen and begins again with this one. */
  async setRoot<N extends ScreenName>(name: N, params?: ScreenParams<N>): Promise<void> {
    this.uncover();
    await this.stack.setRoot(await screens[name](), params);
  }

  /** Closes the menu and whatever else lies over the open screen. */
  uncover(): void {
    void document.querySelector('ion-menu')?.close();
    const over = `ion-action-sheet, ion-alert:not(.${lasting}), ion-modal, ion-popover`;
    for (const overlay of document.querySelectorAll<HTMLIonModalElement>(over)) void overlay.dismiss();
  }

  /** Goes back by one screen; false at the root. */
  async pop(): Promise<boolean> {
    return (await this.stack.canGoBack()) && this.stack.pop();
  }

  /** Opens a small screen in the middle, over the open one. It closes by itself after `patience` milliseconds. */
  dialog<N extends ScreenName>(
    name: N,
    params?: ScreenParams<N>,
    patience?: number,
  ): Promise<ScreenResult<N> | undefined> {
    const create = (component: Awaited<ReturnType<(typeof screens)[N]>>) =>
      this.modals.create({ component, componentProps: params, cssClass: 'dialog' });
    return this.over(name, create, patience);
  }

  /** Opens a small screen beside the control that was pressed. */
  menu<N extends ScreenName>(name: N, event: Event, params?: ScreenParams<N>): Promise<ScreenResult<N> | undefined> {
    return this.over(name, (component) => this.popovers.create({ component, componentProps: params, event }));
  }

  /** Opens a whole screen over the open one. */
  modal<N extends ScreenName>(name: N, params?: ScreenParams<N>): Promise<ScreenResult<N> | undefined> {
    return this.over(name, (component) => this.modals.create({ component, componentProps: params }));
  }

  /**
   * Ends a screen wherever it stands; nothing happens when the user has already left it. It is known by its class: one
   * that closes after a slow answer asks first whether it is still there, since the user may have opened it again.
   */
  async close(screen: object, result?: unknown): Promise<void> {
    const component = screen.constructor;
    const over = this.overlays.findLast((overlay) => overlay.component === component);
    if (over) return over.finish(result);

    for (let index = (await this.stack.getLength()) - 1; index > 0; index--) {
      const view = await this.stack.getByIndex(index);
      if (view?.component !== component) continue;
      const asked = this.waiting.findIndex(({ element }) => element === view.element);
      if (asked >= 0) this.waiting.splice(asked, 1)[0].finish(result);
      await this.stack.removeIndex(index);
      return;
    }
  }

  private async over<N extends ScreenName>(
    name: N,
    create: (
      component: Awaited<ReturnType<(typeof screens)[N]>>,
    ) => Promise<HTMLIonModalElement | HTMLIonPopoverElement>,
    patience?: number,
  ): Promise<ScreenResult<N> | undefined> {
    if (this.opening === name) return undefined;
    this.opening = name;
    const component = (await screens[name]()) as Awaited<ReturnType<(typeof screens)[N]>>;
    const element = await create(component);
    const overlay: OpenScreen = { component, finish: (result) => void element.dismiss(result) };
    this.overlays.push(overlay);
    await element.present();
    this.opening = undefined;
    const timer = patience && setTimeout(() => overlay.finish(), patience);
    const { data } = await element.onDidDismiss<ScreenResult<N>>();
    clearTimeout(timer);
    this.overlays.splice(this.overlays.indexOf(overlay), 1);
    return data;
  }

  private answerLeftScreens(): void {
    for (const asked of this.waiting.filter(({ element }) => !element.isConnected)) {
      this.waiting.splice(this.waiting.indexOf(asked), 1);
      asked.finish();
    }
  }
}
