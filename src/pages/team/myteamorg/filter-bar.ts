import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { search } from 'ionicons/icons';
import { ChoiceList, numbered } from '@/components/forms/choice-list';
import { SearchName } from '@/components/lists/search-name';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { resource } from '@/providers/resource';
import { Overlays } from '@/providers/screens/overlays';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Spoken } from '@/providers/texts/spoken';
import { type LocationType, locationType } from '@/records/attendance/locations';
import { list, record } from '@/records/reader';
import { TeamList } from './team-list';
import { noFilters } from '@/pages/team/team-request';

/** What narrows a team down. An administrator chooses an order where others switch between direct reports and all. */
@Component({
  selector: 'app-team-filter-bar',
  imports: [ChoiceList, IonButton, IonIcon, IonSearchbar, IonToggle, SearchName, Spoken],
  templateUrl: './filter-bar.html',
  styles: `
    .search {
      display: flex;
      align-items: center;
      gap: var(--app-space-s);
    }

    .search ion-searchbar {
      flex: 1;
      padding: 0;
    }

    ion-toggle {
      justify-self: start;
      margin-block: 0 !important;
    }

    .choices {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(6rem, 1fr));
      gap: var(--app-space-s);
    }
  `,
})
export class FilterBar {
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly store = inject(KeyValueStore);
  protected readonly team = inject(TeamList);

  readonly open = input.required<boolean>();

  protected readonly magnifier = search;
  protected readonly checkinoutList = (['All', 'On', 'Off'] as const).map((name) => ({ name, data: name }));
  protected readonly sortByList = numbered(['ID', 'Name']);
  private readonly types = resource({ loader: () => this.getlocationslist(), defaultValue: [] });
  protected readonly locationList = computed(() => [
    { name: 'All', data: noFilters.locatinTypeSK },
    ...this.types.value().map(({ syskey, t1 }) => ({ name: t1, data: syskey })),
  ]);

  /** Typing searches nothing, but an emptied field brings the whole team back. */
  protected getSearchItems(typed: string): void {
    if (typed) this.team.searchData.set(typed);
    else void this.team.refreshData();
  }

  /** The Enter key closes no keyboard: it would lie over those that are found. */
  protected searchByKey({ target }: Event): Promise<void> {
    if (this.team.searchData()) (target as HTMLElement).blur();
    return this.search();
  }

  protected search(): Promise<void> {
    return this.team.searchData() ? this.team.search() : this.overlays.toast('Please, fill  data.');
  }

  private async getlocationslist(): Promise<LocationType[]> {
    const types = record({ datalist: list(locationType) });
    const asking = { reply: types, callSite: 355, quietOffline: true };
    const reply = await this.server.read('serviceAttendance/readType1', {}, asking);
    if (reply) void this.store.set('readType', reply);
    return (reply ?? types(await this.store.get('readType'))).datalist;
  }
}
