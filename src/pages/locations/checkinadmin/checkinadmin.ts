import { Component, computed, inject, input, linkedSignal, type OnInit, signal } from '@angular/core';
import { form, FormField, required, validate } from '@angular/forms/signals';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { location } from 'ionicons/icons';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { ChoiceList } from '@/components/forms/choice-list';
import { ErrorLine } from '@/components/forms/error-line';
import { FormFooter } from '@/components/forms/form-footer';
import { TitleBar } from '@/components/frame/title-bar';
import { keepWritten, Saving } from '@/providers/forms/saving';
import { touchedFields } from '@/providers/forms/touched';
import { holdsPosition, positionText, typedPosition } from '@/providers/places/position-text';
import { Position } from '@/platform/position/position';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { Events } from '@/providers/events';
import { resource } from '@/providers/resource';
import { texts } from '@/providers/texts/language';
import { MapService } from '@/providers/places/map-service';
import { NewPlaces } from '@/providers/places/new-places';
import { rowsIn } from '@/providers/lists/server-list';
import { closer, inFront } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { refusable } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Spoken } from '@/providers/texts/spoken';
import { type CheckinLocation, checkinLocation, type LocationType, locationType } from '@/records/attendance/locations';
import { having, list, number, optional, reader, record, text } from '@/records/reader';

/** The place at a position, with the name of its type in `t9`. */
const placeThere = record({ ...checkinLocation.fields, t9: text });
/** Its key is 0 where there is none, whatever the server says beside it. */
const placeReply = reader(
  placeThere,
  placeThere.fits,
  having(record({ syskey: optional(number) }), ({ syskey }) => syskey !== undefined).fits,
);
const typesReply = record({ datalist: list(locationType) });

/** Stands for the type of a place of which only the name is known. */
const unlisted = -1;

/** One registered place: a new one, or one to change. */
@Component({
  selector: 'page-checkinadmin',
  templateUrl: './checkinadmin.html',
  providers: [Saving],
  imports: [
    BusySpinner,
    ChoiceList,
    ErrorLine,
    FormField,
    FormFooter,
    IonButton,
    IonContent,
    IonIcon,
    IonInput,
    Spoken,
    TitleBar,
  ],
})
export class CheckinadminPage implements OnInit {
  private readonly events = inject(Events);
  private readonly isInFront = inFront();
  private readonly locations = inject(CheckinLocations);
  private readonly maps = inject(MapService);
  protected readonly close = closer();
  private readonly overlays = inject(Overlays);
  private readonly phone = inject(Position);
  private readonly places = inject(NewPlaces);
  private readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly touched = touchedFields();

  /** The place to change; none for a new one. */
  readonly carrydata = input<CheckinLocation>();

  protected readonly textData = texts({
    title: ['Locations', 'နေရာ'],
    check: ['Check', 'စစ်မည်'],
    add: ['Add', 'ထည့်မည်'],
  });
  protected readonly pin = location;
  protected readonly isAsking = signal(false);
  protected readonly isLoading = computed(() => this.isAsking() || this.saving.isBusy());

  /** The place that the last check has found, and the position that it was asked for. */
  private readonly found = signal<{ place: CheckinLocation; at: string } | undefined>(undefined);
  private readonly entered = linkedSignal(() => valuesOf(this.carrydata()));
  protected readonly place = form(this.entered, (place) => {
    validate(place.type, () => (this.type() ? undefined : { kind: 'missing', message: 'Choose location type' }));
    required(place.t1, { message: 'Enter location name' });
    holdsPosition(place.position);
  });

  protected readonly types = resource({ loader: () => this.readTypes() });
  /** The place to change, or the one that a check has found: its type stands until another is chosen. */
  private readonly given = computed(() => this.carrydata() ?? this.found()?.place);
  protected readonly ownType = computed(() => {
    const { n1, t7 } = this.given() ?? {};
    const named = this.types.value()?.find(({ t1 }) => t1 === t7)?.syskey;
    return n1 || named || (t7 ? unlisted : 0);
  });
  /** A place keeps its own type and allowance, also where they are not among those on offer. */
  protected readonly typeChoices = computed(() => {
    const types = this.types.value()?.map(({ t1, syskey }) => ({ name: t1, data: syskey })) ?? [];
    const own = { name: this.given()?.t7 ?? '', data: this.ownType() };
    return !own.data || types.some(({ data }) => data === own.data) ? types : [...types, own];
  });
  protected readonly allowances = computed(() =>
    Array.from(new Set(['0.001', '0.002', '0.003', this.entered().n4]), (data) => ({ name: data, data })),
  );
  private readonly type = computed(() => this.entered().type || this.ownType());

  /** The place that is saved anew. One that was found elsewhere stays as it is: what is entered is then a new one. */
  protected readonly known = computed(() => {
    const found = this.found();
    const isThere = found?.at === typedPosition(this.entered().position)?.join();
    return this.carrydata() ?? (isThere ? found?.place : undefined);
  });

  constructor() {
    keepWritten(() => this.place().dirty());
  }

  async ngOnInit() {
    if (this.carrydata()) return;
    const fix = await this.phone.fix().catch(() => undefined);
    if (fix) this.entered.update((entered) => ({ ...entered, position: entered.position || positionText(fix) }));
  }

  /** Asks whether a place is registered at the position already: it is then changed in place of adding another. */
  protected async check() {
    const position = await this.position();
    if (!position) return;
    const [t1, t2] = position;
    const asked = this.entered().position;
    const found = await this.server.readOrTell(
      'serviceAttendance/readLocation',
      { t1, t2, n1: this.session.user()?.empSK },
      { reply: placeReply, callSite: 61, busy: this.isAsking },
    );
    if (!found || asked !== this.entered().position) return;
    const place = found.syskey > 0 ? { ...found, t7: found.t9 } : undefined;
    // What an earlier check has filled in goes with its place; what the user has typed for a new one stays.
    if (place || this.entered().t1 === this.found()?.place.t1) {
      this.entered.update((entered) => ({ ...entered, type: 0, t1: place?.t1 ?? '' }));
      this.place().reset();
    }
    this.found.set(place && { place, at: position.join() });
    await this.overlays.toast(place ? 'Edit Zeb' : 'Valid New Location');
  }

  protected save() {
    return this.saving.submit(this.place, async () => {
      if (!(await this.position())) return;
      const fill = (now?: CheckinLocation) => this.filledIn(now);
      const tell = () => this.events.publish('getlocationlist');
      const change = { stored: this.known(), rows: () => this.readAll(), tell };
      if (!(await this.places.save('serviceAttendance/saveLocation', fill, this.saving, change))) return;
      void this.locations.getLocationList(2).catch((failure) => this.overlays.networkFailure(failure, 64));
      await this.close();
    });
  }

  /** What is sent: what the user has changed, on a registered place as it is now. */
  private filledIn(now = this.known()) {
    const { type, t1, t6, n4, position } = this.touched(this.entered(), valuesOf, { stored: this.known(), now });
    const [n2 = '', n3 = ''] = typedPosition(position) ?? [];
    const n1 = type || now?.n1 || this.ownType();
    const { userId, userName } = this.session.user()!;
    return {
      syskey: now?.syskey ?? 0,
      t1,
      n1: n1 === unlisted ? undefined : n1,
      n2,
      n3,
      n4,
      // An address that the form was not told stays as it is: the list may leave it out, and "Check" does not fill it in.
      t6: t6 || (this.carrydata() && now?.t6 && ''),
      userid: userId,
      username: userName,
      t2: now?.n5 ?? '0',
    };
  }

  protected async showMap() {
    const position = await this.position();
    if (!position) return;
    const [lat, lng] = position;
    this.isAsking.set(true);
    const con = this.carrydata() ? 'Details' : 'Add Location';
    await this.maps.showPlace({ lat, lng, na: this.entered().t1, con }, this.isInFront);
    this.isAsking.set(false);
  }

  /** The entered latitude and longitude. Without them the user has been told what is missing. */
  private async position(): Promise<[string, string] | undefined> {
    const { position } = this.entered();
    this.place.position().markAsTouched();
    if (!position) await this.overlays.toast('Please, Fill  Latitude/Longitude');
    return typedPosition(position);
  }

  private async readAll(): Promise<CheckinLocation[]> {
    const asking = { reply: refusable(rowsIn('dataList', checkinLocation)), isLook: true };
    return (await this.server.post('serviceAdmin/getLocationDataAdmin', { searchVal: '' }, asking)).rows;
  }

  private async readTypes(): Promise<LocationType[]> {
    const reply = await this.server.read('serviceAttendance/readType1', {}, { reply: typesReply, callSite: 63 });
    if (reply?.datalist.length === 0) await this.overlays.toast('There is no data for type', 5000);
    return reply?.datalist ?? [];
  }
}

/** What the form starts with: a registered place, or a new one. */
function valuesOf(place?: CheckinLocation) {
  return {
    type: 0,
    n4: String(place?.n4 ?? 0.002),
    t1: place?.t1 ?? '',
    t6: place?.t6 ?? '',
    position: place ? `${place.n2},${place.n3}` : '',
  };
}
