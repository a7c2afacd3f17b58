import { localDate } from '@meradin/domain/schedule/localDate';
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import { Id, IdOf, Nullable, Time } from '@meradin/wire/fields';
import { Day, ExpiryRow } from '@meradin/wire/stock/inventory';
import Type from 'typebox';
import { quantityText } from '../bills/lines.ts';
import type { Db } from '../core/store/store.ts';
import { type RowOf, table } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';

/** Goods that came together and expire together. */
export const stockBatches = table(
  'stock_batches',
  Type.Object({
    id: Id,
    outlet_id: IdOf('outlets'),
    item_variant_id: IdOf('item_variants'),
    batch_code: Type.String(),
    expiry_date: Nullable(Day),
    quantity_remaining: ExpiryRow.properties.available_qty,
    /** What guests have taken of it, or went into something, may come back. */
    quantity_sold: ExpiryRow.properties.available_qty,
    /** What the last count missed, or was thrown away since: the next one may find it after all. */
    quantity_missed: Nullable(ExpiryRow.properties.available_qty),
    /** What was past its last day when somebody threw it away: no count finds that again. */
    quantity_expired: Nullable(ExpiryRow.properties.available_qty),
    received_at: Time,
    updated_at: Time,
  }),
  {
    gone: ['unit_cost_micros'],
    indexes: [
      ['outlet_id', 'expiry_date'],
      ['outlet_id', 'item_variant_id'],
    ],
  },
);
export type BatchRow = RowOf<typeof stockBatches>;

interface Shelf {
  outlet_id: string;
  item_variant_id: string;
}

export interface BatchPart {
  batch: BatchRow;
  quantity: number;
}

/** The outlet's own day: it may be tomorrow there already. */
export const dayAt = (db: Db, outletId: string, at: string): string =>
  localDate(Date.parse(at), utcOffsetOf(db.get(outlets, outletId)));

/** More of the same batch joins what is left of it. Answers its id. */
export function addToBatch(
  db: Db,
  shelf: Shelf,
  about: Pick<BatchRow, 'batch_code' | 'expiry_date' | 'received_at'>,
  quantity: number,
): string {
  const { outlet_id, item_variant_id } = shelf;
  const { batch_code, expiry_date, received_at } = about;
  const known = db.first(stockBatches, { outlet_id, item_variant_id, batch_code, expiry_date });
  if (known) {
    const quantity_remaining = quantityText(Number(known.quantity_remaining) + quantity);
    return db.update(stockBatches, known.id, { quantity_remaining }).id;
  }
  const quantity_remaining = quantityText(quantity);
  const added = db.insert(stockBatches, {
    outlet_id,
    item_variant_id,
    batch_code,
    expiry_date,
    received_at,
    quantity_remaining,
    quantity_sold: '0',
  });
  return added.id;
}

/** More or fewer had come with a delivery. */
export function changeBatch(
  db: Db,
  { outlet_id, item_variant_id, at, batch_id }: Shelf & { at: string; batch_id: string | null },
  by: number,
): void {
  // Deliveries of versions before don't say which it was.
  const batch = batch_id
    ? db.find(stockBatches, batch_id)
    : db.first(stockBatches, { outlet_id, item_variant_id, received_at: at });
  if (!batch) return;
  const left = Math.max(0, Number(batch.quantity_remaining) + by);
  db.update(stockBatches, batch.id, { quantity_remaining: quantityText(left) });
}

const leftOf = (db: Db, { outlet_id, item_variant_id }: Shelf): BatchRow[] =>
  db.where(
    stockBatches,
    `outlet_id = :outlet AND item_variant_id = :size AND CAST(quantity_remaining AS REAL) > 0
     ORDER BY expiry_date IS NULL, expiry_date, received_at`,
    { outlet: outlet_id, size: item_variant_id },
  );

/** What expires first goes first. Only waste is taken from what has expired: nobody sells that. */
export function takeFromBatches(
  db: Db,
  shelf: Shelf & { at: string; kind: string; batch_id?: string | null | undefined },
  quantity: number,
): BatchPart[] {
  const batches = leftOf(db, shelf);
  if (batches.length === 0) return [];
  const today = dayAt(db, shelf.outlet_id, shelf.at);
  const isExpired = ({ expiry_date }: BatchRow) => expiry_date !== null && expiry_date < today;
  const isWaste = shelf.kind === 'waste';
  const rank = (batch: BatchRow) => (batch.id === shelf.batch_id ? 0 : isExpired(batch) && !isWaste ? 2 : 1);
  batches.sort((a, b) => rank(a) - rank(b));
  const isMissed = isWaste || shelf.kind === 'adjustment';
  const mayComeBack = shelf.kind === 'sold' || shelf.kind === 'production_out';
  return take(db, batches, quantity, (batch) =>
    mayComeBack
      ? 'quantity_sold'
      : isWaste && isExpired(batch)
        ? 'quantity_expired'
        : isMissed && 'quantity_missed',
  );
}

type Kept = 'quantity_sold' | 'quantity_missed' | 'quantity_expired';

/** `keptAs`: from where it may come back. */
function take(
  db: Db,
  batches: readonly BatchRow[],
  quantity: number,
  keptAs: (batch: BatchRow) => Kept | false,
): BatchPart[] {
  let missing = quantity;
  const parts: BatchPart[] = [];
  for (const batch of batches) {
    const taken = Math.min(missing, Number(batch.quantity_remaining));
    if (taken <= 0) break;
    missing -= taken;
    parts.push({ batch, quantity: taken });
    const kept = keptAs(batch);
    db.update(stockBatches, batch.id, {
      quantity_remaining: quantityText(Number(batch.quantity_remaining) - taken),
      ...(kept && { [kept]: quantityText(Number(batch[kept] ?? 0) + taken) }),
    });
  }
  return parts;
}

/** What a guest brings back is most likely of the batch that was sold from last. */
export function returnToBatches(
  db: Db,
  { outlet_id, item_variant_id }: Shelf,
  quantity: number,
): BatchPart[] {
  let back = quantity;
  const parts: BatchPart[] = [];
  for (const batch of db.list(stockBatches, { outlet_id, item_variant_id }, { order: '-updated_at' })) {
    const returned = Math.min(back, Number(batch.quantity_sold));
    if (returned <= 0) continue;
    back -= returned;
    parts.push({ batch, quantity: returned });
    db.update(stockBatches, batch.id, {
      quantity_remaining: quantityText(Number(batch.quantity_remaining) + returned),
      quantity_sold: quantityText(Number(batch.quantity_sold) - returned),
    });
  }
  return parts;
}

/** The batches can't hold more than there is. */
export function fitBatches(db: Db, shelf: Shelf, onShelf: number): void {
  const batches = leftOf(db, shelf);
  const held = batches.reduce((sum, { quantity_remaining }) => sum + Number(quantity_remaining), 0);
  take(db, batches, held - Math.max(0, onShelf), () => false);
}

/** It wasn't thrown away after all. */
export function undoWasted(db: Db, shelf: Shelf, { onShelf, back }: { onShelf: number; back: number }): void {
  const { outlet_id, item_variant_id } = shelf;
  let left = back;
  for (const batch of db.list(stockBatches, { outlet_id, item_variant_id }, { order: '-updated_at' })) {
    const returned = Math.max(0, Math.min(left, Number(batch.quantity_expired ?? 0)));
    if (returned === 0) continue;
    left -= returned;
    db.update(stockBatches, batch.id, {
      quantity_remaining: quantityText(Number(batch.quantity_remaining) + returned),
      quantity_expired: quantityText(Number(batch.quantity_expired) - returned),
    });
  }
  if (left !== 0) countBatches(db, shelf, { onShelf, found: left });
}

/**
 * Whoever counts more than was known has found what the count before had missed, with its days: the last taken first. Once
 * nothing more is found, the rest is gone for good.
 */
export function countBatches(
  db: Db,
  { outlet_id, item_variant_id }: Shelf,
  { onShelf, found }: { onShelf: number; found: number },
): void {
  const missed = db
    .list(stockBatches, { outlet_id, item_variant_id })
    .filter(({ quantity_missed }) => Number(quantity_missed) > 0);
  const latestFirst = missed.sort((a, b) => ((a.expiry_date ?? '~') < (b.expiry_date ?? '~') ? 1 : -1));
  let back = found;
  for (const { id, quantity_missed, quantity_remaining } of latestFirst) {
    const returned = Math.max(0, Math.min(back, Number(quantity_missed)));
    back -= returned;
    db.update(stockBatches, id, {
      quantity_remaining: quantityText(Number(quantity_remaining) + returned),
      quantity_missed: found > 0 ? quantityText(Number(quantity_missed) - returned) : null,
    });
  }
  const batches = leftOf(db, { outlet_id, item_variant_id });
  const held = batches.reduce((sum, { quantity_remaining }) => sum + Number(quantity_remaining), 0);
  take(db, batches, held - Math.max(0, onShelf), () => 'quantity_missed');
}
