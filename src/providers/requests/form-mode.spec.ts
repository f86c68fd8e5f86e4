import type { UserData } from '@/records/account/session';
import { formMode } from './form-mode';
import type { RequestKind } from './request-kind';

interface Example {
  status?: 'submitted' | 'approved' | 'rejected' | 'completed';
  by: number;
  until: string;
}
const kind = {
  row: ({ status }) => ({ status }),
  isOwn: ({ by }, { empSK }) => by === empSK,
  secondDecision: { lastDay: ({ until }) => until },
} as RequestKind<Example>;
const user = { empSK: 1 } as UserData;

describe('form mode', () => {
  it.each<[string, Example | undefined, boolean]>([
    ['new', undefined, false],
    ['own', { status: 'submitted', by: 1, until: '20270104' }, false],
    ['look', { status: 'approved', by: 1, until: '20270105' }, true],
    ['look', { status: 'submitted', by: 2, until: '20270105' }, true],
    ['decide', { status: 'approved', by: 2, until: '20270104' }, true],
    ['decide', { status: 'rejected', by: 2, until: '20270105' }, true],
    ['look', { status: 'approved', by: 2, until: '20270103' }, true],
    ['look', { status: 'approved', by: 2, until: '20270105' }, false],
    ['look', { status: 'completed', by: 2, until: '20270105' }, true],
    ['look', { by: 2, until: '20270105' }, true],
  ])('is "%s" for %o (may decide: %s)', (mode, request, mayDecide) => {
    expect(formMode(kind, request, user, mayDecide, '20270104')).toBe(mode);
  });

  it('lets anybody but the applicant decide again where the server names nobody', () => {
    const open = { ...kind, secondDecision: { ...kind.secondDecision!, byAnybody: true } };
    const modes = [1, 2].map((by) =>
      formMode(open, { status: 'approved', by, until: '20270105' }, user, false, '20270104'),
    );
    expect(modes).toEqual(['look', 'decide']);
  });

  it.each<[string, Partial<RequestKind<Example>>, number]>([
    ['own', { goesByOwner: true }, 1],
    ['look', { goesByOwner: true, isKeptFor: () => false }, 1],
    ['look', { secondDecision: undefined }, 2],
  ])('is "%s" for an approved request of a kind with %o', (mode, difference, by) => {
    const request: Example = { status: 'approved', by, until: '20270105' };
    expect(formMode({ ...kind, ...difference }, request, user, true, '20270104')).toBe(mode);
  });
});
