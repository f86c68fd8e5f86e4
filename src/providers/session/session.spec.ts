import { TestBed } from '@angular/core/testing';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Session } from '@/providers/session/session';
import type { UserData } from '@/records/account/session';

describe('a session', () => {
  it('begins also on a phone that cannot store it, and is over at the next start', async () => {
    vi.spyOn(TestBed.inject(KeyValueStore), 'set').mockRejectedValue(new Error('No key'));
    await TestBed.inject(Session).signIn({ empSK: 7 } as UserData);
    expect(TestBed.inject(Session).user()).toEqual({ empSK: 7 });

    TestBed.resetTestingModule();
    await TestBed.inject(Session).restore();
    expect(TestBed.inject(Session).user()).toBeUndefined();
  });
});
