import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { quantityText } from '../bills/lines.ts';
import { type ItemRow, items, itemVariants, type VariantRow } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';
import { fitBatches } from './batches.ts';
import { endedShelves } from './endedShelves.ts';
import { type LevelRow, nextTurn, type StockMove, stockLevels, stockMoves } from './rows.ts';
import { worthAfter } from './worth.ts';

const isCounted = (item: ItemRow, { archived_at }: Pick<VariantRow, 'archived_at'>): boolean =>
  item.is_inventory_tracked === true && !item.archived_at && !archived_at;

/**
 * After an item was changed: whatever nobody counts any more is no stock from now on, and what it had cost goes to the
 * goods that are bought as they are used. Its next count is a first one, unless nothing has moved until then.
 */
export function followCounting(db: Db, item_id: string, at: string): void {
  const item = db.get(items, item_id);
  for (const size of db.list(itemVariants, { item_id })) {
    if (isCounted(item, size)) resumeShelves(db, size.id, at);
    else for (const level of db.list(stockLevels, { item_variant_id: size.id })) endShelf(db, level, at);
  }
}

function endShelf(db: Db, level: LevelRow, at: string): void {
  const { id, outlet_id, item_variant_id, pieces, worth } = level;
  const quantity = Number(level.quantity);
  const ended = db.insert(stockMoves, {
    outlet_id,
    item_variant_id,
    at,
    turn: nextTurn(),
    kind: 'ended',
    quantity: -quantity,
    pieces: pieces === null ? null : -pieces,
    counted: 0,
    unit_cost_micros: quantity === 0 ? null : Math.round(((worth ?? 0) * MICROS_PER_RUPIAH) / quantity),
    cost_source: 'wac',
  });
  db.insert(endedShelves, { id: ended.id, level: { ...level } });
  db.remove(stockLevels, id);
}

function resumeShelves(db: Db, item_variant_id: string, at: string): void {
  for (const ended of db.list(stockMoves, { item_variant_id, kind: 'ended' })) {
    const since = db.where(
      stockMoves,
      'outlet_id = :outlet AND item_variant_id = :size AND (at > :at OR (at = :at AND turn > :turn))',
      { outlet: ended.outlet_id, size: item_variant_id, at: ended.at, turn: ended.turn },
    );
    const known = db.find(endedShelves, ended.id);
    const sold = -since.reduce((sum, { quantity }) => sum + quantity, 0);
    // Whatever came since, or was sold beyond what lay there, says that nobody knows what is left.
    const isOther = since.some(({ kind }) => kind !== 'sold') || (since.length > 0 && sold > -ended.quantity);
    if (!known || isOther) continue;
    db.remove(stockMoves, ended.id);
    db.remove(endedShelves, ended.id);
    const level = db.insert(stockLevels, { ...(known.level as unknown as LevelRow), updated_at: at });
    takeLateMoves(db, level, { ...ended, quantity: ended.quantity + sold });
  }
}

/** What has left since the end, such as from an open bill, or turned out meanwhile to have left before it. */
function takeLateMoves(db: Db, level: LevelRow, { outlet_id, item_variant_id, ...ended }: StockMove): void {
  const quantity = quantityText(-ended.quantity);
  if (quantity === level.quantity) return;
  const [late] = db.select<{ micros: number }>(
    `SELECT TOTAL(quantity * unit_cost_micros) AS micros FROM stock_moves
     WHERE outlet_id = :outlet AND item_variant_id = :size AND created_at > :ended`,
    { outlet: outlet_id, size: item_variant_id, ended: ended.created_at },
  );
  const pieces = ended.pieces === null ? null : -ended.pieces;
  const left = db.update(stockLevels, level.id, { quantity, pieces });
  const worth = worthAfter(db, left, { at: ended.at, micros: late!.micros, cause: 'sold' });
  db.update(stockLevels, level.id, { worth });
  fitBatches(db, level, Number(quantity));
}
