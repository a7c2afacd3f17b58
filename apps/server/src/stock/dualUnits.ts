import { gramsPerUnit } from '@meradin/domain/stock/dualUnit';
import { DualUnitChange } from '@meradin/wire/catalog/dualUnit';
import { quantityText } from '../bills/lines.ts';
import { changeItem, type ItemRow, items, itemVariants } from '../catalog/itemRows.ts';
import { menuRoutes } from '../catalog/menuRoutes.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { allowed } from './allowed.ts';
import { bookCount, levelOf, stockLevels } from './ledger.ts';
import { weightOf } from './pieces.ts';
import { stockUnitOf } from './recipes/ingredients.ts';
import { stockMovements } from './stockMovements.ts';

export const dualUnitRoutes = menuRoutes('dual_units', (route) => {
  route.post(
    '/v1/items/:item_id/dual-unit',
    { who: { can: 'menu.item.edit' }, body: DualUnitChange },
    (call) => {
      const { db, body, params, user, now, publish } = call;
      const { client_event_id: _, enabled, outlets: found, ...dual_unit } = body;
      const item = db.get(items, params.item_id);
      if (!enabled) return dropDualUnit(db, item);
      if (!gramsPerUnit(stockUnitOf(item)) || !item.is_inventory_tracked)
        refuse(422, 'dual_unit_needs_weight');
      changeItem(db, item.id, { dual_unit: { ...dual_unit, label: dual_unit.label.trim() } });

      for (const { outlet_id, item_variant_id, quantity, ...there } of found) {
        const approver_user_id = allowed(call, outlet_id);
        const { id } = db.get(itemVariants, item_variant_id);
        const shelf = { outlet_id, item_variant_id: id };
        const pieces = Number(there.pieces);
        const known = Number(levelOf(db, shelf)?.quantity ?? 0);
        const counted = quantity ?? (known > 0 ? known : weightOf(db, id, pieces, undefined));
        const delta = bookCount(db, { ...shelf, at: now, pieces, counted: Number(counted) });
        db.insert(stockMovements, {
          ...{ ...shelf, movement_type: 'count_correction', delta: quantityText(delta) },
          ...{ user_id: user.id, approver_user_id, moved_at: now },
        });
        publish(outlet_id, { kind: 'stock_changed' });
      }
    },
  );
});

/** From now on it is kept by weight alone, or by the piece. */
export function dropDualUnit(db: Db, { id, dual_unit }: ItemRow): void {
  if (!dual_unit) return;
  changeItem(db, id, { dual_unit: null });
  const sizes = db.list(itemVariants, { item_id: id }).map((size) => size.id);
  for (const level of db.list(stockLevels, { item_variant_id: sizes })) {
    db.update(stockLevels, level.id, { pieces: null });
  }
}
