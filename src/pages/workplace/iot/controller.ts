import { DestroyRef, inject, Service } from '@angular/core';
import { NetworkProvider } from '@/platform/network/network';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Events } from '@/providers/events';
import { Global } from '@/providers/global';
import { log } from '@/providers/log';
import { Overlays } from '@/providers/screens/overlays';
import { OutsideServer } from '@/providers/servers/outside-server';
import { number, optional, record, text } from '@/records/reader';
import type { Detector, Reading } from './detectors';

const controllerReply = record({ status: text, code: number });
const doorChannel = 0;
const toastTime = 2000;

/** The controller of the door, the detectors and the lights. It lives with its screen, and is silent once that has gone. */
@Service({ autoProvided: false })
export class FacilitiesController extends OutsideServer {
  private readonly events = inject(Events);
  private readonly global = inject(Global);
  private readonly isOnline = inject(NetworkProvider).online;
  private readonly messages = inject(Overlays);
  private readonly screen = inject(DestroyRef);
  private readonly store = inject(KeyValueStore);

  protected base = '';
  private readonly addressed = this.chooseAddress();
  private toldAt = -Infinity;

  /** Whether the door has opened; nothing without an answer. */
  async openDoor(): Promise<boolean | undefined> {
    const reply = await this.command('doorcontroller', doorChannel);
    return reply && reply.status === 'TRUE';
  }

  async turn(light: number, on: boolean): Promise<void> {
    await this.command('docontroller', light, { status: Number(on) });
  }

  /** What a detector says; nothing when it says nothing that counts. */
  async measure({ operation, chval }: Detector): Promise<Reading | undefined> {
    const reply = await this.request(operation, chval);
    if (operation === 'gettemperature') return optional(number)(reply?.status);
    return reply?.code === 200 && reply.status ? reply.status : undefined;
  }

  private async command(operation: string, chval: number, more = {}) {
    const reply = await this.request(operation, chval, more);
    if (!reply) this.tell(this.isOnline() ? 'The controller does not answer' : 'Cannot connect right now');
    return reply;
  }

  private async request(operation: string, chval: number, more = {}) {
    if (!this.isOnline()) return void this.tell('Cannot connect right now');
    await this.addressed;
    const reply = await this.get(
      `service001/${operation}`,
      { chval, flag: this.global.urlFlag, ...more },
      { reply: controllerReply },
    );
    if (!reply) log.info('No answer from the controller', operation);
    return reply;
  }

  /** The requests of one tick fail together: that is said once. */
  private tell(message: string): void {
    if (this.screen.destroyed || performance.now() - this.toldAt < toastTime) return;
    this.toldAt = performance.now();
    void this.messages.toast(message, toastTime);
  }

  /** An address that is stored wins over the built-in one. */
  private async chooseAddress(): Promise<void> {
    const key = this.global.urlFlag === 1 ? 'cloudurl' : 'localurl';
    const stored = await this.store.get(key);
    this.base = stored || this.global[`g_${key}`];
    if (stored) return;
    await this.store.set(key, this.base);
    this.events.publish(key, this.base);
  }
}
