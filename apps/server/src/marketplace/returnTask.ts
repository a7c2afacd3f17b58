/*
 * Works out, per order line, what a shop still has to record about a returned parcel, with the
 * cost and price of one unit beside it. openReturn decides whether there is anything to ask and
 * only then calls returnTask, which takes costs from the 'sold' stock moves whose source_id is the
 * line's id.
 */
import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import type { ReturnTask } from '@meradin/wire/marketplace/marketplaceOrders';
import type { Db } from '../core/store/store.ts';
import { type StockMove, stockMoves } from '../stock/ledger.ts';
import type { ReadLine } from './readOrders.ts';
import type { MarketplaceOrderRow } from './rows.ts';

/** What came back of an order, and what nobody has written down yet. */
export function returnTask(db: Db, { id }: MarketplaceOrderRow, lines: readonly ReadLine[]): ReturnTask {
  const moves = db.list(stockMoves, { source_id: lines.map((line) => line.id), kind: 'sold' });
  return {
    id,
    lines: lines.map((line) => ({
      line_id: line.id,
      name: line.name,
      title: line.title,
      quantity: line.units,
      recorded: line.returned,
      ...costOf(moves.filter(({ source_id, quantity }) => source_id === line.id && quantity < 0)),
      unit_sold_minor: line.unit_price_minor,
    })),
  };
}

/** Only while something is left to say. */
export function openReturn(
  db: Db,
  order: MarketplaceOrderRow,
  lines: readonly ReadLine[],
): ReturnTask | undefined {
  return lines.some((line) => unsaid(line) > 0) ? returnTask(db, order, lines) : undefined;
}

/**
 * Of 3 units with 1 good and 1 damaged, 1 is still unsaid.
 */
export const unsaid = ({ units, returned }: ReadLine): number =>
  units - returned.good - returned.damaged - returned.not_returned;

/** As it was when the parcel left. Missing where nobody knew it. */
function costOf(taken: readonly StockMove[]): { unit_cost_minor?: number } {
  // One move without a cost leaves the whole sum unknown, so no partial figure is given.
  if (taken.length === 0 || taken.some(({ unit_cost_micros }) => unit_cost_micros === null)) return {};
  // Taken quantities are negative, hence the minus. With source_quantity 2, moves of -2 at 5 and
  // -4 at 3 add up to 1 × 5 + 2 × 3 = 11 micros per unit.
  const micros = taken.reduce(
    (sum, { quantity, source_quantity, unit_cost_micros }) =>
      sum + (-quantity / source_quantity!) * unit_cost_micros!,
    0,
  );
  return { unit_cost_minor: Math.round(micros / MICROS_PER_RUPIAH) };
}
