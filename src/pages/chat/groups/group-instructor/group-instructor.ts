import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { callOutline, chatbubblesOutline, personOutline, walkOutline } from 'ionicons/icons';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { StoredPhoto } from '@/components/pictures/stored-photo';
import { Saving } from '@/providers/forms/saving';
import { Navigation } from '@/providers/screens/navigation';
import { texts } from '@/providers/texts/language';
import type { ChatMember } from '@/records/chat/chat';
import { Membership } from '@/pages/chat/groups/membership';
import { Calls } from '@/providers/calls';
import type { Group } from '@/pages/chat/shared/group-operations';

/** One instructor of a group, as its admin sees them. */
@Component({
  selector: 'page-group-instructor',
  templateUrl: './group-instructor.html',
  imports: [BusySpinner, IonButton, IonContent, IonIcon, IonItem, IonLabel, IonList, StoredPhoto, TitleBar],
  providers: [Membership, Saving],
  styles: `
    app-stored-photo {
      width: 100px;
      height: 100px;
      margin: auto;
      border-radius: 50%;
    }

    h2 {
      margin: var(--app-space-m) 0 var(--app-space-l);
      text-align: center;
    }
  `,
})
export class GroupInstructorPage {
  private readonly navigation = inject(Navigation);
  protected readonly calls = inject(Calls);
  protected readonly membership = inject(Membership);

  readonly data = input.required<ChatMember>();
  /** The group's key, its admin's chat key and the server's mark of it. */
  readonly channelkey = input.required<number>();
  readonly adminKey = input.required<string>();
  readonly isGroup = input(1);

  private readonly group = computed((): Group => ({
    channelkey: this.channelkey(),
    t15: this.adminKey(),
    isGroup: this.isGroup(),
  }));

  protected readonly icons = { callOutline, chatbubblesOutline, personOutline, walkOutline };
  protected readonly textData = texts({
    askDismiss: ['Remove as instructor?', 'Instructor အဖြစ်မှ ဖယ်ရန် သေချာပါသလား?'],
    askRemove: ['Remove from group?', 'Group မှ ထုတ်ရန် သေချာပါသလား?'],
    dismiss: ['Remove as Instructor', 'Instructor အဖြစ်မှ ဖယ်မည်'],
    remove: ['Remove from Group', 'Group မှ ထုတ်မည်'],
  });

  protected viewChat() {
    const { syskey, t2, t18 } = this.data();
    return this.navigation.push('ChatPage', { data: { syskey, t2, t18 } });
  }

  protected removeInstructor() {
    const question = this.textData().askDismiss;
    return this.membership.change((groups) => groups.setInstructor(this.group(), this.data().syskey, false), {
      question,
    });
  }

  protected removeFromGroup() {
    const question = this.textData().askRemove;
    return this.membership.change((groups) => groups.removeMember(this.group(), this.data().syskey, 123), { question });
  }
}
