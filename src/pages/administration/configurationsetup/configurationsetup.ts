import { Component, inject, signal } from '@angular/core';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { NoData } from '@/components/lists/no-data';
import { AppIcon } from '@/components/menus/app-icon';
import { Queue } from '@/platform/queue';
import { OfficeQrEvents } from '@/providers/qr/office-qr-events';
import { resource } from '@/providers/resource';
import { TenantConfig } from '@/providers/servers/tenant-config';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { type Config, type ConfigSection, configValue } from '@/records/administration/config-list';
import { QrSetup } from './qr-setup';

/** The sections that offer a choice, with the icon of each option. Sections and options name their own texts. */
const choices = [
  {
    section: 'payslip',
    options: [
      ['phno', 'phone-portrait-outline'],
      ['pass', 'code-working-outline'],
      ['mail', 'mail-outline'],
    ],
  },
  {
    section: 'checkin',
    options: [
      ['global', 'globe-outline'],
      ['general', 'apps-outline'],
    ],
  },
  {
    section: 'daterange',
    options: [
      ['leave', 'calendar'],
      ['pay', 'calendar-outline'],
      ['tran', 'calendar-number-outline'],
    ],
  },
] as const;

const charts = [
  { section: 'branchChart', label: 'Leave By Branch' },
  { section: 'costCenterChart', label: 'OT By Cost Center' },
  { section: 'otDepartmentChart', label: 'OT By Department' },
  { section: 'leaveDepartmentChart', label: 'Leave By Department' },
  { section: 'crmChart', label: 'Customer/Sales/Project' },
] as const;

interface Change {
  section: ConfigSection;
  value: Config[ConfigSection];
}

/** The tenant's configuration and the settings of the office's QR code. Each control takes effect at once. */
@Component({
  selector: 'page-configurationsetup',
  templateUrl: './configurationsetup.html',
  styleUrl: './configurationsetup.css',
  imports: [
    AppIcon,
    BusySpinner,
    IonCheckbox,
    IonContent,
    IonItem,
    IonList,
    IonRadio,
    IonRadioGroup,
    IonToggle,
    NoData,
    QrSetup,
    TitleBar,
  ],
})
export class ConfigurationsetupPage {
  private readonly config = inject(TenantConfig);
  private readonly session = inject(Session);

  protected readonly textData = texts({
    title: ['Configuration', 'ဆက်တင်များ'],
    payslip: ['Payslip', 'လစာ'],
    phno: ['Phone number', 'ဖုန်းနံပါတ်'],
    pass: ['Password', 'လျှိူ့ဝှက်နံပါတ်'],
    mail: ['Email', 'အီးမေးလ်'],
    checkin: ['Check In Summary', 'ဝင်/ထွက်စာရင်း'],
    global: ['Global Policy', 'အများဆိုင်ရာမူဝါဒ'],
    general: ['General', 'အထွေထွေ'],
    daterange: ['Date Range', 'ရက်အပိုင်းအခြား'],
    leave: ['Leave Date Range', 'ခွင့်ရက်အပိုင်းအခြား'],
    pay: ['Payroll Period', 'လစာပေးရန်ကာလ'],
    tran: ['Transaction Period', 'လုပ်ငန်းကာလ'],
    breakmode: ['Break Mode', 'ရပ်နားအခြေအနေ'],
    on: ['On', 'ဖွင့်'],
    off: ['Off', 'ပိတ်'],
    qr: ['QR Configuration', 'QR ဆက်တင်'],
    dashboard: ['Dashboard', 'သရုပ်ပြဇယား'],
  });
  protected readonly choices = choices;
  protected readonly charts = charts;

  protected readonly configList = resource({
    loader: async () => (await this.config.read({ callSite: 67 })) ?? this.config.copy(),
  });
  protected readonly retry = () => this.configList.reload();

  /** What the user has set since the list was read, as far as it is saved or on its way. */
  private readonly changes = signal<Change[]>([]);
  /** The changes of one section reach the server in the order in which they were made. */
  private readonly turns: Partial<Record<ConfigSection, Queue>> = {};

  constructor() {
    inject(OfficeQrEvents).connect();
  }

  protected settingOf(section: ConfigSection): Change['value'] | undefined {
    const change = this.changes().findLast((change) => change.section === section);
    return change?.value ?? configValue(this.configList.value() ?? [], section);
  }

  protected has(section: ConfigSection): boolean {
    return this.settingOf(section) !== undefined;
  }

  /** A change that is not made puts its control back. */
  protected async updateConfigList(section: ConfigSection, value: Change['value']) {
    const change = { section, value };
    this.changes.update((changes) => [...changes, change]);
    // The list goes with its screen, which the user may have left when the change has its turn.
    const entries = this.configList.value() ?? [];
    const turns = (this.turns[section] ??= new Queue());
    const done = await turns.add(this.session.later(() => this.config.updateConfigList(entries, section, value)));
    if (!done) this.changes.update((changes) => changes.filter((other) => other !== change));
  }
}
