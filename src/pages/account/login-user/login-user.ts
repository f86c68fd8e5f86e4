import { Component, inject, signal, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { ellipsisVertical, idCard, refresh } from 'ionicons/icons';
import { DeleteOption } from '@/components/lists/delete-option';
import { ListStatus } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { Refresher } from '@/components/lists/refresher';
import { TitleBar } from '@/components/frame/title-bar';
import { SearchField } from '@/components/lists/search-field';
import { onReopening } from '@/providers/screens/reopening';
import { texts } from '@/providers/texts/language';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { type Page, PagedList } from '@/providers/lists/paged-list';
import type { CallSite } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { type LoginUserEntry, loginUserEntry } from '@/records/account/account';
import { serviceReply } from '@/records/account/session';
import { list, number, record } from '@/records/reader';

const pageSize = 10;

const loginUserList = record({ dataList: list(loginUserEntry), m_totalCount: number });

/** The administrator's list of who is signed in on which device. */
@Component({
  selector: 'page-login-user',
  templateUrl: './login-user.html',
  imports: [
    DeleteOption,
    IonContent,
    IonIcon,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    IonList,
    ListStatus,
    LoadMore,
    Refresher,
    SearchField,
    TitleBar,
  ],
})
export class LoginUserPage {
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);

  protected readonly textData = texts({ title: ['Login User', 'Login စာရင်း'] });
  protected readonly icons = { idCard, more: ellipsisVertical, refresh };
  private readonly field = viewChild.required(SearchField);
  /** The text that the list was searched for; empty for the plain list. */
  private searched = '';
  protected readonly totalcount = signal(0);
  protected readonly list = new PagedList((page, callSite) => this.readPage(page, callSite), {
    key: 'syskey',
    callSite: () => (this.searched ? 173 : 171),
  });

  constructor() {
    onReopening(this.list.catchUp);
    void this.list.restart('');
  }

  protected async search(typed: string) {
    const text = typed.trim();
    if (!text) return this.overlays.toast('Please fill search data!');
    this.searched = text;
    await this.list.restart(text);
  }

  /** A search ends when its text is taken away. */
  protected async endSearch() {
    if (this.searched) await this.refresh();
  }

  protected async changeID(data: LoginUserEntry, row: IonItemSliding) {
    await row.close();
    await this.navigation.push('ChangeDeviceidPage', { data });
  }

  protected async resetIncome(user: LoginUserEntry, row: IonItemSliding) {
    await row.close();
    if (!(await this.isMeant('Reset this one?', user))) return;
    const reply = await this.server.read(
      'serviceLogin/updatelogoutStatusByAdmin',
      { syskey: user.syskey },
      { reply: serviceReply, changes: true, callSite: 174 },
    );
    if (reply?.state) await this.afterChange(reply.msgDesc);
    else if (reply) await this.overlays.alert({ title: 'Something Wrong!' }, ['OK']);
  }

  protected async deleteIncome(user: LoginUserEntry, row: IonItemSliding) {
    await row.close();
    if (!(await this.isMeant('Delete this one?', user))) return;
    const asking = { reply: serviceReply, callSite: 172, refusal: 'Delete fail!' };
    const isDeleted = await this.server.perform('serviceLogin/deletePhone', { syskey: user.syskey }, asking);
    if (isDeleted) await this.afterChange('Deleted Successfully!');
    // It may be gone already: an answer can be lost.
    else await this.list.reload();
  }

  private isMeant(title: string, { t2, t3, t4 }: LoginUserEntry): Promise<boolean | undefined> {
    const message = [`${t2} ~ ${t3}`, t4].filter(Boolean).join(', ');
    return this.overlays.confirm(title, message);
  }

  private async afterChange(message: string) {
    if (message) await this.overlays.toast(message);
    await this.refresh();
  }

  protected readonly refresh = () => {
    this.field().clear();
    this.searched = '';
    return this.list.restart('');
  };

  private async readPage(page: number, callSite?: CallSite): Promise<Page<LoginUserEntry> | undefined> {
    const searchVal = this.searched;
    const reply = await this.server.readRows(
      'serviceLogin/LoginUserList1',
      { pager: { start: String(page * pageSize), size: pageSize }, ...(searchVal && { searchVal }) },
      { reply: loginUserList, callSite },
    );
    if (!reply || searchVal !== this.searched) return undefined;
    this.totalcount.set(reply.m_totalCount);
    return { rows: reply.dataList, more: reply.dataList.length > 0 };
  }
}
