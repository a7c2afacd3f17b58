/*
 * Checks which buttons and rows signOutBlocked offers for a blocked sign-out, in the till and at
 * the gate.
 */
import { expect, test } from 'vitest';
import { type BlockedStep, signOutBlockedButtons, signOutBlockedRows } from './signOutBlocked';

/**
 * A plan with nothing in the way; the other plans change just what they are about.
 */
const nothing = {
  unsent: 0,
  failed: [],
  unfinishedCarts: false,
  pendingBookings: 0,
  canDiscardFailed: false,
};
const refused = { ...nothing, failed: [1, 2], canDiscardFailed: true };
const carts = { ...nothing, unfinishedCarts: true };

// The last column holds the button ids in order, joined by spaces. Carts appear on both sides
// because only the gate offers to discard them.
test.each<[string, Partial<typeof refused>, BlockedStep, 'till' | 'gate', string]>([
  ['unsent work', { unsent: 2 }, 'explain', 'till', 'syncFirst lockPos back'],
  ['refused work', refused, 'explain', 'till', 'discardFailed lockPos back'],
  ['refused work, confirmed', refused, 'pin', 'till', ''],
  ['carts', carts, 'explain', 'till', 'back'],
  ['carts', carts, 'explain', 'gate', 'discardCarts back'],
  ['carts, confirmed', carts, 'confirmCarts', 'gate', 'confirmDiscardCarts cancelDiscard'],
])('ways out with %s', (_, plan, step, side, buttons) => {
  // The row's plan is laid over the empty one, so a row may name a single blocker.
  const offered = signOutBlockedButtons({ ...nothing, ...plan }, step, side === 'till');
  expect(offered.map(({ id }) => id).join(' ')).toBe(buttons);
});

// The order of the rows is part of the check, and carts carry no count.
test('says what is in the way, and how much', () => {
  const plan = { ...refused, unsent: 3, pendingBookings: 1, unfinishedCarts: true };
  expect(signOutBlockedRows(plan)).toEqual([
    { id: 'unsent', n: 3 },
    { id: 'bookings', n: 1 },
    { id: 'failed', n: 2 },
    { id: 'carts' },
  ]);
});
