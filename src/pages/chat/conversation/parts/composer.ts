import {
  afterNextRender,
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  type ElementRef,
  inject,
  Injector,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import {
  add,
  cameraOutline,
  documentOutline,
  happyOutline,
  imagesOutline,
  locationOutline,
  send,
} from 'ionicons/icons';
import { MsgautosizeDirective } from '@/components/forms/auto-height';
import { EmojiPickerComponent } from '@/components/forms/emoji-picker';
import { LoadingBar } from '@/components/frame/loading-bar';
import { AppLife } from '@/platform/app-life';
import { inFront } from '@/providers/screens/navigation';
import { Language, texts } from '@/providers/texts/language';
import { Attachments } from '@/pages/chat/conversation/actions/attachments';
import { ClassCheckIn } from '@/pages/chat/conversation/actions/class-check-in';
import { type MessageAction, MessageActions } from '@/pages/chat/conversation/actions/message-actions';
import { Channel } from '@/pages/chat/conversation/state/channel';
import { Conversation } from '@/pages/chat/conversation/state/conversation';
import { Sender } from '@/pages/chat/conversation/state/sender';
import { Spoken } from '@/providers/texts/spoken';

/** The foot of a conversation: the message box with what can be attached, or the actions on a pressed message. */
@Component({
  selector: 'app-composer',
  imports: [
    EmojiPickerComponent,
    IonButton,
    IonFooter,
    IonIcon,
    IonSpinner,
    IonTextarea,
    IonToolbar,
    LoadingBar,
    MsgautosizeDirective,
    Spoken,
  ],
  templateUrl: './composer.html',
  styleUrl: './composer.css',
  host: { '(keydown.escape)': 'onDisappear()' },
})
export class Composer {
  private readonly attachments = inject(Attachments);
  private readonly channel = inject(Channel);
  private readonly conversation = inject(Conversation);
  protected readonly checkIn = inject(ClassCheckIn);
  /** Who reads their messages can answer them. Where none show, the server may yet tell which conversation this is. */
  protected readonly isLoading = computed(() => {
    const isKnown = !!this.channel.key() && this.conversation.messages().length > 0;
    return (this.conversation.isLoading() && !isKnown) || this.channel.isUnclear();
  });
  protected readonly language = inject(Language);
  private readonly injector = inject(Injector);
  private readonly messageActions = inject(MessageActions);
  protected readonly offer = this.messageActions.offer;
  protected readonly sender = inject(Sender);

  private readonly box = viewChild.required(IonTextarea);
  private readonly firstAction = viewChild<ElementRef<HTMLElement>>('action');

  /** The user turns to writing: the latest message belongs in view. */
  readonly writing = output();

  /** What is open under the message box. The emoji stand under the menu. */
  protected readonly panel = signal<'menu' | 'emoji' | undefined>(undefined);
  /** The button that opened it by key or by ear: the focus goes from there to the menu, and comes back. */
  private opener?: HTMLElement;
  protected readonly icons = { add, send };
  protected readonly textData = texts(
    {
      write: ['Write message here...', 'စာရိုက်ရန်...'],
      camera: ['Camera', 'ကင်မရာ'],
      gallery: ['Gallery', 'ဓာတ်ပုံ'],
      emoji: ['Emoji', 'အီမိုဂျီ'],
      document: ['Document', 'ဖိုင်'],
      checkIn: ['Check in', 'ရောက်ရှိ'],
    },
    this.language.font,
  );

  protected readonly menu = computed(() => {
    const { camera, gallery, emoji, document, checkIn } = this.textData();
    const entries = [
      { text: camera, icon: cameraOutline, act: () => this.closeFor(this.attachments.goCamera()), isBusy: false },
      { text: gallery, icon: imagesOutline, act: () => this.closeFor(this.attachments.goGallary()), isBusy: false },
      { text: emoji, icon: happyOutline, act: () => this.goEmoji(), isBusy: false },
      { text: document, icon: documentOutline, act: () => this.closeFor(this.attachments.openFile()), isBusy: false },
    ];
    const isBusy = !!this.checkIn.step();
    const pin = { text: checkIn, icon: locationOutline, act: () => this.closeFor(this.checkIn.goTrack()), isBusy };
    return this.channel.isClass() ? [...entries, pin] : entries;
  });

  constructor() {
    afterRenderEffect(() => this.offer()?.button && this.firstAction()?.nativeElement.focus());
    const isInFront = inFront();
    inject(AppLife).offerBackButton(() => isInFront() && this.onDisappear(), inject(DestroyRef));
  }

  /** Closes all but the message box. True when there was something to close. */
  onDisappear(): boolean {
    const wasOpen = !!this.panel() || !!this.offer();
    this.closePanel();
    this.messageActions.withdraw();
    return wasOpen;
  }

  protected getMenu(press: MouseEvent) {
    this.show(this.panel() ? undefined : 'menu');
    // A finger leaves the focus where it is. Keys don't count their clicks, and Android's screen reader holds a button down.
    const isByFinger = press.detail > 0 && press.buttons === 0;
    this.opener = isByFinger ? undefined : (press.composedPath()[0] as HTMLElement);
    if (this.opener) afterNextRender(() => this.firstAction()?.nativeElement.focus(), { injector: this.injector });
  }

  protected show(panel?: 'menu' | 'emoji') {
    this.panel.set(panel);
    this.writing.emit();
  }

  protected clickMsgSettings({ act }: MessageAction) {
    this.messageActions.withdraw();
    act();
  }

  private async goEmoji() {
    if (this.panel() === 'emoji') await this.box().setFocus();
    else this.show('emoji');
  }

  /** An emoji goes to the end of the text, of which the box may show another part. */
  protected showEnd() {
    const scroll = async () => {
      const text = await this.box().getInputElement();
      text.scrollTop = text.scrollHeight;
    };
    afterNextRender(scroll, { injector: this.injector });
  }

  private closeFor(work: Promise<void>) {
    this.closePanel();
    return work;
  }

  private closePanel() {
    if (this.panel()) this.opener?.focus();
    this.panel.set(undefined);
  }
}
