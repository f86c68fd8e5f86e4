import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { swapHorizontal } from 'ionicons/icons';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { LoadMore } from '@/components/lists/load-more';
import { NoData } from '@/components/lists/no-data';
import { SearchField } from '@/components/lists/search-field';
import { matches } from '@/pages/chat/shared/contact-source';
import { Events } from '@/providers/events';
import { growingList } from '@/providers/lists/growing-list';
import { closer } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { texts } from '@/providers/texts/language';
import { type ChatChannel, isAdminOf } from '@/records/chat/chat';
import { MemberRow } from '@/pages/chat/groups/member-row';
import { GroupOperations } from '@/pages/chat/shared/group-operations';

/** The admin of a group hands the role to another member. No control leads here at present. */
@Component({
  selector: 'page-transfer-group-admin',
  templateUrl: './transfer-group-admin.html',
  imports: [
    BusySpinner,
    IonButton,
    IonContent,
    IonIcon,
    IonItem,
    IonRadio,
    IonRadioGroup,
    LoadMore,
    MemberRow,
    NoData,
    SearchField,
    TitleBar,
  ],
})
export class TransferGroupAdminPage {
  readonly close = closer();
  private readonly events = inject(Events);
  private readonly groups = inject(GroupOperations);
  private readonly overlays = inject(Overlays);

  readonly data = input.required<ChatChannel>();

  protected readonly swapHorizontal = swapHorizontal;
  protected readonly textData = texts({ title: ['Transfer Admin', 'Admin လွှဲခြင်း'] });
  protected readonly members = computed(() => {
    const { person = [] } = this.data();
    return person.filter(({ syskey }) => !isAdminOf(this.data(), syskey));
  });
  protected readonly hasMember = computed(() => (this.data().person ?? []).length > 1);
  protected readonly shown = linkedSignal(() => this.members());
  protected readonly drawn = growingList(this.shown, { question: this.shown });
  /** The chat key of the chosen member. */
  protected readonly toKey = signal(0);
  protected readonly isLoading = signal(false);

  /** Each search narrows down what the one before has left. */
  protected search(text: string) {
    this.shown.update((members) => members.filter((member) => matches(member, text)));
  }

  protected async goTransfer() {
    const admin = this.toKey();
    if (!admin) return this.overlays.toast('Please choose member to transfer admin role!', 5000);
    if (this.isLoading()) return;
    this.isLoading.set(true);
    if (await this.groups.transferAdmin(this.data(), admin)) {
      this.events.publish('transferSyskey', admin, this.data().channelkey);
      await this.close();
    }
    this.isLoading.set(false);
  }
}
