/*
 * Holds the places that name an hourly price to one sum: the start estimate, the current rate, the
 * next band and the rate agreed in a running session. The same prices run once with tax on top and
 * once with tax included.
 */
import { at } from '@meradin/domain/rental/clock/priceWindow.fixture';
import { aCategory, aConfig, aKelas, anOutlet } from '@meradin/domain/rental/config.fixture';
import { aRecord, clock } from '@meradin/domain/rental/session/record.fixture';
import { buildRentalSnapshot } from '@meradin/domain/rental/session/snapshot';
import { expect, test } from 'vitest';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { nextBand } from '../unit/nextBand';
import { startEstimate } from '../unit/startEstimate';
import { agreedRate, paidRateNow, rentalRateNow } from './useRentalTiles';

/**
 * The second window runs past midnight, so the two cover the whole day. It has no member price.
 */
const windows = [
  at('10:00-17:00', { price_per_hour: 110_000, member_price_per_hour: 80_000 }),
  at('17:00-10:00', { price_per_hour: 120_000 }),
];
/**
 * In basis points: 4,000 is 40%, so on top 110,000 becomes 154,000, 80,000 becomes 112,000 and
 * 120,000 becomes 168,000.
 */
const tax = [{ category_id: 'billiard', pajak_hiburan_bp: 4_000, bapenda_confirmed_at: null }];

test.each([
  ['on top', 'exclude', { now: 154_000, member: 112_000, evening: 168_000 }],
  ['in the price', 'include', { now: 110_000, member: 80_000, evening: 120_000 }],
])('an hour is what a bill asks for it, wherever it is named: tax %s', (_, prices_include_tax, sums) => {
  const config = aConfig({
    categories: [aCategory({ prices_include_tax, crossing_mode: 'split' })],
    outlets: [anOutlet({ settings: { pajak_hiburan_collect: true }, tax })],
    kelas: [aKelas({ windows })],
  });
  // Inside the first window, which makes 17:00 the next change of price.
  const nowSec = clock('15:00');
  const record = aRecord({ snapshot: buildRentalSnapshot(config, 'T1', nowSec), startedAt: nowSec });
  const start = { config, tableId: 'T1', nowSec, packageId: null, minutes: 60, prices: {} };
  expect(startEstimate({ ...start, isMember: false })?.total).toBe(sums.now);
  expect(paidRateNow(config, 'T1', nowSec)).toBe(sums.now);
  expect(paidRateNow(config, 'T1', nowSec, true)).toBe(sums.member);
  expect(nextBand(config, 'T1', nowSec, false)).toEqual({ at: clock('17:00'), perHour: sums.evening });
  expect(agreedRate({ record, member_customer_id: null } as RentalSession, nowSec)).toBe(sums.now);
  // The bare price of the window, the same in both cases: tax is never added to this one.
  expect(rentalRateNow(config, 'T1', nowSec)).toBe(110_000);
});
