import { booleanAttribute, Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { checkmarkCircle } from 'ionicons/icons';
import { StoredPhoto } from '@/components/pictures/stored-photo';
import { Spoken } from '@/providers/texts/spoken';

/** A course in a list: its picture, its name and a few lines. */
@Component({
  selector: 'app-course-card',
  imports: [IonIcon, Spoken, StoredPhoto],
  template: `
    <button type="button" class="card uni" [class.compact]="compact()" (click)="chosen.emit()">
      <app-stored-photo fallback="assets/defaultCourse.png" [address]="image()" />
      <span class="texts">
        <b>{{ name() }}</b>
        @for (line of lines(); track $index) {
          <span class="muted">{{ line }}</span>
        }
      </span>
      @if (enrolled()) {
        <ion-icon color="success" [attr.aria-label]="'Enrolled' | spoken" [icon]="tick" />
      }
    </button>
  `,
  styles: `
    :host {
      display: grid;
    }

    button {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      margin-bottom: 0;
      padding: 0;
      overflow: hidden;
      color: inherit;
      line-height: normal;
      text-align: start;
    }

    app-stored-photo {
      width: 100%;
      height: 150px;
    }

    .compact app-stored-photo {
      order: 1;
      width: 80px;
      height: 80px;
      margin: var(--app-space-m);
      border-radius: calc(var(--app-radius) / 2);
    }

    .texts {
      display: grid;
      flex: 1;
      gap: var(--app-space-xs);
      padding: var(--app-space-m) var(--app-space-l);
      font-size: 1rem;
    }

    ion-icon {
      margin-inline-end: var(--app-space-l);
      font-size: 28px;
    }
  `,
})
export class CourseCard {
  readonly name = input.required<string>();
  readonly image = input.required<string>();
  readonly lines = input.required<string[]>();
  readonly enrolled = input<boolean>();
  /** Makes the picture a thumbnail at the end of the card. */
  readonly compact = input(false, { transform: booleanAttribute });
  readonly chosen = output();

  protected readonly tick = checkmarkCircle;
}
