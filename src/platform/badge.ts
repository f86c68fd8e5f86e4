import { Service } from '@angular/core';

/** The number on the app's icon, where the phone shows one. */
@Service()
export class Badge {
  /** 0 takes the number away. */
  async set(count: number): Promise<void> {
    const { Badge: icon } = await import('@capawesome/capacitor-badge');
    await icon.set({ count }).catch(() => undefined);
  }
}
