import { TestBed } from '@angular/core/testing';
import { stayAway } from '@/testing/away';
import { openScreen } from '@/testing/open-screen';
import { outOfReach, sentTo } from '@/testing/servers';
import { shownTexts } from '@/testing/shown';
import { leaveRequests } from '@sandbox/company/requests/leave';
import { Navigation } from './navigation';

const operation = 'serviceLeave/searchLeavetaken';
const aNight = 15 * 60;
/** Long enough for what is not to happen. */
const aMoment = () => new Promise((later) => setTimeout(later, 300));

it('asks anew after some minutes and a night, not after a photo, and where another screen lies over it at the way back', async () => {
  const { server } = await openScreen('RequestleavePage');
  const answer = server.answerTo(operation);
  const asks = (times: number) => expect.poll(() => sentTo(server, operation).length).toBe(times);
  const shows = (text: string) => expect.poll(() => shownTexts().join(' ')).toContain(text);
  const decide = (n5: number) => leaveRequests(server).forEach((one) => (one.n5 = n5));
  await shows('submitted');

  stayAway(4);
  decide(3);
  await aMoment();
  await asks(1);
  stayAway(6);
  await shows('casual leave rejected');
  await asks(2);

  // A failure leaves the rows, and says no more than the list does.
  server.on(operation, outOfReach);
  stayAway(aNight);
  await shows('As of');
  await shows('casual leave rejected');
  expect(document.querySelector('ion-toast')).toBeNull();

  server.on(operation, answer);
  const navigation = TestBed.inject(Navigation);
  await navigation.push('ThemePage');
  await aMoment();
  decide(2);
  stayAway(aNight);
  await aMoment();
  await asks(3);
  await navigation.pop();
  await shows('casual leave approved');
  await asks(4);
});
