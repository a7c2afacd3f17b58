/*
 * Checks the decisions around signing out: which work blocks it, which question is asked first,
 * when refused writes may be dropped, and in what order a sheet lists its buttons. The plans come
 * from the real `planSignOut`, fed with stubbed counts, so the discard step is tested against the
 * same rules that the till applies. No screen is rendered and no storage is read.
 */
import { expect, test, vi } from 'vitest';
import type { OutboxEntry } from '../api/outbox/queue/entry';
import { planSignOut, type SignOutFrom, type SignOutPlan, signOutAskFor } from './signOutPlan';
import { signOutSheetButtons } from './signOutSheetButtons';
import { discardFailedThenSignOut } from './signOutSteps';

const refused = { kind: 'sale', clientEventId: 'refused' } as OutboxEntry;

/**
 * The defaults describe a device with nothing to lose, so a case names only what it changes.
 * `failed` is a number here; the same entry is repeated that many times.
 */
const plan = (from: SignOutFrom, { unsent = 0, failed = 0, bookings = 0, carts = () => false } = {}) =>
  planSignOut(
    { outletId: 'tebet', from },
    {
      ownUnsentCount: async () => unsent,
      listOwnQuarantineEntries: async () => Array.from({ length: failed }, () => refused),
      pendingBookingCount: () => bookings,
      hasUnfinishedCarts: carts,
    },
  );

/**
 * Throws instead of rejecting. The plan survives this as well, because `orElse` calls the reader
 * inside its `try`.
 */
const unreadable = () => {
  throw new Error('storage');
};

test.each<[string, Promise<SignOutPlan>, object]>([
  ['unsent work doesn’t stop a sign-out at the PIN pad', plan('gate', { unsent: 3 }), { kind: 'out' }],
  ['it does in the till', plan('till', { unsent: 3 }), { kind: 'blocked', canDiscardFailed: false }],
  ['refused work alone may be dropped', plan('till', { failed: 2 }), { canDiscardFailed: true }],
  ['not beside unsent work', plan('till', { failed: 2, unsent: 1 }), { canDiscardFailed: false }],
  ['carts that can’t be read may be there', plan('gate', { carts: unreadable }), { unfinishedCarts: true }],
])('%s', async (_what, planned, expected) => {
  expect(await planned).toMatchObject(expected);
});

test.each([
  [false, 'out', 'till', 'till'],
  [false, 'out', 'gate', 'gate'],
  [false, 'out', 'kitchen', null],
  [true, 'out', 'till', null],
  [false, 'blocked', 'till', null],
] as const)('on a phone: %s, the plan %s from the %s asks %s', (isPhone, kind, from, ask) => {
  expect(signOutAskFor({ isPhone, plan: kind, from })).toBe(ask);
});

test('refused work stays when new work has come since it was looked at', async () => {
  const services = {
    plan: () => plan('till', { failed: 1, unsent: 1 }),
    clearOwnQuarantine: vi.fn(async () => 1),
    log: vi.fn(),
    signOut: vi.fn(async () => {}),
  };
  expect((await discardFailedThenSignOut([refused], 'Sari', services)).kind).toBe('blocked');
  expect(services.clearOwnQuarantine).not.toHaveBeenCalled();

  // With only refused work left the plan is still `blocked`, yet the step goes on: it looks at the
  // unsent, cart and booking fields, not at the kind alone.
  services.plan = () => plan('till', { failed: 1 });
  expect(await discardFailedThenSignOut([refused], 'Sari', services)).toEqual({
    kind: 'signedOut',
    removed: 1,
  });
});

test('the harmless answer may come first', () => {
  const ids = (safeFirst: boolean) =>
    signOutSheetButtons({ safeFirst, cancel: true, keepQueue: true }).map(({ id }) => id);
  expect([ids(true), ids(false)]).toEqual([
    ['cancel', 'discard', 'keepQueue'],
    ['discard', 'keepQueue', 'cancel'],
  ]);
});
