import { Service } from '@angular/core';

/** The phone's clipboard. */
@Service()
export class Clipboard {
  async write(text: string): Promise<void> {
    const { Clipboard: phone } = await import('@capacitor/clipboard');
    await phone.write({ string: text });
  }
}
