import type { BothFigures } from '@meradin/domain/stock/dualUnit';
import type { DualUnit } from '@meradin/wire/catalog/dualUnit';
import { quantityText } from '../bills/lines.ts';
import { items, itemVariants } from '../catalog/itemRows.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';

/** Undefined for what is kept in one unit. */
function dualUnitOf(db: Db, sizeId: string): DualUnit | undefined {
  const size = db.find(itemVariants, sizeId);
  return size && db.find(items, size.item_id)?.dual_unit;
}

/** What one weighs: by those that are there, else as somebody has set it. 0 where nobody can know. */
export function weightOfOne(dual: DualUnit, { quantity, pieces }: BothFigures): number {
  if (quantity > 0 && pieces > 0) return quantity / pieces;
  return Number(dual.nominal_qty_per_piece ?? 0);
}

type There = { quantity: string | number; pieces: number | null } | undefined;
const bothOf = (there: There): BothFigures => ({
  quantity: Number(there?.quantity ?? 0),
  pieces: there?.pieces ?? 0,
});

/** How many weigh that much, where nobody has counted them; parts of one add up. Null for what is kept in one unit. */
export function piecesIn(
  db: Db,
  {
    item_variant_id: id,
    quantity,
    pieces,
  }: { item_variant_id: string; quantity: number; pieces?: number | null },
  there: There,
): number | null {
  const dual = dualUnitOf(db, id);
  if (!dual) return null;
  const one = weightOfOne(dual, bothOf(there));
  return pieces ?? (one ? Number(quantityText(quantity / one)) : 0);
}

/** What so many weigh, where nobody has weighed them. */
export function weightOf(db: Db, sizeId: string, pieces: number, there: There): number {
  const dual = dualUnitOf(db, sizeId);
  const one = dual ? weightOfOne(dual, bothOf(there)) : 0;
  if (pieces && !one) refuse(422, 'dual_unit_weight_required');
  return Number(quantityText(pieces * one));
}
