/*
 * Puts one paid segment after prepaid play on M1 that ends at 3600, and asks at 4000 whether the
 * prepaid time ran out.
 */
import { expect, test } from 'vitest';
import type { RentalSegment } from '../types.ts';
import { prepaidRanOutAt } from './ranOutAt.ts';

const played = (kind: RentalSegment['kind'], unitId: string, from: number, to: number) =>
  ({ kind, unitId, from, to }) as RentalSegment;

// The second segment starts at 5000, later than 4000, so it isn't overrun yet.
test.each([
  ['as they play on', played('paid', 'M1', 3600, 7200), 3600],
  ['not while the rest of a block lies ahead', played('paid', 'M1', 5000, 7200), null],
  ['not for who has moved to a unit where they don’t count', played('paid', 'VIP', 3600, 7200), null],
])('prepaid hours run out %s', (_, next, ranOut) => {
  expect(prepaidRanOutAt({ segments: [played('kuota', 'M1', 0, 3600), next] }, 4000)).toBe(ranOut);
});
