import { Component, computed, inject, input, linkedSignal, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { type Choice, ChoiceList } from '@/components/forms/choice-list';
import { FormFooter } from '@/components/forms/form-footer';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { Saving } from '@/providers/forms/saving';
import { closer, Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import type { ChatChannel, GroupReference } from '@/records/chat/chat';
import { GroupQr } from '@/pages/chat/groups/group-qr';
import { GroupInformation, groupTypes } from './group-information';
import { PlaceFields } from './place-fields';

/** A group's name, type, place and code. */
@Component({
  selector: 'page-change-group-name',
  templateUrl: './change-group-name.html',
  imports: [BusySpinner, ChoiceList, FormFooter, GroupQr, IonContent, IonInput, PlaceFields, TitleBar],
  providers: [Saving, GroupInformation],
  styles: `
    button {
      justify-self: center;
      padding: 0;
      background: none;
    }
  `,
})
export class ChangeGroupNamePage {
  readonly close = closer();
  private readonly information = inject(GroupInformation);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly me = inject(Session).user()!.n7;
  protected readonly saving = inject(Saving);
  private readonly placeFields = viewChild.required(PlaceFields);

  readonly data = input.required<ChatChannel>();
  /** The tenant server's record of the group; missing when it could not be read. */
  readonly paramobj = input<GroupReference>();
  readonly isInstructor = input(false);

  protected readonly textData = texts({
    title: ['Group Information', 'အဖွဲ့၏အချက်အလက်'],
    close: ['Close', 'ပိတ်မည်'],
  });
  protected readonly mayEdit = computed(
    () => this.isInstructor() || ['', String(this.me)].includes(this.data().t15.trim()),
  );
  protected readonly name = linkedSignal(() => this.data().t2);
  protected readonly type = linkedSignal(() => (this.data().isClassGroup === 1 ? groupTypes.class : groupTypes.plain));
  protected readonly types = computed(() => {
    const { isClassGroup, isClassActive } = this.data();
    const types: Choice<number>[] = [
      { name: '-', data: groupTypes.plain },
      { name: 'Class', data: groupTypes.class },
    ];
    if (isClassGroup !== 1) return types;
    return [
      ...types,
      isClassActive ? { name: 'Active', data: groupTypes.active } : { name: 'Inactive', data: groupTypes.inactive },
    ];
  });

  protected async goSave() {
    const hasPlace = this.placeFields().check();
    if (!this.name()) return this.overlays.toast('Please Enter Group Name!', 2000);
    if (!hasPlace) return;
    const isSaved = await this.saving.run(() =>
      this.information.save(this.data(), {
        name: this.name(),
        type: this.type(),
        place: this.placeFields().settle,
        recordKey: this.paramobj()?.syskey,
      }),
    );
    if (!isSaved) return;
    await this.close();
    await this.overlays.toast('Saved Group Information');
  }

  protected swallow({ target }: Event) {
    (target as HTMLElement).blur();
  }

  protected qrclick() {
    return this.navigation.push('ChatAddmemberQrPage', { data: this.data() });
  }
}
