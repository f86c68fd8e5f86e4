import { Component, inject, input } from '@angular/core';
import { StoredPhoto } from '@/components/pictures/stored-photo';
import { pathText } from '@/pages/learning/path-text';
import { Navigation } from '@/providers/screens/navigation';
import { Session } from '@/providers/session/session';
import { Spoken } from '@/providers/texts/spoken';

/** The photos of a survey: a single one that opens in full, or up to five in two rows. */
@Component({
  selector: 'app-survey-photos',
  imports: [Spoken, StoredPhoto],
  template: `
    @if (photos().length === 1) {
      <button type="button" (click)="singlePhoto()">
        <app-stored-photo
          [alt]="'Photo' | spoken"
          fallback="assets/imgErr.png"
          [address]="link + pathText(photos()[0].t7)"
        />
      </button>
    } @else {
      @for (photo of photos().slice(0, most); track $index) {
        <div>
          <app-stored-photo fallback="assets/imgErr.png" [address]="link + pathText(photo.t7)" />
          @if ($last && photos().length > most) {
            <b>+{{ photos().length - most }}</b>
          }
        </div>
      }
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      justify-content: center;
      gap: var(--app-space-xs);
    }

    :host:not(:empty) {
      margin-bottom: var(--app-space-l);
    }

    button {
      width: 50%;
      padding: 0;
      background: none;
    }

    div {
      position: relative;
      flex: 1 0 25%;
    }

    div:nth-child(-n + 2) {
      flex-basis: 40%;
    }

    app-stored-photo {
      height: 104px;
      border-radius: calc(var(--app-radius) / 2);
    }

    b {
      position: absolute;
      inset: 0;
      display: grid;
      place-items: center;
      border-radius: calc(var(--app-radius) / 2);
      background: rgb(0 0 0 / 60%);
      color: #ffffff;
      font-size: 1.5rem;
    }
  `,
})
export class SurveyPhotos {
  private readonly navigation = inject(Navigation);
  /** Survey photos need neither a token nor a signature, however other files are reached. */
  protected readonly link = inject(Session).user()!.link;

  readonly photos = input.required<{ t7: string }[]>();

  protected readonly most = 5;
  protected readonly pathText = pathText;

  protected singlePhoto() {
    return this.navigation.push('ViewPhotoMessagePage', { image: pathText(this.photos()[0].t7), link: this.link });
  }
}
