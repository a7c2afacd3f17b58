/*
 * Checks the signs and the order in movementRows: which goods count as lost, and what value the
 * moves leave unexplained.
 */
import { STOCK_MOVEMENT_KINDS } from '@meradin/domain/stock/movementKinds';
import type { StockMovementReport, StockMovementRow } from '@meradin/wire/reports/stockMovement';
import { expect, test } from 'vitest';
import { lostOnly, repricedBy } from './movementRows';

/**
 * The report carries quantities as text and values as numbers.
 */
const figure = (quantity: number, value_minor = 0) => ({ qty: String(quantity), value_minor });

test('what was found again is not lost, and the dearest loss comes first', () => {
  const goods = (item_variant_id: string, moves: StockMovementRow['moves']) =>
    ({ item_variant_id, moves }) as StockMovementRow;
  // 'found' comes to 2 − 2 = 0 and drops out, and 'sold' is no loss at all. 'dear' goes first by
  // its 90,000, though 'many' lost fifty pieces.
  const lost = lostOnly([
    goods('found', { waste: figure(-2, -8_000), adjustment: figure(2, 8_000) }),
    goods('many', { adjustment: figure(-50, -1_000) }),
    goods('dear', { waste: figure(-1, -90_000) }),
    goods('sold', { sold: figure(-9, -90_000) }),
  ]);
  expect(lost.map(({ item_variant_id }) => item_variant_id)).toEqual(['dear', 'many']);
});

test('what moves do not explain is a change of prices', () => {
  // Every kind needs a figure, as repricedBy reads each without a fallback. 26,000 − 30,000 +
  // 6,000 = 2,000.
  const totals = {
    ...(Object.fromEntries(
      STOCK_MOVEMENT_KINDS.map((kind) => [kind, figure(0)]),
    ) as StockMovementReport['totals']),
    opening: figure(10, 30_000),
    sold: figure(-2, -6_000),
    closing: figure(8, 26_000),
  };
  expect(repricedBy({ totals } as StockMovementReport)).toBe(2_000);
});
