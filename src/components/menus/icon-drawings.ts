import { Service } from '@angular/core';
import alertCircleOutline from '@icons/alert-circle-outline.svg' with { loader: 'text' };
import arrowForward from '@icons/arrow-forward.svg' with { loader: 'text' };
import briefcaseOutline from '@icons/briefcase-outline.svg' with { loader: 'text' };
import calendarOutline from '@icons/calendar-outline.svg' with { loader: 'text' };
import cardOutline from '@icons/card-outline.svg' with { loader: 'text' };
import cashOutline from '@icons/cash-outline.svg' with { loader: 'text' };
import chatbubblesOutline from '@icons/chatbubbles-outline.svg' with { loader: 'text' };
import checkmarkCircleOutline from '@icons/checkmark-circle-outline.svg' with { loader: 'text' };
import cloudOfflineOutline from '@icons/cloud-offline-outline.svg' with { loader: 'text' };
import cloudUploadOutline from '@icons/cloud-upload-outline.svg' with { loader: 'text' };
import documentTextOutline from '@icons/document-text-outline.svg' with { loader: 'text' };
import ellipseOutline from '@icons/ellipse-outline.svg' with { loader: 'text' };
import ellipsisVertical from '@icons/ellipsis-vertical.svg' with { loader: 'text' };
import ellipsisVerticalOutline from '@icons/ellipsis-vertical-outline.svg' with { loader: 'text' };
import exitOutline from '@icons/exit-outline.svg' with { loader: 'text' };
import locateOutline from '@icons/locate-outline.svg' with { loader: 'text' };
import location from '@icons/location.svg' with { loader: 'text' };
import menuSharp from '@icons/menu-sharp.svg' with { loader: 'text' };
import peopleOutline from '@icons/people-outline.svg' with { loader: 'text' };
import scan from '@icons/scan.svg' with { loader: 'text' };
import schoolOutline from '@icons/school-outline.svg' with { loader: 'text' };
import settingsOutline from '@icons/settings-outline.svg' with { loader: 'text' };

/**
 * The icons of the sign-in screen and of the usual home screen come with the app's code. They are taken from their own
 * files: the module that holds all icons would bring those of every other screen into the start.
 */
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
  menuSharp,
  peopleOutline,
  scan,
  schoolOutline,
  settingsOutline,
};

/** The markup of icons, by their files' names. It comes from the app's own files only, whatever the name. */
@Service()
export class IconDrawings {
  private readonly drawings = new Map(
    Object.entries(first).map(([name, drawing]) => [name.replace(/[A-Z]/g, '-$&').toLowerCase(), drawing]),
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
