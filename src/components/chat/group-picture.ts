import { Component, input } from '@angular/core';
import { StoredPhoto } from '@/components/pictures/stored-photo';

/** The photos of a group's first three members as one picture: the first at the left, the others beside it. */
@Component({
  selector: 'app-group-picture',
  imports: [StoredPhoto],
  template: `
    @for (member of members().slice(0, 3); track $index) {
      <app-stored-photo [name]="member.t18" />
    }
  `,
  styles: `
    :host {
      display: grid;
      flex: none;
      grid-auto-columns: minmax(0, 1fr);
      grid-auto-flow: column;
      grid-template-rows: repeat(2, minmax(0, 1fr));
      gap: 1px;
      width: var(--picture-size, 50px);
      height: var(--picture-size, 50px);
      overflow: hidden;
      border-radius: 50%;
    }

    :first-child,
    :nth-child(2):last-child {
      grid-row: span 2;
    }
  `,
})
export class GroupPicture {
  readonly members = input.required<readonly { t18: string }[]>();
}
