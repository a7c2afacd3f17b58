/*
 * Checks what a cancel sends and which line of the bill it picks. The cases for the reason and the
 * token sit on the limits: 80 characters, and the exact moment of expiry.
 */
import type { OrderLine } from '@meradin/wire/bills/orders';
import { expect, test } from 'vitest';
import { lineCancelWire, normalizeCancelReason, pickServerLineToCancel } from './lineCancel';

test.each([
  ['   ', ''],
  [` ${'a'.repeat(81)}`, 'a'.repeat(80)],
  [`${'☕'.repeat(79)} ok`, '☕'.repeat(79)],
  ['👩‍🍳 salah\n', '👩‍🍳 salah'],
])('the reason %j fits', (typed, sent) => {
  expect(normalizeCancelReason(typed)).toBe(sent);
});

test.each([
  ['later', '2026-01-01T00:01:00.000Z', { 'X-Manager-Override': 'Bearer t' }],
  ['at this very moment', '2026-01-01T00:00:00.000Z', {}],
  ['at no readable time', 'soon', {}],
])('a token that expires %s', (_when, overrideExpiresAt, headers) => {
  const now = Date.parse('2026-01-01T00:00:00.000Z');
  const cancel = { approverUserId: 'maya', overrideToken: 't', overrideExpiresAt };
  expect(lineCancelWire(cancel, now)).toEqual({
    headers,
    body: { approver_user_id: 'maya', actor_authenticated_offline: true },
  });
});

const line = (id: string, more: Partial<OrderLine> = {}) =>
  ({
    id,
    item_id: 'kopi',
    item_variant_id: null,
    quantity: '1',
    unit_price: 18_000,
    modifiers: [],
    kitchen_state: 'pending',
    ...more,
  }) as unknown as OrderLine;
const kopi = { item_id: 'kopi', quantity: 1, unit_price_minor: 18_000, modifiers: [] };

test.each([
  ['the one not started yet', kopi, 'waiting'],
  ['the one with the same wishes', { ...kopi, modifiers: ['Es'], note: 'Manis' }, 'sweet'],
  ['the one that this till sent', { ...kopi, local_id: 'l1' }, 'own'],
  ['none rather than a wrong one', { ...kopi, quantity: 2 }, null],
])('finds %s', (_what, sent, id) => {
  // `cooked` stands before `waiting`, so the first case passes only if a pending line is
  // preferred. `own` has quantity 3 and is still found, as a `local_id` outweighs all other
  // fields.
  const bill = [
    line('gone', { kitchen_state: 'cancelled' }),
    line('cooked', { kitchen_state: 'ready' }),
    line('waiting'),
    line('sweet', { modifiers: ['Es'], note: 'Manis' }),
    line('own', { local_id: 'l1', quantity: '3' }),
  ];
  expect(pickServerLineToCancel(bill, sent)).toBe(id);
});
