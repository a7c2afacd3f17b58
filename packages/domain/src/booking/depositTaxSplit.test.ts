import { expect, test } from 'vitest';
import { depositTaxSplit } from './depositTaxSplit.ts';

const TAXES = { PPN: 10_000, PB1: 0 };

test.each([
  [-50_000, 110_000, { PPN: -4_545 }],
  [55_000, 110_000, { PPN: 5_000 }],
  [500_000, 110_000, { PPN: 10_000 }],
  [5, 110_000, {}],
  [0, 110_000, {}],
  [50_000, 0, {}],
])('a deposit of %i on a total of %i holds %j', (deposit, total, split) => {
  expect(depositTaxSplit(deposit, total, TAXES)).toEqual(split);
});
