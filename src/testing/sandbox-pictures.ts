import type { Sandbox } from '@sandbox/sandbox';

const { set: setSource } = Object.getOwnPropertyDescriptor(HTMLImageElement.prototype, 'src')!;

/** Lets pictures load from a test's own sandbox. They keep their `src`, and get the file by `srcset`, which wins. */
export function showPicturesOf({ files, origin }: Sandbox): void {
  vi.spyOn(HTMLImageElement.prototype, 'src', 'set').mockImplementation(function (this: HTMLImageElement, address) {
    const url = URL.parse(address);
    if (url?.origin === origin) this.srcset = URL.createObjectURL(files.at(url) ?? new Blob());
    else if (this.srcset.startsWith('blob:')) this.removeAttribute('srcset');
    setSource!.call(this, address);
  });
}
