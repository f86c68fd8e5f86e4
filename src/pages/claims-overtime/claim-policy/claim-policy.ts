import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TitleBar } from '@/components/frame/title-bar';
import { Navigation } from '@/providers/screens/navigation';
import { blankPhoto } from '@/providers/storage/stored-files';
import { Spoken } from '@/providers/texts/spoken';

/** Each rule with the pictures that show it, which are among the app's assets. */
const cards = [
  {
    img: ['p1.jpg', 'p2.jpg'],
    caption: [
      'If claim type is "Meal Weekdays OT", then start date and end date must be weekdays (not SUNDAY and not PUBLIC HOLIDAY)',
    ],
  },
  {
    img: ['p3.jpg'],
    caption: [
      'If claim type is "Meal Weekdays OT", then total OT Hour (Start Time ~ End Time) must be greater than or equal to 2 hrs (Admin define hour)',
    ],
  },
  {
    img: ['p4.jpg', 'p5.jpg'],
    caption: [
      "If claim type is 'Meal Weekdays OT' or 'Meal Holiday OT', ",
      " 1) Don't need to upload files if amount is 1,200 MMK(Admin define amount) ",
      ' 2) Need to upload files if amount is not 1,200 MMK(Admin define amount)',
    ],
  },
  {
    img: ['p6.jpg'],
    caption: [
      "If claim type is 'Meal Holiday OT', then start date and end date must be holidays (SUNDAY or PUBLIC HOLIDAY)",
    ],
  },
  {
    img: ['p7.jpg'],
    caption: [
      "If claim type is 'Meal Holiday OT', then total OT Hour (Start Time ~ End Time) must be greater than or equal to 8 hrs (Admin define hour)",
    ],
  },
  { img: ['p8.jpg'], caption: ['User can know if their claim was already paid or unpaid by status in claim list'] },
  {
    img: ['p9.jpg', 'p10.jpg'],
    caption: [
      'When viewing claim list, default start date and end date is one month ago from current date. ',
      ' User can view all their claims by choosing start date and end date.',
    ],
  },
  { img: ['p11.jpg'], caption: ['User can filter claim list by status (Submitted, Approved or Rejected)'] },
];

/** The rules of claims, in words and pictures. */
@Component({
  selector: 'page-claim-policy',
  imports: [IonContent, Spoken, TitleBar],
  template: `
    <app-title-bar text="Claim Work Flow" />
    <ion-content>
      @for (card of cards; track $index) {
        <section class="card">
          @for (image of card.img; track image) {
            <button type="button" (click)="viewImage(image)">
              <img #picture [alt]="'Example' | spoken" [src]="'assets/' + image" (error)="showBlank(picture)" />
            </button>
          }
          @for (line of card.caption; track line) {
            <p>{{ line }}</p>
          }
        </section>
      }
    </ion-content>
  `,
  styles: `
    button {
      display: block;
      width: 100%;
      margin-bottom: var(--app-space-m);
      padding: 0;
      border: 1px solid var(--app-line);
      border-radius: var(--app-radius);
      overflow: hidden;
    }

    img {
      display: block;
      width: 100%;
      min-height: var(--app-touch);
    }

    p {
      margin: var(--app-space-s) 0 0;
    }
  `,
})
export class ClaimPolicyPage {
  private readonly navigation = inject(Navigation);

  protected readonly cards = cards;

  protected viewImage(image: string) {
    return this.navigation.push('ViewPhotoMessagePage', { image, link: 'assets', fromPage: 'claimPolicy' });
  }

  protected showBlank(picture: HTMLImageElement) {
    if (!picture.src.endsWith(blankPhoto)) picture.src = blankPhoto;
  }
}
