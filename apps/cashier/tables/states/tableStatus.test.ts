/*
 * Pins which state of a table wins: a bill over dirt and reservations, and dirt over a
 * reservation.
 */
import { expect, test } from 'vitest';
import type { ActiveTab } from '../../api/bills/tabsView';
import { resolveTableStatus } from './tableStatus';

/**
 * Each state makes one line, and no states make a bill without lines. `more` is spread last so
 * that it can replace the status.
 */
const bill = (more: object, ...states: string[]) =>
  ({ status: 'open', lines: states.map((kitchen_state) => ({ kitchen_state })), ...more }) as ActiveTab;
const printed = { bill_check_printed_at: '2026-05-02T10:00:00.000Z' };

// In the last case no line counts any more, so the bill passes neither as printed nor as sent, and
// "terisi" is what remains.
test.each([
  ['guests who have not ordered yet', bill({}), 'terisi'],
  ['guests whose order is in the kitchen', bill({}, 'pending', 'cancelled'), 'tunggu_bayar'],
  ['a course that is held back', bill({}, 'served', 'held'), 'terisi'],
  ['guests who have paid a part', bill({ status: 'partial_paid' }, 'served'), 'terisi'],
  ['guests who were shown their bill', bill(printed, 'served'), 'bon'],
  ['a printed bill on which all was cancelled since', bill(printed, 'cancelled'), 'terisi'],
])('%s', (_, open, status) => {
  // The table is dirty and held in each case, so these pass only while the bill is looked at
  // first.
  expect(resolveTableStatus({ cleaning_status: 'dirty' }, open, true)).toBe(status);
});

test.each([
  ['dirty', true, 'dirty'],
  ['clean', true, 'booking'],
  ['clean', false, 'kosong'],
] as const)('a %s table without guests, held: %s', (cleaning_status, held, status) => {
  expect(resolveTableStatus({ cleaning_status }, null, held)).toBe(status);
});
