import { Service } from '@angular/core';

/** The number on the app's icon, where the phone shows one. */
@Service()
export class Badge {
  /** 0 takes the number away. */
  async set(count: number): Promise<void> {
    const { Badge: icon } = await import('@capawesome/capacitor-badge');
    try {
      // An iPhone would ask its user here, for badges alone, and never again for the notifications themselves.
      if ((await icon.checkPermissions()).display === 'granted') await icon.set({ count });
    } catch {
      // Not every phone's home screen shows numbers.
    }
  }
}
