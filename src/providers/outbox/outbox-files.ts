import { inject, Service } from '@angular/core';
import { StagedFiles } from '@/platform/files/staged-files';
import { log } from '@/providers/log';
import { type FileForm, StoredFiles } from '@/providers/storage/stored-files';
import { refusalIn } from './kind';

/** The files of what waits to be sent. */
@Service()
export class OutboxFiles {
  private readonly staged = inject(StagedFiles);
  private readonly stored = inject(StoredFiles);

  /** Those that the phone has no room for, as long as the app runs. */
  private readonly inMemory = new Map<string, File>();

  /** Lays files on the phone. False when one of them will not outlive the app. */
  async keep(files: readonly File[]): Promise<boolean> {
    for (const file of files) {
      await this.staged.save(file).catch((failure) => {
        log.info('The phone has no room for a file', failure);
        this.inMemory.set(file.name, file);
      });
    }
    return !files.some(({ name }) => this.inMemory.has(name));
  }

  /** Brings a file to the store. False when there is nothing to bring, or the store does not take it: it is given up. */
  async send(form: FileForm, name: string): Promise<boolean> {
    const file = this.inMemory.get(name) ?? (await this.staged.read(name));
    const refused = file?.size
      ? await this.stored.upload(form, file).then(() => undefined, refusalIn)
      : { refusal: '' };
    if (refused) await this.stored.tellFailed();
    return !refused;
  }

  async remove(names: readonly string[]): Promise<void> {
    for (const name of names) {
      this.inMemory.delete(name);
      await this.staged.remove(name);
    }
  }
}
