import { IdOf } from '@meradin/wire/fields';
import {
  ActiveDrawer,
  ActiveDrawerQuery,
  CashDrawer,
  ChangedDrawer,
  CloseDrawer,
  OpenDrawer,
} from '@meradin/wire/shift/cashDrawers';
import Type from 'typebox';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { type RowOf, table } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';
import { permit } from '../session/approvals.ts';

const {
  cash_sales_since_open_minor: _sales,
  cash_adjustments_since_open_minor: _adjustments,
  ...kept
} = CashDrawer.properties;

export const cashDrawers = table('cash_drawers', Type.Object({ ...kept, opened_by_user_id: IdOf('users') }), {
  indexes: [['outlet_id', 'closed_at']],
});
type DrawerRow = RowOf<typeof cashDrawers>;

export const cashDrawerRoutes = resource('cash_drawers', (route) => {
  route.get(
    '/v1/cash-drawers/active',
    { who: { everybody: 'Every till shows it.' }, query: ActiveDrawerQuery, answer: ActiveDrawer },
    ({ db, query }) => {
      const open = openDrawerAt(db, db.get(outlets, query.outlet_id).id);
      return { cash_drawer: open ? withCash(db, open) : null };
    },
  );

  route.post(
    '/v1/cash-drawers/open',
    { who: { canWithPin: 'sales.payment.take' }, body: OpenDrawer, answer: ChangedDrawer },
    (call) => {
      const { db, body, user, now } = call;
      const outlet = db.get(outlets, body.outlet_id);
      if (openDrawerAt(db, outlet.id)) refuse(409, 'drawer_already_open');
      const opened = { notes: '', opened_at: now, opened_by_user_id: user.id };
      const drawer = db.insert(cashDrawers, { ...body, ...opened });
      return { cash_drawer: withCash(db, drawer) };
    },
  );

  route.post(
    '/v1/cash-drawers/:drawer_id/close',
    { who: { asks: 'cash.pay_out' }, body: CloseDrawer, answer: ChangedDrawer },
    (call) => {
      const { db, params, body, now } = call;
      const drawer =
        db.first(cashDrawers, { id: params.drawer_id, closed_at: null }) ?? refuse(404, 'not_found');
      permit(call, { subject: drawer.id, capability: 'cash.pay_out' });
      const counted = withCash(db, drawer);
      db.update(cashDrawers, drawer.id, { ...body, closed_at: now });
      return { cash_drawer: { ...counted, ...body, closed_at: now } };
    },
  );
});

/** It had held something else when its shift began. */
export function followFloat(db: Db, outletId: string, opening_balance_minor: number): void {
  const open = openDrawerAt(db, outletId);
  if (open) db.update(cashDrawers, open.id, { opening_balance_minor });
}

/** The count that opens a shift is the drawer's, too: nobody counts the same cash twice. */
export function openDrawerWith(
  db: Db,
  opened: { outlet_id: string; opening_balance_minor: number; opened_at: string; opened_by_user_id: string },
): void {
  if (openDrawerAt(db, opened.outlet_id)) return;
  db.insert(cashDrawers, { ...opened, notes: '' });
}

/** So is the one that ends it. */
export function closeDrawerWith(
  db: Db,
  outletId: string,
  counted_closing_minor: number | null,
  closed_at: string,
): void {
  const drawer = openDrawerAt(db, outletId);
  if (drawer) db.update(cashDrawers, drawer.id, { counted_closing_minor, closed_at });
}

/** Nobody had counted it, and somebody still sells from it. The shift may have grown since it was closed. */
export function openDrawerAgain(
  db: Db,
  { outlet_id: outlet, opened_at, closed_at }: { outlet_id: string; opened_at: string; closed_at: string },
): void {
  const [drawer] = db.where(
    cashDrawers,
    `outlet_id = :outlet AND closed_at >= :opened_at AND closed_at <= :closed_at AND counted_closing_minor IS NULL
    ORDER BY closed_at DESC LIMIT 1`,
    { outlet, opened_at, closed_at },
  );
  if (drawer && !openDrawerAt(db, outlet)) db.update(cashDrawers, drawer.id, { closed_at: null });
}

const openDrawerAt = (db: Db, outletId: string): DrawerRow | undefined =>
  db.first(cashDrawers, { outlet_id: outletId, closed_at: null });

/** What shifts took in and gave out since the drawer was opened. */
function withCash(db: Db, { opened_by_user_id: _opener, ...drawer }: DrawerRow): CashDrawer {
  const [sums] = db.select<{ sales: number; adjustments: number }>(
    `WITH running AS (
       SELECT id FROM shifts WHERE outlet_id = :outlet AND (closed_at IS NULL OR closed_at > :opened)
     ), moved AS (
       SELECT CASE type WHEN 'pay_in' THEN amount ELSE -amount END AS amount FROM till_movements
       WHERE shift_id IN running AND created_at >= :opened AND voided_at IS NULL
       UNION ALL
       SELECT -amount_minor FROM expenses
       WHERE shift_id IN running AND paid_at >= :opened AND voided_at IS NULL
       UNION ALL
       SELECT -commission_minor - tips_minor FROM staff_payouts
       WHERE shift_id IN running AND paid_at >= :opened AND voided_at IS NULL
       UNION ALL
       SELECT paid_minor FROM stored_value_moves
       WHERE shift_id IN running AND kind = 'cash_out' AND created_at >= :opened
     )
     SELECT
       (SELECT COALESCE(SUM(amount), 0) FROM payments
        WHERE shift_id IN running AND method = 'cash' AND processed_at >= :opened) AS sales,
       (SELECT COALESCE(SUM(amount), 0) FROM moved) AS adjustments`,
    { outlet: drawer.outlet_id, opened: drawer.opened_at },
  );
  return {
    ...drawer,
    cash_sales_since_open_minor: sums!.sales,
    cash_adjustments_since_open_minor: sums!.adjustments,
  };
}
