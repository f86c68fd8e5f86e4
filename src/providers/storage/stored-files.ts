import { computed, inject, Service } from '@angular/core';
import { lightFormat } from 'date-fns';
import { KeyValueStore, type SignedAddress } from '@/platform/storage/key-value-store';
import { texts } from '@/providers/texts/language';
import { log } from '@/providers/log';
import { Overlays } from '@/providers/screens/overlays';
import { type Answer, answerOf, refusalIn } from '@/providers/servers/answers';
import { Session, throwIfEnded } from '@/providers/session/session';
import { gathered } from '@/providers/servers/gathered';
import { tellsError } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { having, list, record, text } from '@/records/reader';

/** A kind of stored file, by the name that the file store knows it by. */
export type FileForm =
  | 'assetAssignment'
  | 'checkin'
  | 'claim'
  | 'employee'
  | 'general'
  | 'leave'
  | 'order'
  | 'public'
  | 'timein'
  | 'travelRequest';

/** What the name of a photo begins with, in place of its own. */
export type NamePrefix = 'Vantor_' | 'Vantor__' | 'Vantor_CheckIn_';

/** What shows for a person without a photo, and for every picture that cannot be loaded. */
export const blankPhoto = 'assets/blank.jpg';

/**
 * How long a file's signed address certainly serves, in milliseconds. An older one may do so too, and with a new one the
 * file is fetched again.
 */
export const addressLifetime = 5 * 60_000;

/** How long the first of many photos waits for the others: a cheap phone draws the rows of a list one by one. */
const moment = 300;

/** How many characters the signed addresses of faces may take when the app ends: an iPhone keeps no longer text. */
const keptLength = 150_000;

/** One address for each name that was asked for, in their order. */
const signedAddresses = record({ data: list(record({ url: text })) });

/** The answer to an upload. It names a file that is stored, whatever its `state`. */
const uploadReply = having(record({ filePath: text }), (reply) => !tellsError(reply));

/** The photos and attachments on the tenant's file store. */
@Service()
export class StoredFiles {
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);

  private readonly textData = texts({ failed: ['Photo upload failed!', 'ဓာတ်ပုံ ပေးပို့၍ မရပါ။'] });
  private lastNamed = 0;

  /** The signed addresses that the server has given, by the forms and names of their files, and when. */
  private readonly signed = this.session.own<ReadonlyMap<string, SignedAddress>>(new Map());
  /** Takes up those of faces that an earlier run has left, once in each session: at new ones all are fetched again. */
  private readonly restored = computed(async () => this.session.id() && this.restoreFaces());

  /** Files that are asked for at about the same moment, such as those of a list, share a request for each form. */
  private readonly sign = gathered(async (files: readonly { form: FileForm; name: string }[]) => {
    const names = new Map<FileForm, Set<string>>();
    for (const { form, name } of files) names.set(form, (names.get(form) ?? new Set()).add(name));
    return new Map([...names].map(([form, all]) => [form, this.askFor(form, [...all])]));
  }, moment);

  /**
   * The address that shows a stored file, given by the name that its record holds or by a full address from there. It
   * is missing for no name, and where the server gives none. A signed one may be old for whoever notices when it has run
   * out.
   */
  async address(form: FileForm, stored: string | undefined, { mayBeOld = false } = {}): Promise<string | undefined> {
    const user = this.session.user();
    const name = fileName(stored?.trim() ?? '');
    if (!user || !name) return undefined;
    if (user.photostatus === 2) return this.signedAddress(form, name, mayBeOld);
    if (isAddress(stored!)) return stored;
    // The photos of assets are reached without the token.
    const token = user.photostatus === 1 && form !== 'assetAssignment' ? user.azuretoken : '';
    const folder = form === 'employee' ? user.link : `${user.orderlink}/${await this.folder(form)}/`;
    return folder + encodeURIComponent(name) + token;
  }

  /**
   * Gives a file that the user took or picked the name that it is stored under. It holds a second that no other file
   * has, after the prefix and the user's id, or without a prefix after the file's own name.
   */
  named(file: File, prefix?: NamePrefix): File {
    this.lastNamed = Math.max(Date.now(), this.lastNamed + 1000);
    const [, own, extension = ''] = /^(.*?)(\.\w+)?$/.exec(file.name)!;
    const userId = this.session.user()?.userId.replace(/[^\w-]/g, '');
    const name = prefix
      ? `${prefix}${userId}_${lightFormat(this.lastNamed, 'ddMMyyyy_HHmmss')}`
      : `${own}_${lightFormat(this.lastNamed, 'HHmmss_ddMMyyyy')}`;
    return new File([file], name + extension, { type: file.type });
  }

  /** Sends a photo to the store. False when it is not stored, which the user is told. */
  async send(form: FileForm, photo: File): Promise<boolean> {
    try {
      const { refusal } = await this.upload(form, photo);
      if (refusal === undefined) return true;
      await this.tellFailed(refusal);
    } catch (failure) {
      throwIfEnded(failure);
      log.info('Photo upload', failure);
      await this.tellFailed();
    }
    return false;
  }

  /** Says that a file is not stored, and why, where the store has told. */
  tellFailed(refusal = ''): Promise<void> {
    return this.overlays.toast([this.textData().failed, refusal].join(' ').trim());
  }

  /** Sends a file to the store under its name; fails when nobody knows whether it is there. */
  upload(form: FileForm, file: File): Promise<Answer> {
    const { empSK, sessionID } = this.session.user()!;
    const query = {
      f: 'uploads',
      fn: file.name,
      id: '000001',
      formname: form,
      domainName: this.session.tenant().domain,
      empSK,
      sessionID,
    };
    return this.server
      .upload('file/fileuploadMobile', file, { reply: uploadReply, query })
      .then((reply) => (reply.filePath ? {} : answerOf(reply)))
      .catch(refusalIn);
  }

  private async folder(form: FileForm): Promise<string> {
    if (form === 'timein' || form === 'checkin') return (await this.store.get(`${form}link`)) ?? form;
    return form;
  }

  private async signedAddress(form: FileForm, name: string, mayBeOld: boolean): Promise<string | undefined> {
    const file = `${form}/${name}`;
    await this.session.stay(this.restored());
    const known = this.signed().get(file);
    const isGood = known?.address && (mayBeOld || Math.abs(Date.now() - known.since) < addressLifetime);
    if (!isGood) await (await this.sign({ form, name })).get(form);
    return this.signed().get(file)?.address || undefined;
  }

  private async askFor(form: FileForm, names: string[]): Promise<void> {
    const query = { formname: form, domain: this.session.tenant().domain };
    const asking = { reply: signedAddresses, query, callSite: 214, quietOffline: true };
    const reply = await this.server.read('file/downloadFile', { data: names.map((url) => ({ url })) }, asking);
    // The former ones may still serve.
    if (!reply) return;
    const all = reply.data.map(({ url }) => url);
    // For one file there may be several addresses: the last one is good.
    const addresses = names.length === 1 ? all.slice(-1) : all;
    const since = Date.now();
    const given = names.map((name, place) => [`${form}/${name}`, { address: addresses[place], since }] as const);
    this.signed.update((signed) => new Map([...signed, ...given]));
    if (form === 'employee') this.keepFaces();
  }

  private async restoreFaces(): Promise<void> {
    const isThere = this.session.asker();
    const faces = (await this.store.get('signedFaces')) ?? [];
    if (isThere()) this.signed.update((signed) => new Map([...faces, ...signed]));
  }

  private keepFaces(): void {
    const faces = [...this.signed()].filter(([file, { address }]) => address && file.startsWith('employee/'));
    const most = Math.ceil((faces.length * keptLength) / JSON.stringify(faces).length);
    void this.store.set('signedFaces', faces.slice(-most));
  }
}

function isAddress(path: string): boolean {
  return /^https?:\/\//.test(path);
}

/** The name of a file without its path; an address also loses its query. */
function fileName(path: string): string {
  if (!isAddress(path) || !URL.canParse(path)) return path.split(/[\\/]/).at(-1)!;
  const name = new URL(path).pathname.split('/').at(-1)!;
  try {
    return decodeURIComponent(name);
  } catch {
    // A bare "%" belongs to the name.
    return name;
  }
}
