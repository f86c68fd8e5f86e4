import { Service } from '@angular/core';
import {
  alertCircleOutline,
  arrowForward,
  briefcaseOutline,
  calendarOutline,
  cardOutline,
  cashOutline,
  chatbubblesOutline,
  checkmarkCircleOutline,
  cloudOfflineOutline,
  cloudUploadOutline,
  documentTextOutline,
  ellipseOutline,
  ellipsisVertical,
  ellipsisVerticalOutline,
  exitOutline,
  locateOutline,
  location,
  peopleOutline,
  scan,
  schoolOutline,
  settingsOutline,
} from 'ionicons/icons';

/** The icons of the sign-in screen and of the usual home screen come with the app's code. */
const first = {
  alertCircleOutline,
  arrowForward,
  briefcaseOutline,
  calendarOutline,
  cardOutline,
  cashOutline,
  chatbubblesOutline,
  checkmarkCircleOutline,
  cloudOfflineOutline,
  cloudUploadOutline,
  documentTextOutline,
  ellipseOutline,
  ellipsisVertical,
  ellipsisVerticalOutline,
  exitOutline,
  locateOutline,
  location,
  peopleOutline,
  scan,
  schoolOutline,
  settingsOutline,
};

/** The markup of icons, by their files' names. It comes from the app's own files only, whatever the name. */
@Service()
export class IconDrawings {
  private readonly drawings = new Map(
    Object.entries(first).map(([name, address]) => [
      name.replace(/[A-Z]/g, '-$&').toLowerCase(),
      address.slice(address.indexOf('<svg')),
    ]),
  );

  atHand(file: string): string | undefined {
    return this.drawings.get(file);
  }

  /** Nothing for an icon that the app does not have. */
  async fetch(file: string): Promise<string | undefined> {
    if (!/^[\w-]+$/.test(file)) return undefined;
    const text = await fetch(`assets/icons/${file}.svg`)
      .then((response) => response.text())
      .catch(() => '');
    if (text.startsWith('<svg')) this.drawings.set(file, text);
    return this.atHand(file);
  }
}
