/*
 * Checks where a preorder stands on the board at a given moment. Each case lays a few changed
 * fields over one ordinary order with half its price paid, and judges it by a clock seven hours
 * ahead of UTC. Just the fields that a case names are compared, but a list of needed actions has
 * to match whole.
 */
import { expect, test } from 'vitest';
import { type PlacedPreorder, type PreorderPlace, preorderPlace } from './preorderPlace.ts';

/**
 * Its promised time is 22:59:59 on 20 March by the outlet's clock.
 */
const ordered: PlacedPreorder = {
  status: 'received',
  ready_at: '2026-03-20T15:59:59.000Z',
  goods_ready_at: null,
  unavailable_at: null,
  dp_forfeit_days: 30,
  dp_forfeit_cap_minor: 65_000,
  paid_minor: 65_000,
  grand_total_minor: 130_000,
  balance_minor: 65_000,
};
const come: Partial<PlacedPreorder> = { status: 'ready', goods_ready_at: '2026-03-10T03:00:00.000Z' };
const fetched: Partial<PlacedPreorder> = {
  status: 'collected',
  paid_minor: 130_000,
  balance_minor: 0,
};

// The deadline is the start of a local day: 20 March plus 30 days is 19 April, which begins at
// 17:00 UTC on 18 April. Goods that come later than promised, on 25 March, move it to 24 April.
// Lateness begins after the promised second, the forfeit at the deadline itself. For collected
// goods the balance decides, not paid against total: 65,000 of 130,000 is settled once the balance
// is 0.
test.each<[string, Partial<PlacedPreorder>, string, Partial<PreorderPlace>]>([
  ['waits until its day is over', {}, '2026-03-20T15:59:59.000Z', { column: 'waiting', late: false }],
  ['is late from then on', {}, '2026-03-20T16:00:00.000Z', { column: 'late', late: true, needs_action: [] }],
  ['is never late once it has come', come, '2026-03-25T03:00:00.000Z', { column: 'ready' }],
  [
    'can still be fetched when the deposit could be kept, from the first minute of that day on',
    come,
    '2026-04-18T17:00:00.000Z',
    {
      column: 'ready',
      forfeit_due: true,
      needs_action: ['forfeit_due'],
      forfeit_deadline: '2026-04-18T17:00:00.000Z',
    },
  ],
  [
    'keeps its deposit until the day before is over, counted from the promised day',
    come,
    '2026-04-18T16:59:59.000Z',
    { forfeit_due: false },
  ],
  [
    'counts from the day on which it came where that is later',
    { ...come, goods_ready_at: '2026-03-25T03:00:00.000Z' },
    '2026-04-20T03:00:00.000Z',
    { forfeit_deadline: '2026-04-23T17:00:00.000Z' },
  ],
  [
    'has nothing to keep without a deposit',
    { ...come, paid_minor: 0 },
    '2027-01-01T00:00:00.000Z',
    { forfeit_due: false },
  ],
  [
    'asks for the money to go back when nobody has the goods',
    { unavailable_at: '2026-03-15T03:00:00.000Z' },
    '2026-03-16T03:00:00.000Z',
    { column: 'action', needs_action: ['unavailable'] },
  ],
  [
    'is done when it was fetched and paid',
    fetched,
    '2026-03-13T03:00:00.000Z',
    { needs_action: [], late: false },
  ],
  [
    'shows that less was paid than it cost, however long ago it was fetched',
    { ...fetched, paid_minor: 65_000, balance_minor: 65_000 },
    '2026-05-26T03:00:00.000Z',
    { column: 'action', needs_action: ['bill_unbalanced'] },
  ],
  [
    'is done when what wasn’t paid has come back',
    { ...fetched, paid_minor: 65_000 },
    '2026-03-13T03:00:00.000Z',
    { needs_action: [] },
  ],
])('a preorder %s', (_, row, now, place) => {
  expect(preorderPlace({ ...ordered, ...row }, now, 7 * 60)).toMatchObject(place);
});
