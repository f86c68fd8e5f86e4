import { Component, inject, input } from '@angular/core';
import { StoredPhoto } from '@/components/pictures/stored-photo';
import { ApprovalDetail } from '@/pages/approvals/deciding/approval-detail';
import { profileChange } from '@/pages/approvals/kinds/profile-change';
import { Session } from '@/providers/session/session';
import { Spoken } from '@/providers/texts/spoken';
import type { CurrentProfile, ProfileChangeRequest } from '@/records/requests/approval';

/** The request to change a profile, with a star at what would change. No screen opens it at present. */
@Component({
  selector: 'page-taskprofile',
  imports: [ApprovalDetail, Spoken, StoredPhoto],
  template: `
    <app-approval-detail #detail [kind]="kind" [data]="data()" [status]="paramstapproval()" [mayReverse]="true">
      <app-stored-photo [alt]="'Photo' | spoken" [address]="profileImg(detail.lookup.rows().at(0))" />
    </app-approval-detail>
  `,
  styles: `
    app-stored-photo {
      width: 130px;
      height: 130px;
      margin: 0 auto;
      border-radius: var(--app-radius);
    }
  `,
})
export class TaskprofilePage {
  private readonly photoOrder = inject(Session).user()!.link;
  protected readonly kind = profileChange;

  readonly data = input.required<ProfileChangeRequest>();
  readonly paramstapproval = input.required<number | string>();

  /** The photo that is asked for, else the one that the employee has. */
  protected profileImg(current?: CurrentProfile): string | undefined {
    const name = this.data().t8 || current?.t8;
    return name && this.photoOrder + encodeURIComponent(name);
  }
}
