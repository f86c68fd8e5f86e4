import { Component, inject, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { callOutline, ellipsisVertical, personAdd } from 'ionicons/icons';
import { AddButton } from '@/components/lists/add-button';
import { ListStatus } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { Refresher } from '@/components/lists/refresher';
import { SearchField } from '@/components/lists/search-field';
import { PersonRow } from '@/components/people/person-row';
import { Events } from '@/providers/events';
import { Navigation } from '@/providers/screens/navigation';
import { onReopening } from '@/providers/screens/reopening';
import { Spoken } from '@/providers/texts/spoken';
import type { ChatContact } from '@/records/chat/chat';
import { Calls } from '@/providers/calls';
import { ContactAdding } from '@/pages/chat/shared/contact-adding';
import { Contacts } from './contacts';

/** The people that the user can write to or call. */
@Component({
  selector: 'page-contact',
  templateUrl: './contact.html',
  imports: [
    AddButton,
    IonButton,
    IonContent,
    IonIcon,
    IonItem,
    IonList,
    ListStatus,
    LoadMore,
    PersonRow,
    Refresher,
    SearchField,
    Spoken,
  ],
  providers: [Contacts],
})
export class ContactPage {
  private readonly calls = inject(Calls);
  private readonly navigation = inject(Navigation);
  protected readonly adding = inject(ContactAdding);
  protected readonly contacts = inject(Contacts);

  private readonly searchField = viewChild(SearchField);
  protected readonly icons = { callOutline, ellipsisVertical, personAdd };

  constructor() {
    const events = inject(Events);
    events.on('addedContact', this.doRefresh);
    events.on('contactlist', this.doRefresh);
    events.on('contactlist1', this.contacts.list.reload);
    onReopening(this.contacts.list.catchUp);
    void this.contacts.showAll();
  }

  protected readonly doRefresh = () => {
    this.searchField()?.clear();
    return this.contacts.showAll();
  };

  protected async offer(press: Event, data: ChatContact) {
    const choice = await this.navigation.menu('PopoverForPhoneContactPage', press, { data });
    if (choice === 'Call') await this.call(data);
    if (choice === 'Message') await this.viewChat(data);
  }

  protected viewChat({ syskey, t2, t18 }: ChatContact) {
    return this.navigation.push('ChatPage', { data: { syskey, t2, t18 } });
  }

  protected call({ t1 }: ChatContact) {
    return this.calls.call(t1, 'Call phone?', ['No', 'Yes']);
  }
}
