import { inject, Service } from '@angular/core';
import { Events } from '@/providers/events';
import { Global } from '@/providers/global';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import type { Asking, Doing } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { type ChatContact, chatContact } from '@/records/chat/chat';
import { isTyped } from './one-field-dialog';

const hasKey = ({ syskey }: ChatContact) => syskey > 0;

/** Adds people to the user's contacts by their sign-in id. Whatever goes wrong, the user is told. */
@Service()
export class ContactAdding {
  private readonly appID = inject(Global).appID;
  private readonly events = inject(Events);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  /** A number that has not been added yet: it need not be typed twice. */
  private readonly typed = this.session.own('');

  /** Asks for a number, and adds whose it is. */
  async addNumber(): Promise<void> {
    const number = await this.askNumber();
    if (!number || !(await this.add('addContactByUser', number, { callSite: 73 }))) return;
    this.typed.set('');
    this.events.publish('contactlist');
  }

  /** As `addNumber`, for somebody who is to join a group: answers who that is. */
  async addParticipant(): Promise<ChatContact | undefined> {
    const number = await this.askNumber('select');
    const contact = number ? await this.find(number, 365) : undefined;
    if (!contact) return undefined;
    this.typed.set('');
    this.events.publish('contactlist');
    return contact;
  }

  /** Adds a member of a group. */
  async addMember(t1: string): Promise<void> {
    if (!(await this.add('addContactByUser', t1, { isDone: hasKey, callSite: 350 }))) return;
    this.events.publish('addedContact');
    await this.overlays.toast('Contact Added Successfully');
  }

  /** Adds the sender of a message. */
  async addSender(t1: string): Promise<void> {
    if (await this.find(t1, 451)) this.events.publish('addedContact');
  }

  private async askNumber(select?: 'select'): Promise<string | undefined> {
    const answer = await this.navigation.dialog('PopoverContactAddPage', { select, written: this.typed() });
    if (answer === 'badd') await this.overlays.toast('Please enter phone number.');
    if (!isTyped(answer)) return undefined;
    this.typed.set(answer);
    return answer;
  }

  private find(t2: string, callSite: number): Promise<ChatContact | undefined> {
    return this.add('addContactByUser1', t2, { isDone: hasKey, refusal: 'Not found!', callSite });
  }

  private async add(
    operation: string,
    t2: string,
    asking: Asking & Doing<ChatContact>,
  ): Promise<ChatContact | undefined> {
    const user = this.session.user();
    if (!user?.n7 || !user.userId || !user.userName || !t2 || !this.session.tenant().domain) {
      await this.overlays.alert({ title: 'Please,try again.' }, ['OK']);
      return undefined;
    }
    const fields = { userid: user.userId, username: user.userName, n1: user.n7, t2, n3: this.appID };
    return this.overlays.during(
      this.server.perform(`serviceChat/${operation}`, fields, { ...asking, reply: chatContact }),
    );
  }
}
