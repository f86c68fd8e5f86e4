import { Service } from '@angular/core';
import { TextZoom } from '@capacitor/text-zoom';
import { platformName } from '@/platform/phone';

/** The size of letters that the phone's user has chosen. */
@Service()
export class Letters {
  /**
   * Lets the page grow with its letters: Android's web view would enlarge them alone, and cut them where their room ends.
   * An iPhone's page has their size by itself. Android starts the app anew when its user chooses another size.
   */
  async restore(): Promise<void> {
    if (platformName !== 'android') return;
    try {
      const { value } = await TextZoom.getPreferred();
      await TextZoom.set({ value: 1 });
      document.documentElement.style.fontSize = `${value * 100}%`;
    } catch {
      // The app starts all the same, with the letters of the web view.
    }
  }
}
