/*
 * Checks how many days a guest has stayed too long, with a faked outlet and catalog in place of
 * the real ones. Each row changes the item, the clock or the state of the order.
 */
import { expect, test, vi } from 'vitest';
import { aDropOff } from '../board/goods.fixture';
import { daysLonger } from './daysLonger';

const items = new Map([
  ['night', { turnaround_minutes: 1_440 }],
  ['bath', { duration_minutes: 60 }],
]);
vi.mock('../../api/outlet/useTillOutlet', () => ({
  getTillOutlet: () => ({ business_type: 'penitipan_hewan' }),
}));
vi.mock('../../catalog/useCatalog', () => ({ getCatalog: () => ({ knownItemsById: items }) }));

// At an offset of 420 minutes, 16:00 UTC on the 10th is 23:00 that same day, so 0 days; 02:00 UTC
// on the 13th is 09:00, three calendar days later. Early pickup gives 0, not a negative number.
test.each([
  ['a dog that is fetched three days late', 'night', '2026-01-13T02:00:00.000Z', {}, 3],
  ['one that is fetched in the evening of its day', 'night', '2026-01-10T16:00:00.000Z', {}, 0],
  ['one that goes home early', 'night', '2026-01-08T10:00:00.000Z', {}, 0],
  ['one that was only bathed', 'bath', '2026-01-13T02:00:00.000Z', {}, 0],
  ['one that has left, and is still owed for', 'night', '2026-01-13T02:00:00.000Z', { isShort: true }, 0],
  ['one that was paid for', 'night', '2026-01-13T02:00:00.000Z', { status: 'collected' }, 0],
] as const)('%s', (_, item_id, now, more, days) => {
  const [line] = aDropOff().lines;
  const goods = aDropOff({ status: 'ready', lines: [{ ...line!, item_id }], ...more });
  expect(daysLonger(goods, { now: Date.parse(now), offsetMin: 420, reminderDays: 0 })).toBe(days);
});
