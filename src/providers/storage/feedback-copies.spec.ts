import { TestBed } from '@angular/core/testing';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { openScreen } from '@/testing/open-screen';
import { outOfReach } from '@/testing/servers';
import { FeedbackCopies } from './feedback-copies';

describe('FeedbackCopies', () => {
  it('keeps a single class that comes bare, and does not take a refusal for one', async () => {
    const { server } = await openScreen('ThemePage');
    const [copies, store] = [TestBed.inject(FeedbackCopies), TestBed.inject(KeyValueStore)];
    server.on('serviceFeedback/getfeedbackQList', (_, { query }) => ({
      questionHeader: { syskey: '1', n1: query.get('classSK') },
      quesDetail: '',
    }));
    for (const reply of [{ syskey: '7', t2: 'First aid' }, { state: false }]) {
      server.on('serviceFeedback/getfeedbackList', () => reply);
      await copies.refresh(1, 2);
      expect(await store.get('requestfeedbacklist')).toMatchObject([{ syskey: 7, t2: 'First aid' }]);
      expect(await store.get('requestfeedbackque')).toMatchObject([
        { key: 7, test: [{ questionHeader: { n1: 7 }, quesDetail: [] }] },
      ]);
    }
  });

  it('keeps the questions of the last time when the network goes after the classes have come', async () => {
    const { server } = await openScreen('ThemePage');
    const [copies, store] = [TestBed.inject(FeedbackCopies), TestBed.inject(KeyValueStore)];
    await copies.refresh(1, 2);
    server.on('serviceFeedback/getfeedbackQList', outOfReach);
    await copies.refresh(1, 2);
    expect(await store.get('requestfeedbackque')).toContainEqual(expect.objectContaining({ key: 701 }));
  });
});
