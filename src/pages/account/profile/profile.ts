import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { disabled, form, FormField } from '@angular/forms/signals';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { camera as cameraIcon, images } from 'ionicons/icons';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { DateField } from '@/components/forms/date-field';
import { ListStatus } from '@/components/lists/list-status';
import { NoData } from '@/components/lists/no-data';
import { Refresher } from '@/components/lists/refresher';
import { StoredPhoto } from '@/components/pictures/stored-photo';
import { TitleBar } from '@/components/frame/title-bar';
import { Camera, renamed } from '@/platform/media/camera';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { ChatUserRegistration } from '@/providers/chat/chat-user-registration';
import { keepWritten, Saving } from '@/providers/forms/saving';
import { touchedFields } from '@/providers/forms/touched';
import { Language, texts } from '@/providers/texts/language';
import { closer } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { type Asking, saysNothing } from '@/providers/servers/request-server';
import { Session } from '@/providers/session/session';
import { StoredFiles } from '@/providers/storage/stored-files';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Spoken } from '@/providers/texts/spoken';
import { formDay, recordDay } from '@/providers/texts/time-texts';
import { type EmployeeProfile, employeeProfile } from '@/records/account/account';
import { serviceReply, type UserData } from '@/records/account/session';
import { anything, flag, optional, record } from '@/records/reader';

const refusal = 'Update profile failed!';

/** What the user may change, as the form has it. */
type Own = Record<'empName' | 'empNrc' | 'empDOB' | 'empAddr', string>;

/** The user's own record, of which the tenant lets them change some fields and the photo. */
@Component({
  selector: 'page-profile',
  templateUrl: './profile.html',
  styleUrl: './profile.css',
  providers: [Saving],
  imports: [
    BusySpinner,
    DateField,
    FormField,
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    IonInput,
    IonTextarea,
    IonToolbar,
    ListStatus,
    NoData,
    Refresher,
    Spoken,
    StoredPhoto,
    TitleBar,
  ],
})
export class ProfilePage {
  private readonly chatUser = inject(ChatUserRegistration);
  private readonly files = inject(StoredFiles);
  private readonly language = inject(Language);
  private readonly close = closer();
  private readonly overlays = inject(Overlays);
  private readonly pictures = inject(Camera);
  private readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);
  private readonly touched = touchedFields();

  protected readonly textData = texts({
    title: ['Profile', 'ကိုယ်ရေးမှတ်တမ်း'],
    update: ['Update', 'ပြင်ဆင်မည်'],
    take: ['Take new picture', 'ဓာတ်ပုံရိုက်ရန်'],
    pick: ['Select new from gallery', 'ဓာတ်ပုံရွေးရန်'],
    cancel: ['Cancel', 'ပယ်ဖျက်ရန်'],
  });
  protected readonly inputFont = this.language.font;
  protected readonly user = this.session.user;
  protected readonly isLoading = signal(false);
  protected readonly hasFailed = signal(false);
  protected readonly camera = cameraIcon;
  protected readonly formDay = formDay;

  protected readonly profile = signal<EmployeeProfile | undefined>(undefined);
  /** What the user may change; missing until the server has said so and given the record that the changes are made to. */
  protected readonly granted = signal<{ name: boolean; birthday: boolean; address: boolean } | undefined>(undefined);

  private readonly read = computed(() => {
    const { t2, t4, t5, t6 } = this.profile() ?? employeeProfile({});
    const empName = this.language.changelanguageText(this.inputFont(), t2);
    return { empName, empNrc: t4, empDOB: formDay(t5), empAddr: t6 };
  });
  /** What the user has changed stays when the record is read again. */
  private readonly own = linkedSignal<Own, Own>({
    source: this.read,
    computation: (now, before) =>
      before ? this.touched(before.value, (read: Own) => read, { stored: before.source, now }) : now,
  });
  protected readonly fields = form(this.own, (own) => {
    disabled(own.empName, () => !this.granted()?.name);
    disabled(own.empNrc, () => !this.granted()?.name);
    disabled(own.empDOB, () => !this.granted()?.birthday);
    disabled(own.empAddr, () => !this.granted()?.address);
  });

  /** The photo just chosen, while it is on its way to the server. */
  protected readonly newPhoto = signal<string | undefined>(undefined);

  constructor() {
    keepWritten(() => this.fields().dirty());
    void this.open();
  }

  protected readonly doRefresh = async () => {
    const [flags, isRead] = await Promise.all([this.readEditFlag(), this.getProfileData()]);
    this.hasFailed.set(!flags || !isRead);
    if (!flags || !isRead) return;
    const isDemo = this.session.atDemoTenant();
    this.granted.set({ name: isDemo, birthday: flags.editdob, address: isDemo || flags.editProfile });
  };

  /** How the record that shows stands. */
  protected readonly standing = {
    rows: computed(() => [this.profile()]),
    isLoading: this.isLoading,
    failed: this.hasFailed,
    reload: this.doRefresh,
  };

  /** The Update button. */
  protected editData() {
    return this.saving.submit(this.fields, async () => {
      const profile = await this.changedProfile();
      if (!profile) return;
      const { syskey, empSK, t2, t4, t5, t6, t7, t8 } = profile;
      const fields = { syskey, empSK, empname: t2, t1: t7, t2: t6, t4, t3: t5, n1: this.user()?.personSK, n2: 1 };
      const asking = { ...this.asking(219), reply: serviceReply, refusal, tellsSaved: true };
      if (!(await this.server.perform('serviceLogin/updateProfile', fields, asking))) return;
      await this.finish({ userName: t2, ...(t8 && { t2: t8 }) });
      await this.savePhotoName(t8);
    });
  }

  /** The camera button. */
  protected async editPhotos() {
    const picture = await this.choosePicture();
    if (!picture) return;
    const photo = this.files.named(picture);
    const address = URL.createObjectURL(photo);
    this.newPhoto.set(address);
    await this.saving.run(() => this.overlays.during(this.savephoto(photo), 'Uploading...'));
    this.newPhoto.set(undefined);
    URL.revokeObjectURL(address);
  }

  private async choosePicture(): Promise<File | undefined> {
    const { take, pick, cancel } = this.textData();
    const choices = [
      { text: take, icon: cameraIcon, value: 'camera' },
      { text: pick, icon: images, value: 'gallery' },
    ];
    const source = await this.overlays.choose(choices, cancel);
    const options = { size: 300, edit: true };
    if (source === 'camera') return this.pictures.takePhoto(options);
    const [picked] = source ? await this.pictures.pickPhotos(1, options) : [];
    return picked && renamed(picked);
  }

  /** The photo goes first: its name is saved only once the photo is there. */
  private async savephoto(photo: File): Promise<void> {
    const profile = await this.changedProfile();
    if (!profile) return;
    if (!(await this.files.send('employee', photo))) return;

    const { syskey, empSK, t1, t2, t4, t5, t6, t7 } = profile;
    const t8 = photo.name;
    const fields = { syskey, empSK, t1, t2, t3: 4, t4, t5, t6, t7, t8 };
    const isSaved =
      (await this.save('serviceLogin/editprofile', fields, 218)) &&
      (await this.save('serviceLogin/saveProfilePhoto', { empid: this.user()?.userId, t8 }, 214));
    if (!isSaved) return;
    await this.overlays.saved();
    await this.finish({ t2: t8, userName: t2 });
  }

  /** Whoever has a chat account has their photo's name written anew with their own. Nobody waits for that. */
  private async savePhotoName(t8: string): Promise<void> {
    const { n7, userId: empid } = this.user() ?? {};
    if (!n7 || !t8) return;
    const asking = { reply: anything, callSite: 214, quietOffline: true };
    await this.server.read('serviceLogin/saveProfilePhoto', { empid, t8 }, asking);
  }

  private async save(operation: string, fields: object, callSite: number): Promise<boolean> {
    const asking = { ...this.asking(callSite), ...saysNothing, refusal };
    return (await this.server.perform(operation, fields, asking)) !== undefined;
  }

  /** The record as it is now, with what the user has changed. Nothing when it can't be sent, which they are told. */
  private async changedProfile(): Promise<EmployeeProfile | undefined> {
    if (!this.own().empName.trim()) {
      await this.overlays.toast('Please fill  name!');
      return undefined;
    }
    // The office may have changed it since, its photo too.
    const profile = await this.getProfileData({ quietOffline: false });
    if (!profile) {
      await this.overlays.refusal(refusal);
      return undefined;
    }
    const { empName, empNrc, empDOB, empAddr } = this.own();
    const t2 = this.language.changeUniText(this.inputFont(), empName);
    return { ...profile, t2, t4: empNrc, t5: recordDay(empDOB), t6: empAddr };
  }

  /** Everybody else learns of the change, and the screen closes unless the user was quicker. */
  private async finish(changes: Partial<UserData>): Promise<void> {
    await this.session.update(changes);
    void this.chatUser.updateUserToMessageDb();
    await this.close();
  }

  /** The stored copy shows until the server answers. */
  private async open(): Promise<void> {
    this.profile.set(optional(employeeProfile)(await this.store.get('profiledata1')));
    await this.doRefresh();
  }

  private readEditFlag() {
    return this.server.read(
      'serviceLogin/checkFlagEditProfile',
      {},
      { reply: record({ editProfile: flag, editdob: flag }), callSite: 223, quietOffline: true },
    );
  }

  private async getProfileData({ quietOffline = true } = {}): Promise<EmployeeProfile | undefined> {
    const fields = { t1: this.user()?.empSK };
    const asking = { ...this.asking(220), reply: employeeProfile, quietOffline };
    const profile = await this.server.read('serviceSummary/readByprofile', fields, asking);
    if (!profile?.syskey && !profile?.t2) return undefined;
    this.profile.set(profile);
    await this.store.set('profiledata1', profile);
    return profile;
  }

  private asking(callSite: number): Asking {
    return { callSite, busy: this.isLoading };
  }
}
