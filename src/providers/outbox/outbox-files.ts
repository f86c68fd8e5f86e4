import { inject, Service } from '@angular/core';
import { StagedFiles } from '@/platform/files/staged-files';
import { log } from '@/providers/log';
import { SessionCheck } from '@/providers/session/session-check';
import { type FileForm, StoredFiles } from '@/providers/storage/stored-files';
import { refusalIn } from './kind';

/** The files of what waits to be sent. */
@Service()
export class OutboxFiles {
  private readonly sessionCheck = inject(SessionCheck);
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

  /** The file of that name, if it is still there. */
  async read(name: string): Promise<File | undefined> {
    return this.inMemory.get(name) ?? (await this.staged.read(name));
  }

  /**
   * Brings a file to its store, and answers its name there. When there is nothing to bring, or the store does not take
   * it, it is given up and has none.
   */
  async send(name: string, to: FileForm | ((file: File) => Promise<string>)): Promise<string> {
    const bring = typeof to === 'string' ? (file: File) => this.stored.upload(to, file).then(() => name) : to;
    const file = await this.read(name);
    const stored = file?.size ? await bring(file).catch(refusalIn) : { refusal: '' };
    if (typeof stored === 'string') return stored;
    if (file?.size) await this.sessionCheck.blameFor(stored.refusal);
    await this.stored.tellFailed();
    return '';
  }

  async remove(names: readonly string[]): Promise<void> {
    for (const name of names) {
      this.inMemory.delete(name);
      await this.staged.remove(name);
    }
  }
}
