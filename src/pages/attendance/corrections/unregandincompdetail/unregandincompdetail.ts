import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { form, FormField, validate } from '@angular/forms/signals';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { search } from 'ionicons/icons';
import { ChoiceList } from '@/components/forms/choice-list';
import { DateField } from '@/components/forms/date-field';
import { ErrorLine } from '@/components/forms/error-line';
import { TextBox } from '@/components/forms/text-box';
import { RequestForm, type RequestScreen } from '@/components/requests/request-form';
import { correctionKind, noToken, pickers, typeChoices } from '@/pages/attendance/corrections/correction-kind';
import { registeredPlaces } from '@/pages/attendance/registered-places';
import { limit } from '@/providers/forms/limit';
import { Proposal } from '@/providers/forms/proposal';
import { formMode, isLocked } from '@/providers/requests/form-mode';
import { appliedDay } from '@/providers/requests/request-kind';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { formDay } from '@/providers/texts/time-texts';
import {
  type AttApproval,
  checkinoutdate,
  correctableRecord,
  type CorrectableRecord,
  correctionTypes,
  savedDays,
} from '@/records/requests/correction';
import { isDecided, requestStatus, statusCode } from '@/records/requests/request';

const noRecord = correctableRecord({});

/** One request to correct the attendance: a new one, an own one to change, one to send back, or one to look at. */
@Component({
  selector: 'page-unregandincompdetail',
  providers: [Proposal],
  imports: [ChoiceList, DateField, ErrorLine, FormField, IonButton, IonIcon, IonInput, RequestForm, TextBox],
  templateUrl: './unregandincompdetail.html',
  styles: 'ion-button { margin: 0 }',
})
export class UnregandincompdetailPage implements RequestScreen<AttApproval> {
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly now = inject(Proposal).now;
  private readonly user = inject(Session).user()!;

  /** The request; none for a new one. */
  readonly data = input<AttApproval>();
  /** The type that the form begins with. */
  readonly type = input<number>(correctionTypes.incomplete);
  readonly listedType = this.type;

  readonly kind = correctionKind;
  readonly mode = computed(() => formMode(correctionKind, this.data(), this.user, false));

  protected readonly searchIcon = search;
  protected readonly types = typeChoices;
  protected readonly formDay = formDay;

  private readonly status = computed(() => requestStatus(this.data()?.status ?? 0));
  protected readonly isDecided = computed(() => isDecided(this.status()));
  /** True when record and place cannot be chosen. */
  protected readonly isFixed = computed(() => isLocked(this.mode()) && this.status() !== 'completed');
  protected readonly appliedDate = computed(() => appliedDay(this.data()?.appliedDate, this.now()));

  /** The record that the request is about; none until one is picked. */
  private readonly picked = linkedSignal<CorrectableRecord | undefined>(this.data);
  protected readonly record = computed(() => this.picked() ?? noRecord);
  protected readonly checkDay = computed(() => checkinoutdate(this.record()));
  readonly employee = computed(() => {
    const record = this.picked();
    return record && { empid: record.empID, empName: record.empName };
  });

  private readonly values = linkedSignal(() => valuesOf(this.type(), this.data()));
  // Without a record nothing else is found fault with: the user is told to pick one.
  readonly fields = form(this.values, (request) => {
    validate(request.reason, ({ value }) =>
      this.picked() && !value().trim() ? { kind: 'blank', message: 'Please enter reason.' } : undefined,
    );
    validate(request.locatoinSK, () =>
      this.picked() && this.isUnregistered() && !this.place()
        ? { kind: 'missing', message: 'Please select location' }
        : undefined,
    );
    limit(request.reason, 500);
    limit(request.remark, 500);
  });
  protected readonly isUnregistered = computed(() => this.values().type === correctionTypes.unregistered);

  protected readonly places = registeredPlaces(() => this.data()?.empSyskey ?? this.user.empSK);
  /** The first place stands until another is chosen. */
  protected readonly place = computed(() => this.values().locatoinSK || (this.places.rows().at(0)?.syskey ?? 0));
  readonly isLoading = this.places.isLoading;

  protected async getRequestList() {
    const found = await this.navigation.ask(pickers[this.values().type]);
    if (!found) return;
    this.picked.set({ ...this.record(), ...found });
    this.fields().reset();
    this.fields().markAsDirty();
  }

  protected ontypeChange(type: number) {
    // Its own type brings a stored request back: nobody could pick that record again.
    const stored = type === this.type() ? this.data() : undefined;
    this.picked.set(stored);
    this.fields().reset(valuesOf(type, stored));
  }

  async filledIn(): Promise<object | undefined> {
    const entered = await this.addedToDecision();
    const { empName, empSyskey, timeIn, timeOut, inoutType, inoutSyskey } = this.record();
    const { incompleteBatchNo = '', effectiveDate = '' } = this.record();
    const { syskey = 0, refNo = '' } = this.data() ?? {};
    return (
      entered && {
        ...entered,
        syskey,
        refNo,
        appliedDate: this.appliedDate(),
        status: statusCode('submitted'),
        ...noToken,
        empID: this.user.userId,
        userid: this.user.userId,
        username: empName,
        empName,
        empSyskey,
        timeIn,
        timeOut,
        inoutType,
        incompleteBatchNo,
        effectiveDate,
        ...savedDays(this.record()),
        inoutSyskey: this.isUnregistered() ? inoutSyskey : 0,
      }
    );
  }

  /** What the user has entered, which also goes with a request that is sent back; nothing without a record. */
  async addedToDecision(): Promise<object | undefined> {
    if (this.picked()) return { ...this.values(), locatoinSK: this.place() };
    await this.overlays.toast('Please click search button to get data', 2000);
    return undefined;
  }
}

/** What the form starts with for a type: the stored request, or an empty one. */
function valuesOf(type: number, { locatoinSK = 0, reason = '', remark = '' }: Partial<AttApproval> = {}) {
  return { type, locatoinSK, reason, remark };
}
