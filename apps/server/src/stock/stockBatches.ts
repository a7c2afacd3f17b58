/*
 * Answers what is about to expire at an outlet and which batches still hold something, and books
 * what is thrown away. The two reads change nothing and are open to everybody. The write-off
 * checks the quantity against the batch or the whole shelf, books it in the ledger, then writes a
 * movement row that shares its id with that booking.
 */
import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import {
  BatchWriteOff,
  BatchWrittenOff,
  ExpiryQuery,
  ExpiryReport,
  type ExpiryRow,
  StockBatchList,
  StockBatchQuery,
} from '@meradin/wire/stock/inventory';
import { itemVariants } from '../catalog/itemRows.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { allowed } from './allowed.ts';
import { dayAt, stockBatches } from './batches.ts';
import { bookMove, levelOf, stockLevels } from './ledger.ts';
import { nameIn } from './nameIn.ts';
import { stockMovements } from './stockMovements.ts';
import { costNow } from './unitCosts.ts';

const DAY_MS = 86_400_000;

export const stockBatchRoutes = resource('stock_batches', (route) => {
  route.get(
    '/v1/inventory/expiry-report',
    { who: { everybody: 'Whoever finds it throws it away.' }, query: ExpiryQuery, answer: ExpiryReport },
    ({ db, query, now, can }) => {
      // The day is worked out for this outlet, not taken from the server's date. Without
      // within_days the report looks 30 days ahead.
      const rows = expiringAt(db, query.outlet_id, dayAt(db, query.outlet_id, now), query.within_days ?? 30);
      // Everybody may call this route, so what the goods are worth is taken out of each row here
      // unless the caller may see sales reports.
      return { rows: can('report.sales.view') ? rows : rows.map(({ value_minor: _, ...row }) => row) };
    },
  );

  route.get(
    '/v1/inventory/batches',
    {
      who: { everybody: 'Whoever takes the next one looks for its code.' },
      query: StockBatchQuery,
      answer: StockBatchList,
    },
    ({ db, query }) => {
      const rows = db.list(
        stockBatches,
        { outlet_id: query.outlet_id, item_variant_id: query.variant_id },
        { order: 'expiry_date' },
      );
      // The remainder is compared as text: an emptied batch has to be stored as exactly '0' to
      // drop out. Filtering keeps the order, so the batch that expires first stays on top.
      const batches = rows
        .filter(({ quantity_remaining }) => quantity_remaining !== '0')
        .map(({ id, batch_code, expiry_date, quantity_remaining, received_at }) => ({
          id,
          batch_code,
          expiry_date,
          quantity_remaining,
          received_at,
        }));
      return { batches };
    },
  );

  route.post(
    '/v1/inventory/batches/write-off',
    { who: { asks: 'inventory.adjust' }, body: BatchWriteOff, answer: BatchWrittenOff },
    (call) => {
      const { db, body, user, now, publish } = call;
      const { outlet_id, batch_id, note } = body;
      const approver_user_id = allowed(call, outlet_id);
      const { id: item_variant_id } = db.get(itemVariants, body.item_variant_id);
      const shelf = { outlet_id, item_variant_id };
      const batch = batch_id === undefined ? undefined : db.get(stockBatches, batch_id);
      // A batch of another outlet or variant gets the same answer as one that doesn't exist.
      // Otherwise the move would take from one shelf and name a batch of another.
      if (batch && (batch.outlet_id !== outlet_id || batch.item_variant_id !== item_variant_id)) {
        refuse(404, 'not_found');
      }
      // Without a batch the whole shelf is the limit, and a shelf that has no level yet counts as
      // 0.
      const left = Number(
        (batch ?? { quantity_remaining: levelOf(db, shelf)?.quantity }).quantity_remaining ?? 0,
      );
      // With 250.5 left, asking for 250 or 251 takes 250.5 and empties the batch. With 250 left,
      // 251 stays 251 and is refused below.
      const asked = Number(body.quantity);
      // People weigh whole grams, and what is left of a batch may end in half a one.
      const quantity = Math.abs(asked - left) < 1 && !Number.isInteger(left) ? left : asked;
      if (quantity <= 0) refuse(422, 'stock_quantity_invalid');
      if (quantity > left) refuse(422, 'batch_has_less', { details: { left } });
      // One id ties the ledger move, the movement row and the answer together.
      const id = crypto.randomUUID();
      bookMove(db, { ...shelf, at: now, kind: 'waste', quantity: -quantity, source_id: id, batch_id });
      const isExpired = batch?.expiry_date && batch.expiry_date <= dayAt(db, outlet_id, now);
      db.insert(stockMovements, {
        id,
        ...shelf,
        movement_type: 'waste',
        delta: String(-quantity),
        note,
        ...(isExpired && { reason: 'kedaluwarsa' }),
        user_id: user.id,
        approver_user_id,
        moved_at: now,
      });
      publish(outlet_id, { kind: 'stock_changed' });
      return { waste_id: id };
    },
  );
});

/**
 * What the query itself can give: the names are still in their stored form, and the days and the
 * expired flag are worked out afterwards.
 */
interface StoredRow extends Omit<ExpiryRow, 'item_name' | 'days_to_expiry' | 'expired'> {
  item_names: string;
}

function expiringAt(db: Db, outletId: string, today: string, withinDays: number): ExpiryRow[] {
  // There is no lower bound, so what expired long ago is listed too, while a batch without a date
  // never matches. Quantities are stored as text and need the cast to be compared as numbers.
  const rows = db.select<StoredRow>(
    `SELECT batch.id, batch.item_variant_id, items.name_localized AS item_names, COALESCE(size.sku, '') AS sku,
       batch.batch_code, batch.expiry_date, batch.quantity_remaining AS available_qty
     FROM stock_batches AS batch
     JOIN item_variants AS size ON size.id = batch.item_variant_id
     JOIN items ON items.id = size.item_id
     WHERE batch.outlet_id = :outlet AND CAST(batch.quantity_remaining AS REAL) > 0
       AND batch.expiry_date <= date(:today, :within)
     ORDER BY batch.expiry_date`,
    { outlet: outletId, today, within: `+${withinDays} days` },
  );
  // Several batches may be of one variant, so each cost is looked up once for all of them.
  const sizes = [...new Set(rows.map(({ item_variant_id }) => item_variant_id))];
  const costOf = new Map(
    db
      .list(stockLevels, { outlet_id: outletId, item_variant_id: sizes })
      .map((level) => [level.item_variant_id, costNow(db, level, level).unit_cost_micros]),
  );
  return rows.map(({ item_names, ...row }) => {
    // Both sides are calendar days, so the result is 0 for today and -1 for yesterday.
    const days = Math.round((Date.parse(row.expiry_date) - Date.parse(today)) / DAY_MS);
    // As much as is lost when somebody throws it away.
    const value = ((costOf.get(row.item_variant_id) ?? 0) * Number(row.available_qty)) / MICROS_PER_RUPIAH;
    // With 3 left at 12,000 rupiah each, value_minor is 36,000. A value that rounds to 0 is left
    // out, so goods without a known cost don't appear as worth nothing.
    return {
      ...row,
      item_name: nameIn(item_names),
      value_minor: Math.round(value) || undefined,
      days_to_expiry: days,
      expired: days < 0,
    };
  });
}
