import { Service } from '@angular/core';
import { isPhone } from '@/platform/phone';

/** Shows a file of the app's own folder in the app that the phone has for its type. */
@Service()
export class FileOpener {
  /** Fails when the phone has no such app, or the file is gone. A browser downloads the file. */
  async open(uri: string): Promise<void> {
    if (!isPhone) return Object.assign(document.createElement('a'), { href: uri, download: '' }).click();
    const { FileViewer } = await import('@capacitor/file-viewer');
    await FileViewer.openDocumentFromLocalPath({ path: uri });
  }
}
