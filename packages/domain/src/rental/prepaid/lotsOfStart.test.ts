/*
 * Checks which prepaid lots can pay for a start and in what order they are used up.
 */
import { expect, test } from 'vitest';
import { lotsOfStart, type PrepaidLot } from './lotsOfStart.ts';

const aLot = (lot_id: string, more: Partial<PrepaidLot> = {}): PrepaidLot => ({
  lot_id,
  kelas_id: 'reguler',
  minutes_left: 60,
  reversed: false,
  expires_at: null,
  created_at: 0,
  ...more,
});

test('pays with what expires first, and of that with the oldest', () => {
  // Listed in exactly the reverse of the expected order; "keeps" is the oldest, yet goes last
  // because no expiry sorts as infinitely late.
  const lots = [
    aLot('keeps'),
    aLot('later', { expires_at: 900 }),
    aLot('younger', { expires_at: 500, created_at: 20 }),
    aLot('older', { expires_at: 500, created_at: 10 }),
  ];
  const order = lotsOfStart(lots, 'reguler', 100).map(({ lot_id }) => lot_id);
  expect(order).toEqual(['older', 'younger', 'later', 'keeps']);
});

// Each case spoils one field of a lot that would otherwise pass; an expiry must lie strictly after
// now, so 100 at 100 is out.
test.each([
  ['of another class', { kelas_id: 'vip' }],
  ['used up', { minutes_left: 0 }],
  ['taken back', { reversed: true }],
  ['that expires this very second', { expires_at: 100 }],
])('leaves out time %s', (_what, more) => {
  expect(lotsOfStart([aLot('a', more)], 'reguler', 100)).toEqual([]);
});
