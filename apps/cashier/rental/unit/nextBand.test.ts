import { expect, test } from 'vitest';
import { at } from '../../../../packages/domain/src/rental/clock/priceWindow.fixture';
import { aCategory, aConfig, aKelas } from '../../../../packages/domain/src/rental/config.fixture';
import { clock } from '../../../../packages/domain/src/rental/session/record.fixture';
import { nextBand } from './nextBand';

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
  expect(nextBand(hall(crossing), 'T1', clock(now), isMember)).toEqual(expected);
});
