import { Component, computed, inject, input, linkedSignal, type OnInit, signal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { type Choice, ChoiceList } from '@/components/forms/choice-list';
import { FormFooter } from '@/components/forms/form-footer';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { tryAgain, unreachable } from '@/components/lists/no-data';
import { keepWritten, Saving } from '@/providers/forms/saving';
import { closer, Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { type ChatChannel, type GroupReference, mayManage } from '@/records/chat/chat';
import { GroupQr } from '@/pages/chat/groups/group-qr';
import { followGroup } from '@/pages/chat/shared/follow-group';
import { GroupOperations } from '@/pages/chat/shared/group-operations';
import { GroupInformation, groupTypeOf, groupTypes } from './group-information';
import { PlaceFields } from './place-fields';

/** A group's name, type, place and code. */
@Component({
  selector: 'page-change-group-name',
  templateUrl: './change-group-name.html',
  imports: [BusySpinner, ChoiceList, FormFooter, GroupQr, IonButton, IonContent, IonInput, PlaceFields, TitleBar],
  providers: [Saving, GroupInformation],
  styles: `
    .unread {
      display: flex;
      align-items: center;
      justify-content: space-between;
    }

    .unread ion-button {
      flex: none;
    }

    button {
      justify-self: center;
      padding: 0;
      background: none;
    }
  `,
})
export class ChangeGroupNamePage implements OnInit {
  readonly close = closer();
  private readonly groups = inject(GroupOperations);
  private readonly information = inject(GroupInformation);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly me = inject(Session).user()!.n7;
  protected readonly saving = inject(Saving);
  private readonly placeFields = viewChild(PlaceFields);

  readonly data = input.required<ChatChannel>();
  /** The tenant server's record of the group; missing when it could not be read. */
  readonly paramobj = input<GroupReference>();
  readonly isInstructor = input(false);

  protected readonly textData = texts({
    title: ['Group Information', 'အဖွဲ့၏အချက်အလက်'],
    close: ['Close', 'ပိတ်မည်'],
    unread: unreachable,
    retry: tryAgain,
  });
  /** The group with what has been saved of it from here. */
  private readonly saved = linkedSignal(() => this.data());
  /** Without the record nothing is saved: it would become a second one. */
  protected readonly record = linkedSignal(() => this.paramobj());
  protected readonly isUnread = signal(false);
  protected readonly groupTypes = groupTypes;
  protected readonly mayEdit = computed(() => this.isInstructor() || mayManage(this.data(), this.me));
  protected readonly name = linkedSignal(() => this.data().t2);
  protected readonly type = linkedSignal(() => groupTypeOf(this.data()));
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

  constructor() {
    followGroup(
      () => this.data().channelkey,
      (changes) => this.saved.update((saved) => ({ ...saved, ...changes })),
    );
    keepWritten(() => this.name() !== this.data().t2 || this.placeFields()?.fields().dirty());
  }

  ngOnInit() {
    if (!this.paramobj()) void this.read();
  }

  protected async read(callSite?: number) {
    this.isUnread.set(false);
    this.record.set(await this.groups.reference(this.data(), callSite));
    this.isUnread.set(!this.record());
  }

  protected async goSave() {
    const placeFields = this.placeFields();
    if (!placeFields) return;
    const hasPlace = placeFields.check();
    if (!this.name()) return this.overlays.toast('Please Enter Group Name!', 2000);
    if (!hasPlace) return;
    const isSaved = await this.saving.run(() =>
      this.information.save(this.saved(), {
        name: this.name() === this.saved().t2 ? undefined : this.name(),
        type: this.type() === groupTypeOf(this.saved()) ? undefined : this.type(),
        place: placeFields.settle,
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
