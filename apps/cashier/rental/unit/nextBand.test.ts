/*
 * Checks at which moment and price nextBand announces a change of the hourly price, and when it
 * answers null. The first test runs over one day cut into three tariffs, the second over windows
 * that differ by weekday.
 */
import { expect, test } from 'vitest';
import { at } from '../../../../packages/domain/src/rental/clock/priceWindow.fixture';
import { aCategory, aConfig, aKelas } from '../../../../packages/domain/src/rental/config.fixture';
import { clock } from '../../../../packages/domain/src/rental/session/record.fixture';
import { nextBand } from './nextBand';

/**
 * The evening's member price equals the day price, so for a member nothing changes at 17:00.
 */
const windows = [
  at('10:00-17:00', { price_per_hour: 30_000 }),
  at('17:00-22:00', { price_per_hour: 50_000, member_price_per_hour: 30_000 }),
  at('22:00-10:00', { price_per_hour: 50_000 }),
];
const hall = (crossing_mode = 'split') =>
  aConfig({ categories: [aCategory({ crossing_mode })], kelas: [aKelas({ windows })] });

test.each([
  ['the evening', '15:30', false, 'split', { at: clock('17:00'), perHour: 50_000 }],
  ['an evening that costs members no more', '15:30', true, 'split', null],
  ['a night at the same price', '20:00', false, 'split', null],
  ['one who keeps the price of the start', '15:30', false, 'start', null],
  ['an evening that is far away', '10:30', false, 'split', null],
])('says when an hour costs something else: %s', (_what, now, isMember, crossing, expected) => {
  // From 15:30 the evening is 90 minutes off and is announced. From 10:30 it is six and a half
  // hours off, beyond the six that nextBand looks ahead. From 20:00 the turn at 22:00 is near
  // enough, but the price stays 50_000.
  expect(nextBand(hall(crossing), 'T1', clock(now), isMember)).toEqual(expected);
});

test.each([
  ['calendar_day', { at: clock('24:00'), perHour: 30_000 }],
  ['start_day', null],
])('a cheaper day begins at midnight, in the midst of a tariff: %s', (midnight_mode, expected) => {
  const [saturday, sunday] = [32, 64];
  // Both windows turn at 10:00, twelve hours after 22:00 and too far to count. So a change at
  // 24:00 can come only from the midnight that nextBand adds to the window edges.
  const days = [
    at('10:00-10:00', { days: saturday, price_per_hour: 50_000 }),
    at('10:00-10:00', { days: sunday, price_per_hour: 30_000 }),
  ];
  const categories = [aCategory({ crossing_mode: 'split', midnight_mode })];
  const config = aConfig({ categories, kelas: [aKelas({ windows: days })] });
  expect(nextBand(config, 'T1', clock('22:00'), false)).toEqual(expected);
});
