import { Component, inject, input, linkedSignal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { AutoHeightDirective } from '@/components/forms/auto-height';
import { FormFooter } from '@/components/forms/form-footer';
import { TitleBar } from '@/components/frame/title-bar';
import { StoredPhoto } from '@/components/pictures/stored-photo';
import { keepWritten, Saving } from '@/providers/forms/saving';
import { closer } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { Language, texts } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';
import type { ChatMessage } from '@/records/chat/chat';
import { MessageEdits } from '@/pages/chat/conversation/actions/message-edits';
import { editedText } from '@/pages/chat/conversation/rules/words';

/** Changes the text of one of the user's messages, and hands back the text that the server has stored. */
@Component({
  selector: 'page-edit-text',
  providers: [Saving],
  imports: [AutoHeightDirective, FormFooter, IonContent, IonTextarea, Spoken, StoredPhoto, TitleBar],
  template: `
    <app-title-bar [text]="textData().title" />
    <ion-content>
      <div class="form">
        <app-stored-photo [name]="sys().t18" />
        <ion-textarea
          autosize
          [attr.aria-label]="'Message' | spoken"
          [class]="language.font()"
          [value]="typed()"
          (ionInput)="typed.set($event.detail.value ?? '')"
        />
      </div>
    </ion-content>
    <app-form-footer [update]="true" [disabled]="saving.isBusy()" (goCancel)="close()" (btnsubmit)="update()" />
  `,
  styles: `
    .form {
      grid-template-columns: auto minmax(0, 1fr);
    }

    app-stored-photo {
      width: 45px;
      height: 45px;
      border-radius: 50%;
    }
  `,
})
export class EditTextPage {
  readonly close = closer<string>();
  private readonly edits = inject(MessageEdits);
  private readonly overlays = inject(Overlays);
  protected readonly language = inject(Language);
  protected readonly saving = inject(Saving);

  /** The message, and its text as it was typed. */
  readonly sys = input.required<ChatMessage>();
  readonly editingmsg = input.required<string>();

  protected readonly typed = linkedSignal(() => this.editingmsg());
  protected readonly textData = texts({ title: ['Edit', 'ပြင်ဆင်'] });

  constructor() {
    keepWritten(() => this.typed() !== this.editingmsg());
  }

  protected async update() {
    if (!this.typed().trim()) return this.overlays.toast('Please, enter message!', 1000);
    const t2 = editedText(this.language.changeUniText(this.language.font(), this.typed()));
    await this.saving.run(async () => (await this.edits.saveEditMsg(this.sys(), t2)) && (await this.close(t2)));
  }
}
