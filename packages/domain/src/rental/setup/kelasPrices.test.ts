/*
 * Checks how following and member offsets turn into prices, and which rules are refused. The first
 * test resolves a follower together with its leader and reads the prices back as pairs; the table
 * then feeds in rule sets that must throw.
 */
import { expect, test } from 'vitest';
import { aWindow } from '../session.fixture.ts';
import { type RentalKelasRules, rentalResolveKelasPrices } from './kelasPrices.ts';

const leader = {
  id: 'reguler',
  windows: [aWindow('Siang', 40_000, 10, 17), aWindow('Malam', 50_000, 17, 2)],
};

function pricesOf(kelas: RentalKelasRules | undefined) {
  return kelas?.windows.map((window) => [window.pricePerHour, window.memberPricePerHour]);
}

// Siang becomes 40,000 + 20,000 = 60,000, and 55,000 for members. Malam is typed by hand and keeps
// 99,000, yet its member price is still derived. Subuh has no matching slot in the leader, so its
// own 30,000 stays.
test('a class follows another slot by slot, and members pay less than that', () => {
  const vip = {
    id: 'vip',
    followsKelasId: 'reguler',
    followsOffset: 20_000,
    memberOffset: 5_000,
    windows: [
      aWindow('Siang', 1, 10, 17),
      { ...aWindow('Malam', 99_000, 17, 2), priceManual: true },
      { ...aWindow('Subuh', 30_000, 2, 6), memberManual: true, memberPricePerHour: 29_000 },
      aWindow('Tutup', 0, 6, 10, { kind: 'closed' }),
    ],
  };
  // The follower comes first on purpose: its leader has to be resolved on demand, while the result
  // keeps the given order.
  const [resolved, regular] = rentalResolveKelasPrices([vip, { ...leader, memberOffset: 10_000 }]);
  expect(pricesOf(resolved)).toEqual([
    [60_000, 55_000],
    [99_000, 94_000],
    [30_000, 29_000],
    [0, null],
  ]);
  expect(pricesOf(regular)).toEqual([
    [40_000, 30_000],
    [50_000, 40_000],
  ]);
  // The windows are copied before prices are written, so the caller's placeholder price is
  // untouched.
  expect(vip.windows[0]?.pricePerHour).toBe(1);
});

// The last two rows miss by one rupiah: 40,000 − 40,001 is below zero, while zero itself is
// allowed.
test.each<[string, RentalKelasRules[]]>([
  [
    'a circle',
    [
      { ...leader, followsKelasId: 'vip' },
      { id: 'vip', windows: [], followsKelasId: 'reguler' },
    ],
  ],
  ['a class that is gone', [{ ...leader, followsKelasId: 'vip' }]],
  ['members who pay more', [{ ...leader, memberOffset: -1 }]],
  ['members who get paid', [{ ...leader, memberOffset: 40_001 }]],
  [
    'a price below nothing',
    [leader, { ...leader, id: 'vip', followsKelasId: 'reguler', followsOffset: -40_001 }],
  ],
])('%s makes no price list', (_, kelas) => {
  expect(() => rentalResolveKelasPrices(kelas)).toThrow('rental_config_invalid');
});
