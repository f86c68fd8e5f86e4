import { inject, Service } from '@angular/core';
import type { AlertOptions } from '@ionic/core/components';
import { AppLife } from '@/platform/app-life';
import { Queue } from '@/platform/queue';
import { onDemand } from '@/providers/on-demand';
import { Session, SessionEnded } from '@/providers/session/session';
import { Language } from '@/providers/texts/language';

/** The first part of the code in the network-failure toast, by the HTTP status of the failure. */
const failureCodes: Record<number, string> = {
  404: '001',
  500: '002',
  403: '003',
  [-1]: '004',
  0: '005',
  502: '006',
};

const done = ['Saved.', 'သိမ်းပြီးပါပြီ။'] as const;
const notDone = ['That did not work. Please try again.', 'မအောင်မြင်ပါ။ ထပ်မံကြိုးစားပါ။'] as const;

/** A cross. Taken from the icon library, it would bring the icons of all screens into the start-up code. */
const close =
  "data:image/svg+xml;utf8,<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 512 512'><path d='m289.94 256 95-95A24 24 0 0 0 351 127l-95 95-95-95a24 24 0 0 0-34 34l95 95-95 95a24 24 0 1 0 34 34l95-95 95 95a24 24 0 0 0 34-34Z'/></svg>";

/** The room between two toasts, in pixels. */
const toastGap = 8;

/** How far a toast reaches up from the end of the screen, in pixels, with the phone's own bar below it. */
const toastReach = 100;

/** How often toasts make room for the buttons that have come meanwhile, in milliseconds. */
const restackTime = 200;

/** How long a toast may take to show, in milliseconds. Behind another app it does not until the user is back. */
const patience = 2000;

/** Marks a question that stays until it is answered, whatever becomes of the screen under it. */
export const lasting = 'lasting';

/** How a wait ends that the user does not want to see to its end. */
export const uncovered = 'uncovered';

interface AlertTexts {
  /** The alert's heading. */
  title?: string;
  message?: string;
  /** Ends a question that is none any more: it closes unanswered. */
  until?: AbortSignal;
}

interface Choice<T> {
  text: string;
  value: T;
  icon?: string;
}

/** What the app says over the open screen, and the questions it asks there. */
@Service()
export class Overlays {
  // Loaded when first needed: the app starts without them.
  private readonly alerts = onDemand(() => import('@ionic/angular/alert-controller').then((m) => m.AlertController));
  private readonly loadings = onDemand(() =>
    import('@ionic/angular/loading-controller').then((m) => m.LoadingController),
  );
  private readonly sheets = onDemand(() =>
    import('@ionic/angular/action-sheet-controller').then((m) => m.ActionSheetController),
  );
  private readonly toasts = onDemand(() => import('@ionic/angular/toast-controller').then((m) => m.ToastController));

  private readonly appLife = inject(AppLife);
  private readonly language = inject(Language);
  private readonly session = inject(Session);
  private readonly toasting = new Queue();
  /** The question that is about to show. */
  private opening?: string;

  /** Says something for a while, above what is said already. What is said again replaces itself. */
  async toast(message: string, duration = 3000): Promise<void> {
    // Whoever says something waits until it shows: one that can't may hold up neither them nor the next.
    await this.toasting.add(() => {
      const isLate = new Promise<void>((resolve) => setTimeout(resolve, patience));
      return Promise.race([isLate, this.showToast(message, duration)]);
    });
  }

  private async showToast(message: string, duration: number): Promise<void> {
    const toasts = await this.toasts();
    await [...document.querySelectorAll('ion-toast')].find((shown) => shown.message === message)?.dismiss();
    const toast = await toasts.create({ message, duration, position: 'bottom', cssClass: 'uni' });
    stackToasts();
    const dismissed = toast.onDidDismiss();
    void dismissed.then(stackToasts);
    await toast.present();
    // Buttons come and go with screens, windows and tabs, with a press, and with what a server tells.
    const restacking = setInterval(stackToasts, restackTime);
    void dismissed.then(() => clearInterval(restacking));
    closeWithScreen(toast);
  }

  /** Says that a server has not done what it was asked: in its own words, where it has any. */
  refusal(words: string, duration?: number): Promise<void> {
    return this.toast(words.trim() || this.language.text(notDone), duration);
  }

  /** Says that a server has done what it was asked to save: in its own words, where it has any. */
  saved(words = ''): Promise<void> {
    return this.toast(words.trim() || this.language.text(done));
  }

  /**
   * Says that a server could not be reached, unless nobody waits for its answer any more. The code tells support which
   * request it was and how it failed.
   */
  async networkFailure(failure: unknown, callSite: number | string): Promise<void> {
    if (failure instanceof SessionEnded) return;
    const code = failureCodes[(failure as { status?: number }).status ?? NaN] ?? '000';
    await this.toast(`Can't connect right now. [${code}-${callSite}]`, 5000);
  }

  /**
   * Shows an alert with the given buttons and answers which of them was pressed; none when the back button closed it, or
   * when the screen under it went. With an `onBack` it closes by its buttons only.
   */
  async alert<B extends string>(
    { title, message, until }: AlertTexts,
    buttons: readonly B[],
    onBack?: () => void,
  ): Promise<B | undefined> {
    const { role } = await this.show({ subHeader: title, message }, buttons, { onBack, until });
    return buttons.find((button) => button === role);
  }

  /** Lets the user mark one of several texts; nothing when they cancel. */
  async select(title: string, texts: readonly string[], marked: string): Promise<string | undefined> {
    const inputs = texts.map((text) => ({
      type: 'radio' as const,
      label: text,
      value: text,
      checked: text === marked,
    }));
    const { role, data } = await this.show({ subHeader: title, inputs }, ['Cancel', 'OK']);
    return role === 'OK' ? data?.values : undefined;
  }

  /** Says something with a box to tick, and answers whether it was ticked; nothing unless the button closed it. */
  async notice({ title, message }: AlertTexts, box: string, button: string): Promise<boolean | undefined> {
    const inputs = [{ type: 'checkbox' as const, label: box, value: box }];
    const { role, data } = await this.show({ subHeader: title, message, inputs, backdropDismiss: true }, [button]);
    return role === button ? !!data?.values?.length : undefined;
  }

  /** Nothing when it closed by itself: that is no "No", and gives up nothing that the user has made. */
  async confirm(question: string, message?: string): Promise<boolean | undefined> {
    const answer = await this.alert({ title: question, message }, ['No', 'Yes']);
    return answer && answer === 'Yes';
  }

  /** Offers a few choices from the foot of the screen. */
  async choose<T>(choices: Choice<T>[], cancel: string): Promise<T | undefined> {
    const throwIfGone = this.session.watch();
    const buttons = [
      ...choices.map(({ text, icon, value }) => ({ text, icon, data: { value } })),
      { text: cancel, role: 'cancel', icon: close },
    ];
    const sheet = await this.openOnce(cancel, async () => (await this.sheets()).create({ cssClass: 'uni', buttons }));
    const answer = await sheet?.onDidDismiss<{ value: T }>();
    throwIfGone();
    return answer?.data?.value;
  }

  private async show(
    options: AlertOptions,
    buttons: readonly string[],
    { onBack, until }: { onBack?: () => void; until?: AbortSignal } = {},
  ): Promise<{ role?: string; data?: { values?: string } }> {
    const throwIfGone = this.session.watch();
    let closed: Promise<{ role?: string; data?: { values?: string } }> | undefined;
    const shown = await this.openOnce(`${options.subHeader}${options.message}`, async () => {
      const alert = await (
        await this.alerts()
      ).create({
        backdropDismiss: false,
        ...options,
        cssClass: onBack ? ['uni', lasting] : 'uni',
        buttons: buttons.map((text) => ({ text, role: text })),
      });
      // It can be closed as soon as it shows, which is a moment before it stands still.
      const close = () => void alert.dismiss();
      const forget = this.appLife.takeBackButton(onBack ?? close);
      until?.addEventListener('abort', close);
      closed = alert.onDidDismiss<{ values?: string }>().finally(() => {
        until?.removeEventListener('abort', close);
        forget();
      });
      return alert;
    });
    // It may have ended before the question showed.
    if (until?.aborted) void shown?.dismiss();
    const answer = await closed;
    // A question that lasts is about the app, whoever is signed in.
    if (!onBack) throwIfGone();
    return answer ?? {};
  }

  /** Opens what a press asks; a second press of the same button meanwhile opens nothing. */
  private async openOnce<O extends HTMLIonAlertElement | HTMLIonActionSheetElement>(
    question: string,
    create: () => Promise<O>,
  ): Promise<O | undefined> {
    if (this.opening === question) return undefined;
    this.opening = question;
    try {
      const overlay = await create();
      await overlay.present();
      return overlay;
    } finally {
      this.opening = undefined;
    }
  }

  /**
   * Covers the screen while something single is under way. The back button uncovers it: the work goes on, but whoever has
   * asked `Navigation` hears that the user has, too.
   */
  async during<T>(work: Promise<T>, message = 'Please wait...'): Promise<T> {
    // It may fail before the screen is covered.
    work.catch(() => undefined);
    const loadings = await this.loadings();
    const loading = await loadings.create({ message, cssClass: 'uni' });
    const forget = this.appLife.takeBackButton(() => void loading.dismiss(undefined, uncovered));
    void loading.onDidDismiss().then(forget);
    await loading.present();
    try {
      return await work;
    } finally {
      await loading.dismiss();
    }
  }
}

/**
 * Sets the toasts one above the other, over the buttons at the foot of the open screen, which stay in reach. While a
 * window or choices lie over the screen, their buttons count instead.
 */
function stackToasts(): void {
  const open =
    [...document.querySelectorAll(':is(ion-modal, ion-action-sheet):not(.overlay-hidden)')].at(-1) ?? document;
  const feet = 'ion-footer, ion-fab, ion-fab-list, .list-foot, .action-sheet-wrapper';
  const buttons = [...open.querySelectorAll(feet)].findLast(isAtFoot);
  const foot = buttons ? innerHeight - buttons.getBoundingClientRect().top : 0;
  let below = 0;
  for (const toast of document.querySelectorAll('ion-toast')) {
    // Ionic keeps a toast clear of the phone's own bar, which the buttons' height includes.
    toast.style.transform = `translateY(calc(min(0px, var(--ion-safe-area-bottom, 0px) - ${foot}px) - ${below}px))`;
    below += (toast.shadowRoot?.querySelector('[part~="wrapper"]')?.clientHeight ?? 0) + toastGap;
  }
}

/** Whether buttons lie at the foot of the open screen, as those of a list (`list-foot`) do while it reaches beyond them. */
function isAtFoot(buttons: Element): boolean {
  if (buttons.getClientRects().length === 0) return false;
  return !buttons.matches('.list-foot') || innerHeight - buttons.getBoundingClientRect().bottom < toastReach;
}

/** Lets a toast go when the user goes on. What a screen says as it closes itself stays to be read. */
function closeWithScreen(toast: HTMLIonToastElement): void {
  const close = () => void toast.dismiss();
  const hearing = setTimeout(() => document.addEventListener('ionNavWillChange', close, true), 1000);
  void toast.onDidDismiss().then(() => {
    clearTimeout(hearing);
    document.removeEventListener('ionNavWillChange', close, true);
  });
}
