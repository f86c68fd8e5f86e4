import { Component, computed, inject, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { personAddOutline } from 'ionicons/icons';
import { TitleBar } from '@/components/frame/title-bar';
import { ListStatus } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { Refresher } from '@/components/lists/refresher';
import { SearchField } from '@/components/lists/search-field';
import { PersonRow } from '@/components/people/person-row';
import { Overlays } from '@/providers/screens/overlays';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Spoken } from '@/providers/texts/spoken';
import { type CompanyContact, companyContact } from '@/records/chat/chat';
import { list, number, record } from '@/records/reader';
import { ContactSource } from '@/pages/chat/shared/contact-source';
import { ContactRegistration } from './contact-registration';

const pageSize = 10;
const reply = record({ dataList: list(companyContact), totalCount: number });

/** The tenant's employees, any of whom can be registered for chat. No screen opens it at present. */
@Component({
  selector: 'page-add-group',
  templateUrl: './add-group.html',
  imports: [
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
    TitleBar,
  ],
})
export class AddGroupPage {
  private readonly overlays = inject(Overlays);
  private readonly registration = inject(ContactRegistration);
  private readonly server = inject(TenantServer);
  private readonly searchField = viewChild.required(SearchField);

  protected readonly personAddOutline = personAddOutline;
  protected readonly source = new ContactSource<CompanyContact>({
    pageSizes: [pageSize, pageSize],
    callSites: { page: 3, search: 4 },
    page: async (range, callSite) => {
      const page = await this.server.readRows('serviceLogin/getContactList1', range, { reply, callSite });
      return page && { rows: page.dataList, total: page.totalCount };
    },
    search: async (t1, _, callSite) => {
      const asking = { reply, callSite, quietOffline: true };
      return (await this.server.inquire('serviceLogin/getSearchList', { t1 }, asking))?.dataList;
    },
  });
  protected readonly list = this.source.list;
  protected readonly isAtEnd = computed(() => {
    const { rows, drawn, isLoading, failed } = this.list;
    return rows().length > pageSize && !(drawn.more() || isLoading() || failed() || this.source.isSearch());
  });

  constructor() {
    void this.source.showAll();
  }

  protected readonly doRefresh = () => {
    this.searchField().clear();
    return this.source.showAll();
  };

  protected async selectperson(contact: CompanyContact) {
    if (await this.overlays.confirm('Add person?')) await this.registration.addperson(contact);
  }
}
