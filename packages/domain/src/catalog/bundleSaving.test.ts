/*
 * Checks what a package saves against buying its cheapest contents one by one.
 */
import { expect, test } from 'vitest';
import { bundleSaving } from './bundleSaving.ts';

const slot = (minPick: number, ...options: [price: number, upcharge?: number][]) => ({
  minPick,
  options: options.map(([basePriceMinor, upchargeMinor = 0]) => ({ basePriceMinor, upchargeMinor })),
});
const drink = slot(1, [38_000, 6_000], [32_000]);
const bread = slot(1, [26_000]);

// Drink and bread cost 32.000 + 26.000 = 58.000, which is 13.000 above the package. With only the
// dearer drink it is 64.000 - 45.000 - 6.000, again 13.000. Cakes for 32.000 would give a negative
// saving, which is cut to 0.
test.each([
  ['the cheapest drink with the only bread', [drink, bread], { singles: 58_000, saving: 13_000 }],
  [
    'an extra charge that nobody gets around',
    [slot(1, [38_000, 6_000]), bread],
    { singles: 64_000, saving: 13_000 },
  ],
  [
    'two different cakes, not one of them twice',
    [slot(2, [30_000], [12_000], [20_000])],
    { singles: 32_000, saving: 0 },
  ],
  ['what may be left out', [drink, bread, slot(0, [10_000])], { singles: 58_000, saving: 13_000 }],
  ['too little to choose from', [drink, slot(2, [26_000])], null],
  ['nothing in it', [], null],
])('a package for 45.000 with %s', (_, slots, expected) => {
  expect(bundleSaving(slots, 45_000)).toEqual(expected);
});
