import { Component, computed, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { LoadMore } from '@/components/lists/load-more';
import { PersonRow } from '@/components/people/person-row';
import type { TeamMode } from '@/pages/team/team-mode';
import { Global } from '@/providers/global';
import { growingList } from '@/providers/lists/growing-list';
import { inFront, Navigation } from '@/providers/screens/navigation';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { type ChatChannel, type ChatMember, memberPhoto } from '@/records/chat/chat';
import { number } from '@/records/reader';

/** The other members of one of the user's chat groups. */
@Component({
  selector: 'page-coordination-memnbers',
  imports: [BusySpinner, IonContent, IonItem, IonList, LoadMore, PersonRow, TitleBar],
  template: `
    <app-title-bar [text]="data().t2 + ' Members'" />
    <ion-content>
      <app-busy-spinner [busy]="isAsking()" />
      @if (members().length > 0) {
        <ion-list [attr.tabindex]="mayView ? null : 0">
          @for (member of drawn.rows(); track $index) {
            <ion-item
              [button]="mayView"
              [detail]="mayView"
              (click)="onchatUserProfile(member)"
              (contextmenu)="$event.preventDefault(); onchatUserProfile(member)"
            >
              <app-person-row [name]="member.t2" [lines]="[member.t1]" [photo]="member.t18" />
            </ion-item>
          }
        </ion-list>
        <app-load-more [pages]="drawn" />
      }
    </ion-content>
  `,
})
export class CoordinationMemnbersPage {
  private readonly global = inject(Global);
  private readonly isInFront = inFront();
  private readonly navigation = inject(Navigation);
  private readonly server = inject(TenantServer);
  private readonly user = inject(Session).user();

  readonly data = input.required<ChatChannel>();
  /** What the team screen hands on to a member's details. */
  readonly locatinTypeSK = input(0);
  readonly directRO = input(true);
  readonly dotdata = input(false);
  readonly team = input<TeamMode>();

  protected readonly mayView = this.global.coordinationViewers.some(
    (name) => name.trim() && this.user?.userName.includes(name),
  );
  protected readonly isAsking = signal(false);
  protected readonly members = computed(() => {
    const leftOut = [this.user?.t1, this.global.demoAccount.id].filter(Boolean);
    return (this.data().person ?? [])
      .filter(({ t1 }) => !leftOut.includes(t1))
      .map((member) => ({ ...member, t18: memberPhoto(member) }));
  });
  protected readonly drawn = growingList(this.members);

  /** A group knows its members by their chat keys only. */
  protected async onchatUserProfile({ syskey }: ChatMember): Promise<void> {
    if (!this.mayView || this.isAsking()) return;
    const empSK = await this.server.inquire(
      'serviceReg/getEmpSK',
      { syskey },
      {
        reply: number,
        isDone: (key) => key > 0,
        refusal: "Can't find user!",
        callSite: 78,
        busy: this.isAsking,
      },
    );
    if (!empSK || !this.isInFront()) return;
    await this.navigation.push('MyteaminfoPage', {
      empSK,
      locatinTypeSK: this.locatinTypeSK(),
      directRO: this.directRO(),
      size: 600,
      dotdata: this.dotdata(),
      team: this.team(),
    });
  }
}
