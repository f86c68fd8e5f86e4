import { booleanAttribute, Component, input, output } from '@angular/core';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonItem } from '@ionic/angular/ion-item';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { BackButton } from '@/components/frame/back-button';
import { ListStatus, type LoadedList } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { SearchName } from '@/components/lists/search-name';
import { PersonRow } from '@/components/people/person-row';
import type { Pages } from '@/providers/lists/growing-list';
import type { EmployeeListItem } from '@/records/account/employee';

/** A whole screen to choose one employee from: a search field in the title bar, and the people that it finds. */
@Component({
  selector: 'app-employee-picker',
  templateUrl: './employee-picker.html',
  styles: ':host { display: contents }',
  imports: [
    BackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonItem,
    IonRadio,
    IonRadioGroup,
    IonSearchbar,
    IonToolbar,
    ListStatus,
    LoadMore,
    PersonRow,
    SearchName,
  ],
})
export class EmployeePicker {
  /** What is chosen, for a screen reader. */
  readonly label = input.required<string>();
  readonly placeholder = input.required<string>();
  readonly list = input.required<LoadedList>();
  /** The rows that are drawn, and how further ones come. */
  readonly persons = input.required<readonly EmployeeListItem[]>();
  readonly pages = input.required<Pages>();
  /** What is said when nobody is found. */
  readonly none = input<string>();
  /** The key of who is chosen so far. */
  readonly chosen = input<number>();
  /** Shows each one's position and department. */
  readonly detailed = input(false, { transform: booleanAttribute });

  /** The search text, when the user pauses in typing and when they press the search key. */
  readonly typed = output<string>();
  readonly searched = output<string>();
  readonly picked = output<EmployeeListItem>();
}
