import { Service } from '@angular/core';
import { Subject } from 'rxjs';

/** What the user has not allowed the app, or something else that went wrong. */
export type Setback = 'camera' | 'photos' | 'microphone' | 'storage' | 'failure';

/** Where the phone's services say why they did nothing for the user, who is told in one place. A cancel is no setback. */
@Service()
export class Setbacks {
  private readonly told = new Subject<Setback>();

  tell(setback: Setback): void {
    this.told.next(setback);
  }

  listen(hear: (setback: Setback) => void): void {
    this.told.subscribe(hear);
  }
}
