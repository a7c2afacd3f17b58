import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import type { OldPieces } from '@meradin/wire/stock/inventory';
import { changeItem, items, itemVariants, type VariantRow } from '../catalog/itemRows.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { addToBatch, fitBatches } from './batches.ts';
import { bookCount, bookMove, changeMoves, levelOf, stockMoves } from './ledger.ts';
import { revalue } from './revalue.ts';
import { addSerial, serialBy } from './serials.ts';

/** More can't be kept to the last digit. */
export const MOST = 1e12;

export interface Goods {
  item_variant_id: string;
  /** In the unit that the stock is kept in. */
  quantity: number;
  /** Of one of them; 0 for what was free, null for what nobody knows. */
  unit_cost_micros: number | null;
  /** Of what is counted in them beside its weight. */
  pieces?: string | undefined;
  settle?: OldPieces | undefined;
  batch_code?: string | undefined;
  expiry_date?: string | undefined;
  serials?: readonly string[] | undefined;
}

type Shelf = Pick<Parameters<typeof addSerial>[1], 'outlet_id' | 'item_variant_id'>;

/** Puts what a supplier has brought on the shelf. */
export function receiveGoods(
  { db, now, publish }: BusinessCall,
  { id, outlet_id }: { id: string; outlet_id: string },
  goods: readonly Goods[],
): void {
  const costs = goods.filter((each) => receiveOne(db, each, { source_id: id, outlet_id, at: now }));
  publish(outlet_id, { kind: 'stock_changed' });
  if (costs.length > 0) publish(null, { kind: 'catalog_changed' });
}

/** Answers whether the goods cost something else than before. */
function receiveOne(
  db: Db,
  goods: Goods,
  { outlet_id, ...receipt }: { source_id: string; outlet_id: string; at: string },
): boolean {
  const { quantity, unit_cost_micros } = goods;
  const size = db.get(itemVariants, goods.item_variant_id);
  const batch_code = goods.batch_code?.trim();
  // Goods without a batch would never show up as expired.
  const { tracks_batches, tracks_serials } = db.get(items, size.item_id);
  if (tracks_batches && !batch_code) refuse(422, 'batch_code_required');
  if (quantity >= MOST || !Number.isSafeInteger(unit_cost_micros ?? 0)) refuse(422, 'stock_quantity_invalid');
  const shelf = { outlet_id, item_variant_id: size.id };
  const cost_source = unit_cost_micros === null ? 'none' : 'last_purchase';
  const { pieces, settle } = goods;
  if (settle) settleOld(db, shelf, settle, receipt);
  const came = { kind: 'received' as const, quantity, ...(pieces && { pieces: Number(pieces) }) };
  const about = { expiry_date: goods.expiry_date ?? null, received_at: receipt.at };
  const batch_id =
    tracks_batches && batch_code ? addToBatch(db, shelf, { ...about, batch_code }, quantity) : undefined;
  bookMove(db, { ...shelf, ...receipt, ...came, unit_cost_micros, cost_source, batch_id });
  priceSoldBefore(db, { ...shelf, at: receipt.at }, { was: null, now: unit_cost_micros || null });
  if (batch_id) {
    const level = levelOf(db, shelf);
    // Some of it was sold before it came.
    if (level) fitBatches(db, shelf, Number(level.quantity));
  }
  if (tracks_serials) enterSerials(db, shelf, goods);
  const isNew = keepCost(db, size, unit_cost_micros ?? 0);
  revalue(db, size.id, receipt.at);
  return isNew;
}

/**
 * What was sold before the first delivery with a price cost as much as that one, and follows its corrections. Where somebody
 * has counted, the books know what lay there. Such sales still say that nobody knew their cost, and so does the opening that
 * came with the first one: it costs the same, or its first count would book them once more.
 */
export function priceSoldBefore(
  db: Db,
  { outlet_id, item_variant_id, at }: Shelf & { at: string },
  { was, now }: { was: number | null; now: number | null },
): void {
  if (was === now) return;
  const shelf = { outlet: outlet_id, size: item_variant_id };
  const [past] = db.select<{ began: string | null; known: number }>(
    `SELECT MIN(IIF(kind = 'opening', at, NULL)) AS began, COUNT(*) FILTER (WHERE kind = 'ended'
       OR kind = 'received' AND at < :at AND quantity > 0 AND unit_cost_micros > 0) AS known
     FROM stock_moves WHERE item_variant_id = :size AND kind IN ('opening', 'ended', 'received') AND outlet_id = :outlet`,
    { ...shelf, at },
  );
  if (past!.known > 0) return;
  // Whoever counts a shelf that began with this delivery does so after it.
  const level = past!.began === at ? undefined : levelOf(db, { outlet_id, item_variant_id });
  if (was === null && level && !level.awaits_count) return;
  const until = past!.began && past!.began < at ? past!.began : at;
  const sold = db.select<{ id: string }>(
    `SELECT id FROM stock_moves WHERE outlet_id = :outlet AND item_variant_id = :size AND at < :until AND kind = 'sold'
       AND cost_source = 'none' AND unit_cost_micros IS :was`,
    { ...shelf, until, was },
  );
  // Years of sales.
  db.updateAll(stockMoves, { id: sold.map(({ id }) => id) }, { unit_cost_micros: now });
  // The first count takes from the opening what had been sold of the first delivery, whichever brings the price. What somebody
  // had counted before has a source.
  const began = {
    kind: 'opening',
    at: sold.length > 0 ? until : at,
    source_id: null,
    cost_source: 'none',
  } as const;
  const opening = db.first(stockMoves, { outlet_id, item_variant_id, ...began, unit_cost_micros: was });
  if (opening) changeMoves(db, [{ id: opening.id, unit_cost_micros: now }]);
}

/** Whoever puts new fish into the tank sees whether old ones are left. None of them means that their weight is gone. */
function settleOld(
  db: Db,
  shelf: Shelf,
  { seen_quantity, old_pieces }: OldPieces,
  { at, source_id }: { at: string; source_id: string },
): void {
  const level = levelOf(db, shelf);
  if (!level || Number(level.quantity) !== Number(seen_quantity) || (level.pieces ?? 0) > 0) return;
  const pieces = Number(old_pieces);
  const counted = pieces > 0 ? Number(level.quantity) : 0;
  bookCount(db, { ...shelf, at, source_id, counted, pieces });
}

/** A piece without a number could never be picked at the till, and no number stands on two. */
function enterSerials(db: Db, shelf: Shelf, { serials: given = [], quantity }: Goods): void {
  const numbers = new Set(given.map((serial) => serial.trim()).filter(Boolean));
  if (numbers.size !== quantity) refuse(422, 'serials_count_mismatch');
  for (const serial_no of numbers) {
    const known = serialBy(db, serial_no, shelf.item_variant_id);
    if (known?.status === 'in_stock') refuse(422, 'serial_in_stock', { details: { serial: serial_no } });
    addSerial(db, { ...shelf, serial_no });
  }
}

/** The menu reckons with what was paid last. */
export function keepCost(db: Db, { id, item_id, ...before }: VariantRow, unit_cost_micros: number): boolean {
  const cost = { unit_cost_minor: Math.round(unit_cost_micros / MICROS_PER_RUPIAH), unit_cost_micros };
  const isSame =
    before.unit_cost_minor === cost.unit_cost_minor && before.unit_cost_micros === unit_cost_micros;
  if (unit_cost_micros === 0 || isSame) return false;
  db.update(itemVariants, id, cost);
  const isOnly = db.list(itemVariants, { item_id, archived_at: null }).length === 1;
  changeItem(db, item_id, isOnly ? cost : {});
  return true;
}
