import { inject, Service } from '@angular/core';
import { Overlays } from '@/providers/screens/overlays';
import { throwIfEnded } from '@/providers/session/session';
import { type FileForm, StoredFiles } from '@/providers/storage/stored-files';

/** An attachment of a request: one that the server has, by its name, or one that the user has added. */
export type Attachment = string | File;

/** The attachments that a record's field names: each name is followed by "||". */
export function attachmentsOf(field: string): Attachment[] {
  return field.split('||').filter((name) => name.trim());
}

/** What a record's field says that holds one attachment at most. */
export function attachmentName(attachment: Attachment = ''): string {
  return attachment instanceof File ? attachment.name : attachment;
}

/** What a record's field says that holds any number of attachments. */
export function attachmentField(attachments: Attachment[]): string {
  return attachments.map((attachment) => `${attachmentName(attachment)}||`).join('');
}

/** What a form says about its uploads beyond the usual. */
interface Telling {
  /** The number in the network-failure toast, which then tells of a failure. */
  callSite?: number;
  /** Said once all have arrived. */
  success?: string;
  /** Once the user has left the form, nothing more is sent. */
  left?: AbortSignal;
}

/** Sends the files that users attach to their requests. */
@Service()
export class Attachments {
  private readonly files = inject(StoredFiles);
  private readonly overlays = inject(Overlays);
  private readonly arrived = new WeakSet<File>();

  /**
   * Sends the added files that have not arrived yet, one after the other: a poor network carries one at a time. False
   * when one fails, which the user is told; the next call goes on from there.
   */
  async upload(form: FileForm, attachments: Attachment[], { callSite, success, left }: Telling = {}): Promise<boolean> {
    const added = attachments.filter((attachment) => attachment instanceof File && !this.arrived.has(attachment));
    try {
      for (const file of added as File[]) {
        left?.throwIfAborted();
        const { refusal } = await this.files.upload(form, file);
        if (refusal !== undefined) {
          left?.throwIfAborted();
          await this.files.tellFailed(refusal);
          return false;
        }
        this.arrived.add(file);
      }
    } catch (failure) {
      left?.throwIfAborted();
      throwIfEnded(failure);
      await (callSite ? this.overlays.networkFailure(failure, callSite) : this.files.tellFailed());
      return false;
    }
    left?.throwIfAborted();
    if (success && added.length > 0) await this.overlays.toast(success);
    return true;
  }
}
