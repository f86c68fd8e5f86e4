import { inject, Service } from '@angular/core';
import { cameraOutline } from 'ionicons/icons';
import { StagedFiles } from '@/platform/files/staged-files';
import { Camera } from '@/platform/media/camera';
import { inFront, Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { StoredFiles } from '@/providers/storage/stored-files';
import { texts } from '@/providers/texts/language';
import type { ChatChannel } from '@/records/chat/chat';
import { Channel } from '@/pages/chat/conversation/state/channel';
import { GroupOperations } from '@/pages/chat/shared/group-operations';

/** Leads from a conversation to the screens that manage it. */
@Service({ autoProvided: false })
export class GroupActions {
  private readonly camera = inject(Camera);
  private readonly channel = inject(Channel);
  private readonly files = inject(StoredFiles);
  private readonly groups = inject(GroupOperations);
  private readonly isInFront = inFront();
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly staged = inject(StagedFiles);

  private readonly textData = texts({ take: ['Take Picture', 'ဓာတ်ပုံရိုက်ရန်'], cancel: ['Cancel', 'ပယ်ဖျက်ရန်'] });

  /** Starts a group with the other person, or adds members to this one. */
  async createGroup(): Promise<void> {
    const isHere = this.navigation.asker();
    const data = await this.channel.complete();
    const group = this.channel.isGroup() ? 'old' : 'new';
    if (data && isHere()) await this.navigation.push('SelectParticipantPage', { data, group });
  }

  /** Shows the group's menu, and does what is chosen there. */
  async presentPopover(event: Event): Promise<void> {
    const isHere = this.navigation.asker();
    const data = await this.channel.complete();
    if (!data || !isHere()) return;
    const { channelkey } = data;
    const { isAdmin, isInstructor, isClass } = this.channel;
    const entries = {
      0: () => this.changeGroupName(data),
      1: () =>
        this.navigation.push('CreateSchedulePage', { channelkey, isAdmin: isAdmin(), isInstructor: isInstructor() }),
      2: () => this.createGroup(),
      3: () => this.navigation.push('ViewGroupPage', { data }),
      5: () => this.goUserTrack(data),
      6: () => this.navigation.push('ChatGroupTrackingReportListPage', { data, gpsys: channelkey }),
      7: () => this.navigation.push('ChatAddmemberQrPage', { data }),
    };
    const key = await this.navigation.menu('PopoverForGroupPage', event, { showTrack: isClass() });
    if (key !== undefined) await entries[key]();
  }

  /** The group's information opens also when its place can't be read. */
  private async changeGroupName(data: ChatChannel): Promise<void> {
    const isHere = this.navigation.asker();
    const paramobj = await this.overlays.during(this.groups.reference(data, 441));
    const isInstructor = this.channel.isInstructor();
    if (isHere()) await this.navigation.push('ChangeGroupNamePage', { data, paramobj, isInstructor });
  }

  /** The attendance of others begins with a photo of them. */
  private async goUserTrack(data: ChatChannel): Promise<void> {
    const { take, cancel } = this.textData();
    const isWanted = await this.overlays.choose([{ text: take, icon: cameraOutline, value: true }], cancel);
    const taken = isWanted && (await this.camera.takePhoto({ edit: true }));
    if (!taken) return;
    const photo = this.files.named(taken);
    try {
      await this.staged.save(photo);
    } catch {
      return this.overlays.toast('Moving file Failed');
    }
    if (this.isInFront()) await this.navigation.push('UserAttendancePage', { img: `zelkPhotos/${photo.name}`, data });
  }
}
