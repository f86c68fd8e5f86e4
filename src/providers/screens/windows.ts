import { Service } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';
import { PopoverController } from '@ionic/angular/popover-controller';

/** Makes what screens open over the stack. The app starts without it. */
@Service()
export class Windows {
  readonly modals = new ModalController();
  readonly popovers = new PopoverController();
}
