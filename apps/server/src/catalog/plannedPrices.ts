import { NewPlannedPrice, PlannedPrice, PlannedPriceList } from '@meradin/wire/catalog/plannedPrices';
import type { Callers } from '../core/callers.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import type { RowOf } from '../core/store/table.ts';
import type { TimedJob } from '../core/timer.ts';
import { type ChangeBy, noteItemChange } from './itemChanges.ts';
import { changeItem, items, itemVariants, plannedPrices } from './itemRows.ts';
import { leadFromOnlySize } from './itemVariants.ts';
import { menuRoutes, readsMenu } from './menuRoutes.ts';

const who: Callers = { can: 'menu.item.price_edit' };
const path = '/v1/items/:item_id/scheduled-prices';

export const plannedPriceRoutes = menuRoutes('planned_prices', (route) => {
  route.get(path, { who: readsMenu, answer: PlannedPriceList }, ({ db, params }) => ({
    scheduled_prices: db.list(
      plannedPrices,
      { item_id: params.item_id, status: 'pending' },
      { order: 'effective_at' },
    ),
  }));

  route.post(
    path,
    { who, body: NewPlannedPrice, answer: PlannedPrice },
    ({ db, body, params, user, now }) => {
      const item_id = db.get(items, params.item_id).id;
      const effective_at = new Date(body.effective_at).toISOString();
      if (effective_at <= now) refuse(422, 'planned_price_past');
      return db.insert(plannedPrices, {
        item_id,
        item_variant_id: sizeOf(db, item_id, body.item_variant_id),
        new_unit_price_minor: body.new_unit_price_minor,
        effective_at,
        status: 'pending',
        planned_by_user_id: user.id,
      });
    },
  );

  route.post('/v1/scheduled-prices/:planned_price_id/cancel', { who }, ({ db, params, now }) => {
    const { id } = stillPending(db, params.planned_price_id);
    db.update(plannedPrices, id, { status: 'cancelled', settled_at: now });
  });

  route.post('/v1/scheduled-prices/:planned_price_id/apply', { who }, (call) =>
    apply(call, stillPending(call.db, call.params.planned_price_id)),
  );
});

function sizeOf(db: Db, item_id: string, wanted: string | undefined): string {
  const sizes = db.list(itemVariants, { item_id, archived_at: null });
  const size = wanted ? sizes.find(({ id }) => id === wanted) : sizes.length === 1 && sizes[0];
  if (!size) refuse(422, 'size_unknown');
  return size.id;
}

function stillPending(db: Db, id: string): RowOf<typeof plannedPrices> {
  const planned = db.get(plannedPrices, id);
  if (planned.status !== 'pending') refuse(422, 'planned_price_settled');
  return planned;
}

function apply(call: ChangeBy, planned: RowOf<typeof plannedPrices>): void {
  const { db, now } = call;
  const before = db.find(itemVariants, planned.item_variant_id);
  // The size may have been removed for good.
  db.update(plannedPrices, planned.id, { status: before ? 'applied' : 'cancelled', settled_at: now });
  if (!before) return;
  const { new_unit_price_minor: unit_price_minor } = planned;
  noteItemChange(call, before, db.update(itemVariants, before.id, { unit_price_minor }));
  changeItem(db, before.item_id);
  leadFromOnlySize(call, before.item_id);
}

/** Prices whose time has come. After a day off they all apply, one after the other, and the last one stays. */
export const applyPlannedPrices: TimedJob = {
  name: 'apply planned prices',
  run({ db, now, publish }) {
    const due = db
      .list(plannedPrices, { status: 'pending' }, { order: 'effective_at' })
      .filter(({ effective_at }) => effective_at <= now);
    for (const planned of due) apply({ db, now, user: { id: planned.planned_by_user_id } }, planned);
    if (due.length > 0) publish(null, { kind: 'catalog_changed' });
  },
};
