/*
 * Tells what a change of an outlet's kind would do, and does it. The GET route counts and lists
 * with the same helpers that the POST route acts on: `unsoldIn` for items that no outlet could
 * sell any more, `sharedGoods` for those that another shop goes on selling. The POST route refuses
 * first and writes afterwards: it archives, takes goods off sale here, notes the former type,
 * switches, and brings back what the outlet had when it last was of the new kind. Items are judged
 * by the outlet's former row, so that work comes before the switch.
 */
import { businessTypeFits } from '@meradin/domain/outlet/businessType';
import {
  ChangedVertical,
  VerticalChange,
  VerticalChangeCheck,
} from '@meradin/wire/onboarding/verticalChange';
import type { Outlet, Vertical } from '@meradin/wire/outlet/outlets';
import { categories } from '../catalog/categories.ts';
import { changeItem, type ItemRow, items, outletChannels } from '../catalog/itemRows.ts';
import { stopSellingAt } from '../catalog/stopSellingAt.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { outletOf, outlets } from '../outlet/outlets.ts';
import { archiveUnsold } from './archiveUnsold.ts';
import { becomeType } from './becomeType.ts';
import { changeBlockers, silentTills } from './changeBlockers.ts';
import { bringBackFormerType, hasBeen, keepFormerType } from './formerTypes.ts';

const who = { can: 'settings.outlet.vertical' } as const;
const path = '/v1/outlets/:outlet_id/vertical-change';

/** Where these are sold. */
const SOLD_BY: Record<string, readonly Vertical[]> = {
  menu_item: ['fnb'],
  bundle: ['fnb'],
  service: ['service'],
  paket: ['service'],
  member: ['service'],
};

export const verticalChangeRoutes = resource('vertical_change', (route) => {
  route.get(path, { who, answer: VerticalChangeCheck }, ({ db, tenantId, params }) => {
    const outlet = db.get(outlets, params.outlet_id);
    // Asked without a target here; the POST asks again and names the chosen kind.
    const blockers = changeBlockers(db, outlet);
    const left = (target: Vertical) => unsoldIn(db, outlet, target).length;
    return {
      vertical: outlet.vertical,
      business_type: outlet.business_type ?? null,
      changeable: blockers.length === 0,
      blockers,
      archive_item_count_by_target: { fnb: left('fnb'), retail: left('retail'), service: left('service') },
      silent_tills: silentTills(db, tenantId, outlet.id),
      shop_categories: categoriesOf(db, sharedGoods(db, outlet)),
    };
  });

  route.post(
    path,
    { who, tells: 'settings_changed', body: VerticalChange, answer: ChangedVertical },
    (call) => {
      const { db, params, now, publish } = call;
      const { vertical, business_type, expected_vertical } = call.body;
      // The row before the change. All checks and the choice of items go by it, and the repeated
      // request has to be met before the stale check, since it still expects the former kind.
      const before = db.get(outlets, params.outlet_id);
      // The answer was lost.
      if (before.vertical === vertical && before.business_type === business_type) {
        return { outlet: outletOf(db, before), archived_items: 0 };
      }
      if (before.vertical !== expected_vertical) {
        refuse(409, 'vertical_change_stale', { current_vertical: before.vertical });
      }
      // Another type within the same kind is refused here too: this route is only for changes of
      // kind.
      if (before.vertical === vertical || !businessTypeFits(business_type, vertical)) {
        refuse(422, 'vertical_mismatch');
      }
      const blockers = changeBlockers(db, before, vertical);
      if (blockers.length > 0) refuse(409, 'vertical_change_blocked', { blockers });

      const unsold = unsoldIn(db, before, vertical);
      archiveUnsold(db, unsold, now);
      const { not_sold = [] } = call.body;
      // Only a shop that becomes 'fnb' is asked what it goes on selling. For other targets the
      // list is empty and `not_sold` has no effect. Goods without a category are picked by a null
      // in it.
      const left = vertical === 'fnb' ? sharedGoods(db, before) : [];
      const leftIds = left
        .filter(({ category_id }) => not_sold.includes(category_id ?? null))
        .map(({ id }) => id);
      for (const id of leftIds) {
        stopSellingAt(db, before.id, id);
        changeItem(db, id);
      }
      // Has to be asked before `becomeType`: afterwards this outlet would itself be the 'fnb' one
      // that the query finds. Goods left out here keep their flags.
      if (isFirstRestaurant(db, before)) {
        // What a shop entered bears neither.
        const asMeals = { apply_pb1: true, apply_service_charge: true };
        for (const { id } of left) if (!leftIds.includes(id)) changeItem(db, id, asMeals);
      }
      // The goods left out are noted with the former type, so that they can be sold here again if
      // the outlet goes back.
      keepFormerType(db, before, now, leftIds);
      const changed = becomeType(
        call,
        before,
        vertical,
        business_type,
        // A café that charges PPN instead of PB1 says so itself.
        vertical === 'fnb' ? { ppn_rate: '0.00' } : { pb1_rate: '0.00', default_service_charge_pct: '0.00' },
      );
      // After `becomeType`, so that rates the outlet had as this kind replace the zeros just set.
      // This may change the row once more, hence the fresh read for the answer.
      bringBackFormerType(db, changed.id, vertical);
      publish(null, { kind: 'catalog_changed' });
      return { outlet: outletOf(db, db.get(outlets, changed.id)), archived_items: unsold.length };
    },
  );
});

/** What nobody of the business could sell any more. Goods are at home everywhere, but those of a shop were its trade. */
function unsoldIn(db: Db, outlet: Outlet, target: Vertical): ItemRow[] {
  // The kinds that the business will have after the change: the target and those of its other open
  // outlets.
  const others = db.list(outlets, { archived_at: null }).filter(({ id }) => id !== outlet.id);
  const left = [target, ...others.map(({ vertical }) => vertical)];
  const homeOf = ({ kind, is_sellable }: ItemRow): readonly Vertical[] | undefined =>
    SOLD_BY[kind] ?? (outlet.vertical === 'retail' && is_sellable ? ['retail'] : undefined);
  // `=== false` keeps items without a home, for which `?.` gives undefined. A dish in a lone café
  // that turns to 'service' gives false and goes; with a second café, 'fnb' is among the kinds
  // left and it stays.
  return db
    .list(items, { archived_at: null })
    .filter((item) => homeOf(item)?.some((vertical) => left.includes(vertical)) === false);
}

/** Goods that another shop goes on selling. Whether they are sold here as well, only the owner knows. */
function sharedGoods(db: Db, outlet: Outlet): ItemRow[] {
  const others = db
    .list(outlets, { archived_at: null, vertical: 'retail' })
    .filter(({ id }) => id !== outlet.id);
  if (outlet.vertical !== 'retail' || others.length === 0) return [];
  // Already off sale here: there are channel rows for this outlet and none is active. No rows at
  // all means that it is sold.
  const isLeft = (item_id: string) => {
    const said = db.list(outletChannels, { item_id, outlet_id: outlet.id });
    return said.length > 0 && said.every(({ is_active }) => !is_active);
  };
  return db
    .list(items, { archived_at: null, is_sellable: true })
    .filter(({ id, kind }) => !SOLD_BY[kind] && !isLeft(id));
}

/** Whoever has had one has said item by item what its taxes are for. */
const isFirstRestaurant = (db: Db, { id }: Outlet): boolean =>
  !db.first(outlets, { vertical: 'fnb' }) && !hasBeen(db, id, ['fnb']);

/**
 * Categories in display order, then a null entry if some goods have no category. That null is also
 * what `not_sold` takes for them.
 */
function categoriesOf(db: Db, goods: readonly ItemRow[]): VerticalChangeCheck['shop_categories'] {
  const ids = new Set(goods.map(({ category_id }) => category_id ?? null));
  const named = db.list(categories, {}, { order: 'display_order' }).filter(({ id }) => ids.has(id));
  return [
    ...named.map(({ id, name_localized }) => ({ id, name_localized })),
    ...(ids.has(null) ? [{ id: null }] : []),
  ];
}
