import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { quantityText } from '../bills/lines.ts';
import { itemVariants } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';
import { fitBatches } from './batches.ts';
import { endedShelves } from './endedShelves.ts';
import { isCounted, type LevelRow, levelOf, nextTurn, stockLevels, stockMoves } from './ledger.ts';
import { LATER, movesOf } from './past.ts';
import { heldFor, worthAfter } from './worth.ts';

/**
 * After an item was changed: whatever nobody counts any more is no stock from now on, and what it had cost goes to the
 * goods that are bought as they are used. Its next count is a first one, unless nothing has moved until then.
 */
export function followCounting(db: Db, item_id: string, at: string): void {
  for (const size of db.list(itemVariants, { item_id })) {
    if (isCounted(db, size.id)) resumeShelves(db, size.id, at);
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
    const known = db.find(endedShelves, ended.id)?.level as LevelRow | undefined;
    const since = movesOf(db, ended, LATER);
    const left = since.reduce((left, { quantity }) => left + quantity, -ended.quantity);
    // Whatever came since, or was sold beyond what lay there, says that nobody knows what is left.
    const isOther = since.some(({ kind }) => kind !== 'sold') || (since.length > 0 && left < 0);
    if (!known || isOther || levelOf(db, ended)) continue;
    db.remove(stockMoves, ended.id);
    db.remove(endedShelves, ended.id);
    const pieces = ended.pieces && -ended.pieces;
    const level = db.insert(stockLevels, { ...known, quantity: quantityText(left), pieces, updated_at: at });
    // Also of what turned out meanwhile to have left before it ended.
    const held = { ...level, worth: heldFor(db, level) };
    const worth = worthAfter(db, held, { at: ended.at, micros: 0, cause: 'sold' });
    db.update(stockLevels, level.id, { worth });
    fitBatches(db, level, left);
  }
}
