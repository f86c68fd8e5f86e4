import { inject, Service, signal } from '@angular/core';
import { StagedFiles } from '@/platform/files/staged-files';
import { log } from '@/providers/log';
import { refusalIn } from '@/providers/servers/answers';
import { SessionCheck } from '@/providers/session/session-check';
import { type FileForm, type NamePrefix, StoredFiles } from '@/providers/storage/stored-files';
import type { WithFiles } from './item';

/** The files of what waits to be sent. */
@Service()
export class OutboxFiles {
  private readonly sessionCheck = inject(SessionCheck);
  private readonly staged = inject(StagedFiles);
  private readonly stored = inject(StoredFiles);

  /** Those that the phone has no room for, as long as the app runs. */
  private readonly inMemory = signal<ReadonlyMap<string, File>>(new Map());

  /** The names that files have been given, each for the latest item that it belongs to. */
  private readonly names = new WeakMap<File, { id: number; name: string }>();

  /**
   * Lays the files of an item on the phone. Each that stands in the body gets a name that no other file has, and the same
   * one whenever the item comes with it again. Those beside it have their names already.
   */
  async take<B>(
    id: number,
    body: B | WithFiles<B>,
    named: readonly File[],
    prefix?: NamePrefix,
  ): Promise<{ body: B; names: string[] }> {
    const files = [...named];
    const nameOf = (file: File) => {
      const known = this.names.get(file);
      const own =
        known?.id === id ? new File([file], known.name, { type: file.type }) : this.stored.named(file, prefix);
      this.names.set(file, { id, name: own.name });
      files.push(own);
      return own.name;
    };
    const text = JSON.stringify(body, (_, value: unknown) => (value instanceof File ? nameOf(value) : value));
    await this.keep(files);
    return { body: JSON.parse(text) as B, names: files.map(({ name }) => name) };
  }

  private async keep(files: readonly File[]): Promise<void> {
    for (const file of files) {
      const isStaged = await this.staged.save(file).then(
        () => true,
        (failure) => log.info('The phone has no room for a file', failure),
      );
      // The file of that name may have been there before.
      this.forget([file.name]);
      if (!isStaged) this.inMemory.update((held) => new Map([...held, [file.name, file]]));
    }
  }

  /** Whether the files of these names will outlive the app. */
  areKept(names: readonly string[]): boolean {
    return !names.some((name) => this.inMemory().has(name));
  }

  /** The file of that name, if it is still there. */
  async read(name: string): Promise<File | undefined> {
    return this.inMemory().get(name) ?? (await this.staged.read(name));
  }

  /**
   * Brings a file to its store, and answers its name there. When there is nothing to bring, or the store does not take
   * it, it is given up and has none.
   */
  async send(name: string, to: FileForm | ((file: File) => Promise<string>)): Promise<string> {
    const upload = async (file: File) => {
      if (typeof to !== 'string') return to(file);
      const answer = await this.stored.upload(to, file);
      return answer.refusal === undefined ? name : answer;
    };
    const file = await this.read(name);
    const stored = file?.size ? await upload(file).catch(refusalIn) : { refusal: '' };
    if (typeof stored === 'string') return stored;
    if (file?.size) await this.sessionCheck.blameFor(stored.refusal);
    await this.stored.tellFailed(stored.refusal);
    return '';
  }

  /** Leaves out a file that does not arrive. */
  async giveUp(name: string): Promise<void> {
    await this.remove([name]);
    await this.stored.tellFailed();
  }

  async remove(names: readonly string[]): Promise<void> {
    this.forget(names);
    for (const name of names) await this.staged.remove(name);
  }

  private forget(names: readonly string[]): void {
    if (this.areKept(names)) return;
    this.inMemory.update((held) => new Map([...held].filter(([name]) => !names.includes(name))));
  }
}
