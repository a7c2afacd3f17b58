import { StockLosses, StockLossQuery } from '@meradin/wire/reports/stockMovement';
import { quantityText } from '../bills/lines.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { namesIn } from '../shift/namesIn.ts';
import { spanOf } from './salesReports.ts';
import { PLACES, placesOf, type SalesSpan } from './soldWithin.ts';
import { ENDED, RECOUNTED } from './stockMovement.ts';

export const stockLossRoutes = resource('stock_losses', (route) => {
  route.get(
    '/v1/reports/stock-losses',
    { query: StockLossQuery, answer: StockLosses, who: { can: 'report.sales.view' }, aside: true },
    (call) => stockLosses(call.db, spanOf(call, call.query), call.query.item_variant_id),
  );
});

interface Row {
  id: string;
  at: string;
  outlet_id: string;
  kind: 'waste' | 'adjustment';
  quantity: number;
  of_dish: 0 | 1;
  reason: string | null;
  note: string | null;
  by_id: string | null;
  approver_id: string | null;
}

/**
 * The moves that the row of these goods is summed up from. Of a count that several people took, whoever counted them did
 * it, and whoever ended it has agreed.
 */
const LOSSES = `WITH ${PLACES}, ${RECOUNTED}, ${ENDED}
SELECT move.id, move.at, move.outlet_id, move.kind, move.quantity,
  move.wasted_with IS NOT NULL AS of_dish,   COALESCE(said.reason, dish.cancel_reason) AS reason, said.note,
  COALESCE(said.user_id, (SELECT entry.user_id FROM stock_count_entries entry
      WHERE entry.stock_count_id = taken.id AND entry.item_variant_id = move.item_variant_id ORDER BY entry.at DESC LIMIT 1),
    receipt.user_id, dish.cancelled_by_user_id) AS by_id,
  COALESCE(said.approver_user_id, taken.approver_user_id, taken.closed_by_user_id, receipt.approver_user_id,
    dish.cancel_approved_by_user_id) AS approver_id
FROM places CROSS JOIN stock_moves move ON move.outlet_id = places.id AND move.item_variant_id = :size
    AND move.at >= places.from_at AND move.at < places.to_at
  LEFT JOIN recounted ON recounted.outlet_id = move.outlet_id AND recounted.item_variant_id = move.item_variant_id
  LEFT JOIN ended ON ended.outlet_id = move.outlet_id AND ended.item_variant_id = move.item_variant_id
  LEFT JOIN stock_movements said ON said.id = move.source_id
  LEFT JOIN stock_counts taken ON taken.id = move.source_id
  LEFT JOIN stock_receipts receipt ON receipt.id = move.source_id
  LEFT JOIN order_items dish ON dish.id = move.wasted_with
WHERE move.kind IN ('waste', 'adjustment') AND move.quantity <> 0 AND move.at > COALESCE(recounted.at, '')
  AND move.at <= COALESCE(ended.at, '9')
ORDER BY move.at DESC, move.turn DESC`;

function stockLosses(db: Db, span: SalesSpan, size: string): StockLosses {
  const nameOf = namesIn(db);
  const rows = db.select<Row>(LOSSES, { places: placesOf(span), size });
  return {
    losses: rows.map(({ quantity, of_dish, reason, note, by_id, approver_id, ...loss }) => {
      const by = nameOf(by_id);
      const approved_by = approver_id === by_id ? '' : nameOf(approver_id);
      return {
        ...loss,
        qty: quantityText(quantity),
        ...(of_dish && { of_dish: true }),
        ...(reason && { reason }),
        ...(note && { note }),
        ...(by && { by }),
        ...(approved_by && { approved_by }),
      };
    }),
  };
}
