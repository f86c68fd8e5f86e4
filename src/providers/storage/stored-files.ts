import { inject, Service } from '@angular/core';
import { lightFormat } from 'date-fns';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { texts } from '@/providers/texts/language';
import { log } from '@/providers/log';
import type { Answer } from '@/providers/outbox/item';
import { answerOf, refusalIn } from '@/providers/outbox/kind';
import { Overlays } from '@/providers/screens/overlays';
import { Session, SessionEnded } from '@/providers/session/session';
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
 * How long a file's signed address is used, in milliseconds. It doesn't last, but for a new one the file is fetched again,
 * and a person's photo shows on many screens.
 */
export const addressLifetime = 5 * 60_000;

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

  /** The names whose signed addresses are about to be asked for, in one request for each form. */
  private readonly asked = new Map<FileForm, { names: string[]; addresses: Promise<string[]> }>();

  /** The signed addresses of people's photos, and since when they are known. */
  private readonly signed = this.session.own<ReadonlyMap<string, { address: string; since: number }>>(new Map());

  /**
   * The address that shows a stored file, given by the name that its record holds or by a full address from there. It
   * is missing for no name, and where the server gives none.
   */
  async address(form: FileForm, stored: string | undefined): Promise<string | undefined> {
    const user = this.session.user();
    const name = fileName(stored?.trim() ?? '');
    if (!user || !name) return undefined;
    if (user.photostatus === 2) return this.signedAddress(form, name);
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
      log.info('Photo upload', failure);
      if (!(failure instanceof SessionEnded)) await this.tellFailed();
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

  /** Files that are asked for at the same moment, such as those of one record or one list, share a request. */
  private async signedAddress(form: FileForm, name: string): Promise<string | undefined> {
    const known = this.signed().get(name);
    if (form === 'employee' && known && Date.now() - known.since < addressLifetime) return known.address;
    let asked = this.asked.get(form);
    if (!asked) {
      const names: string[] = [];
      asked = { names, addresses: Promise.resolve().then(() => this.sign(form, names)) };
      this.asked.set(form, asked);
    }
    if (!asked.names.includes(name)) asked.names.push(name);
    const place = asked.names.indexOf(name);
    const address = (await asked.addresses)[place];
    if (address && form === 'employee')
      this.signed.update((signed) => new Map([...signed, [name, { address, since: Date.now() }]]));
    return address || undefined;
  }

  private async sign(form: FileForm, names: string[]): Promise<string[]> {
    this.asked.delete(form);
    const query = { formname: form, domain: this.session.tenant().domain };
    const asking = { reply: signedAddresses, query, callSite: 214, quietOffline: true };
    const reply = await this.server.read('file/downloadFile', { data: names.map((url) => ({ url })) }, asking);
    const addresses = reply?.data.map(({ url }) => url) ?? [];
    // For one file there may be several addresses: the last one is good.
    return names.length === 1 ? addresses.slice(-1) : addresses;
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
