/*
 * Starts counting a weighed item in pieces as well, and ends it when the item no longer qualifies.
 * The route stores the label on the item, then books a first count of pieces and weight for each
 * outlet named. followDualUnit goes the other way after a change of the item, and clears the
 * pieces from the ledger.
 */
import { gramsPerUnit } from '@meradin/domain/stock/dualUnit';
import { DualUnitStart } from '@meradin/wire/catalog/dualUnit';
import { quantityText } from '../bills/lines.ts';
import { changeItem, type ItemRow, items, itemVariants } from '../catalog/itemRows.ts';
import { menuRoutes } from '../catalog/menuRoutes.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { allowed } from './allowed.ts';
import { bookCount, forgetPieces, levelOf } from './ledger.ts';
import { weightOf } from './pieces.ts';
import { stockUnitOf } from './recipes/ingredients.ts';
import { stockMovements } from './stockMovements.ts';

const canHaveBoth = (item: ItemRow) =>
  gramsPerUnit(stockUnitOf(item)) !== null && item.is_inventory_tracked === true;

export const dualUnitRoutes = menuRoutes('dual_units', (route) => {
  route.post(
    '/v1/items/:item_id/dual-unit',
    { who: { can: 'menu.item.edit' }, body: DualUnitStart },
    (call) => {
      const { db, body, params, user, now, publish } = call;
      const item = db.get(items, params.item_id);
      if (!canHaveBoth(item)) refuse(422, 'dual_unit_needs_weight');
      // Settings that are already there survive; only the label is replaced.
      changeItem(db, item.id, { dual_unit: { ...item.dual_unit, label: body.label.trim() } });

      for (const { outlet_id, item_variant_id, quantity, ...there } of body.outlets) {
        const approver_user_id = allowed(call, outlet_id);
        const { id } = db.get(itemVariants, item_variant_id);
        const shelf = { outlet_id, item_variant_id: id };
        const pieces = Number(there.pieces);
        const known = Number(levelOf(db, shelf)?.quantity ?? 0);
        // A weight that was stated wins, then what the books hold, and only an empty shelf is
        // reckoned from the pieces. With 4.2 kg booked and 3 pieces found, the weight stays 4.2.
        const counted = quantity ?? (known > 0 ? known : weightOf(db, id, pieces, undefined));
        const delta = bookCount(db, { ...shelf, at: now, pieces, counted: Number(counted) });
        db.insert(stockMovements, {
          ...shelf,
          movement_type: 'count_correction',
          delta: quantityText(delta),
          user_id: user.id,
          approver_user_id,
          moved_at: now,
        });
        publish(outlet_id, { kind: 'stock_changed' });
      }
    },
  );
});

/** After a change of the item: what is no longer weighed or counted has no pieces beside its weight. */
export function followDualUnit(db: Db, before: ItemRow, changed: ItemRow): void {
  // An item whose dual_unit is undefined has nothing to lose.
  const isLost = changed.dual_unit !== undefined && !canHaveBoth(changed);
  if (before.dual_unit && (isLost || !changed.dual_unit)) {
    forgetPieces(
      db,
      db.list(itemVariants, { item_id: changed.id }).map(({ id }) => id),
    );
  }
  // Outside the condition above, so that a dual unit set in the very change that rules it out is
  // removed too.
  if (isLost) changeItem(db, changed.id, { dual_unit: null });
}
