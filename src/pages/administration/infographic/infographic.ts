import { Component, computed, type ElementRef, inject, input, signal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { chevronBack, chevronForward, settingsOutline } from 'ionicons/icons';
import { Chart } from '@/components/charts/chart';
import { ChoiceList } from '@/components/forms/choice-list';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { NoData } from '@/components/lists/no-data';
import { resource } from '@/providers/resource';
import { Navigation } from '@/providers/screens/navigation';
import { onReopening } from '@/providers/screens/reopening';
import { TenantConfig } from '@/providers/servers/tenant-config';
import { texts } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';
import { configValue } from '@/records/administration/config-list';
import type { UnitEntry } from '@/records/administration/dashboard';
import { ChartData } from './chart-data';
import { charts } from './charts';
import { Dashboard } from './dashboard';

const choices = (units: UnitEntry[]) => units.map(({ syskey, t2 }) => ({ name: t2, data: syskey }));

/** The tenant's management charts, one to a slide. */
@Component({
  selector: 'page-infographic',
  templateUrl: './infographic.html',
  styleUrl: './infographic.css',
  imports: [BusySpinner, Chart, ChoiceList, IonButton, IonContent, IonIcon, NoData, Spoken, TitleBar],
  providers: [ChartData, Dashboard],
})
export class InfographicPage {
  private readonly config = inject(TenantConfig);
  protected readonly dashboard = inject(Dashboard);
  private readonly data = inject(ChartData);
  private readonly navigation = inject(Navigation);

  /** The key of the menu entry whose sub-menu lists the charts. */
  readonly dashboardsyskey = input(0);

  protected readonly textData = texts({
    title: ['Dashboard', 'သရုပ်ပြဇယား'],
    settings: ['Configuration', 'ဆက်တင်များ'],
    branch: ['Branch', 'ရုံးခွဲ'],
    allBranches: ['All branches', 'ရုံးခွဲအားလုံး'],
    noCharts: ['No chart is switched on.', 'ဖွင့်ထားသော ဇယားမရှိပါ။'],
    previous: ['Previous chart', 'ယခင်ဇယား'],
    next: ['Next chart', 'နောက်ဇယား'],
  });
  protected readonly icons = { chevronBack, chevronForward, settingsOutline };

  protected readonly organisations = computed(() => choices(this.dashboard.orgList()));
  protected readonly subDivisions = computed(() => choices(this.dashboard.subDivList()));
  protected readonly branches = computed(() => [
    { name: this.textData().allBranches, data: '' },
    ...choices(this.dashboard.branches()),
  ]);

  private readonly configList = resource({
    loader: async () => (await this.config.read({ callSite: 156 })) ?? this.config.copy(),
  });

  protected readonly slides = computed(() =>
    charts
      .filter((chart) => this.dashboard.charts().includes(chart))
      .filter(({ gate }) => !gate || configValue(this.configList.value() ?? [], gate))
      .map((chart) => {
        const heading = chart.heading ?? chart.title;
        return {
          ...chart,
          heading,
          none: chart.none ?? `No Result Found for ${heading}!`,
          ...this.data.stateOf(chart),
        };
      }),
  );

  private readonly row = viewChild<ElementRef<HTMLElement>>('row');
  private readonly scrolledTo = signal(0);
  /** The place of the slide in view. */
  protected readonly index = computed(() => Math.max(Math.min(this.scrolledTo(), this.slides().length - 1), 0));
  protected readonly isLoading = computed(
    () =>
      this.dashboard.status() === 'loading' ||
      (this.slides().length === 0 && this.configList.isLoading()) ||
      !!this.slides().at(this.index())?.isLoading,
  );
  /** Without the tenant's switches nobody knows whether there are no charts. */
  protected readonly hasFailed = computed(() => this.dashboard.status() === 'failed' || !this.configList.value());
  /** A branch is picked at the places of the two charts that it narrows, which come first. */
  protected readonly takesBranch = computed(() =>
    charts.some((chart, place) => chart.byBranch && this.index() <= place && this.dashboard.charts().includes(chart)),
  );

  constructor() {
    onReopening(() => this.data.catchUp(), { asksAtEntry: () => true });
  }

  ionViewWillEnter() {
    this.readSwitches();
    void this.dashboard.open(this.dashboardsyskey());
  }

  /** Some web views forget how far a row was scrolled while another screen covers it. */
  ionViewDidEnter() {
    this.slideTo(this.index(), 'instant');
  }

  protected readonly retry = () => {
    this.readSwitches();
    return this.dashboard.retry();
  };

  private readSwitches() {
    if (!this.configList.value()) this.configList.reload();
  }

  protected getSlideIndex({ scrollLeft, clientWidth }: HTMLElement) {
    if (clientWidth > 0) this.scrolledTo.set(Math.round(scrollLeft / clientWidth));
  }

  protected slideTo(index: number, behavior?: ScrollBehavior) {
    const row = this.row()?.nativeElement;
    row?.scrollTo({ left: index * row.clientWidth, behavior });
  }

  protected gotoConfig() {
    return this.navigation.push('InfoConfigPage', { dashboardsyskey: this.dashboardsyskey() });
  }
}
