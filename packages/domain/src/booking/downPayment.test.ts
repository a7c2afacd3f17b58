import { expect, test } from 'vitest';
import { type BookingDpLine, type BookingDpRule, serviceBookingDPMinimum } from './downPayment.ts';

const FIXED: BookingDpRule = { mode: 'fixed', value: 50_000 };
const PERCENT: BookingDpRule = { mode: 'percent', value: 1_000 };
const NONE: BookingDpRule = { mode: 'none', value: 0 };

test.each<[string, BookingDpRule, BookingDpLine[], number]>([
  ['a percentage is rounded up to a thousand', PERCENT, [{ price_minor: 155_000 }], 16_000],
  [
    'percentages are added before they are rounded',
    PERCENT,
    [{ price_minor: 5_000 }, { price_minor: 5_000 }],
    1_000,
  ],
  ['the outlet amount counts once', FIXED, [{ price_minor: 80_000 }, { price_minor: 80_000 }], 50_000],
  ['nobody pays more than the price', FIXED, [{ price_minor: 30_000 }], 30_000],
  [
    'a service with its own rule leaves the outlet rule',
    FIXED,
    [
      { price_minor: 200_000, dp_mode: 'fixed', dp_value: 20_000 },
      { price_minor: 200_000, dp_mode: 'fixed', dp_value: 20_000 },
      { price_minor: 200_000, dp_mode: 'percent', dp_value: 5_000 },
      { price_minor: 200_000, dp_mode: 'none' },
    ],
    140_000,
  ],
  ['a free service', FIXED, [{ price_minor: 0 }], 0],
  ['no rule', { mode: 'none', value: -1 }, [{ price_minor: 80_000, dp_mode: null }], 0],
])('%s', (_, rule, lines, minimum) => {
  expect(serviceBookingDPMinimum(rule, lines)).toBe(minimum);
});

test.each<[string, BookingDpRule, BookingDpLine[]]>([
  ['a percentage above all', { mode: 'percent', value: 10_001 }, []],
  ['a broken amount', { mode: 'fixed', value: 0.5 }, []],
  ['an unknown mode', NONE, [{ price_minor: 1, dp_mode: 'half' as 'fixed' }]],
  ['a negative price', NONE, [{ price_minor: -1 }, { price_minor: 5 }]],
  ['a total out of reach', NONE, [{ price_minor: 900_000_000_000 }, { price_minor: 1 }]],
])('refuses %s', (_, rule, lines) => {
  expect(() => serviceBookingDPMinimum(rule, lines)).toThrow('booking_dp_invalid');
});
