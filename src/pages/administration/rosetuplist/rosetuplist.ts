import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { chevronDown, chevronUp, people } from 'ionicons/icons';
import { TitleBar } from '@/components/frame/title-bar';
import { AddButton } from '@/components/lists/add-button';
import { ListStatus } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { Refresher } from '@/components/lists/refresher';
import { SearchField } from '@/components/lists/search-field';
import { PersonRow } from '@/components/people/person-row';
import { matching } from '@/providers/lists/matching';
import { Events } from '@/providers/events';
import { growingList } from '@/providers/lists/growing-list';
import { rowsIn, serverList } from '@/providers/lists/server-list';
import { Navigation } from '@/providers/screens/navigation';
import { onReopening } from '@/providers/screens/reopening';
import { texts } from '@/providers/texts/language';
import { type ReportingOfficerEntry, reportingOfficerEntry } from '@/records/administration/administration';
import { OfficerMembers } from './officer-members';

/** The tenant's reporting officers; a row opens to those who report to its officer. */
@Component({
  selector: 'page-rosetuplist',
  templateUrl: './rosetuplist.html',
  styleUrl: './rosetuplist.css',
  imports: [
    AddButton,
    IonContent,
    IonIcon,
    ListStatus,
    LoadMore,
    OfficerMembers,
    PersonRow,
    Refresher,
    SearchField,
    TitleBar,
  ],
})
export class RosetuplistPage {
  private readonly navigation = inject(Navigation);

  protected readonly textData = texts({
    title: ['Reporting Officer', 'RO စာရင်း'],
  });
  protected readonly icons = { chevronDown, chevronUp, people };

  protected readonly list = serverList(() => ({
    operation: 'serviceShift/searchRO',
    reply: rowsIn('dataList', reportingOfficerEntry),
    callSite: 333,
    quietOffline: true,
    storeKey: 'searchRO',
  }));
  protected readonly searching = signal('');
  protected readonly officers = growingList(
    computed(() => matching(this.list.rows(), this.searching(), ({ roName, roID }) => [roName, roID])),
    { question: this.searching },
  );
  /** The entry whose row is open. */
  protected readonly open = linkedSignal<ReportingOfficerEntry[], ReportingOfficerEntry | undefined>({
    source: this.list.rows,
    computation: (officers, before) => officers.find(({ parentid }) => parentid === before?.value?.parentid),
  });

  constructor() {
    onReopening(this.list.catchUp);
    inject(Events).on('addedRO', (added) => {
      if (!added) return;
      // Who was added is to be seen, whatever was searched for.
      this.searching.set('');
      this.list.reload();
    });
  }

  protected toggleSection(officer: ReportingOfficerEntry) {
    this.open.update((open) => (open === officer ? undefined : officer));
  }

  protected gotoAddNewRO() {
    return this.navigation.push('AddNewRoPage');
  }
}
