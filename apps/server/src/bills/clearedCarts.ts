/*
 * Takes a till's word that a cart was cleared, through one route that a queue may also deliver. It
 * keeps the body as a row in `cleared_carts` and writes an audit event beside it; both bear the
 * same user and the same time.
 */
import { ClearedCart } from '@meradin/wire/bills/clearedCarts';
import { Id, IdOf } from '@meradin/wire/fields';
import Type from 'typebox';
import { recordAudit } from '../core/audit.ts';
import { happenedAt } from '../core/happenedAt.ts';
import { devices } from '../core/identity.ts';
import { resource } from '../core/resource.ts';
import { table } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';
import { authorOf } from '../session/approvals.ts';
import { openShiftAt } from '../shift/shiftRows.ts';

export const clearedCarts = table(
  'cleared_carts',
  Type.Object({ ...ClearedCart.properties, id: Id, user_id: IdOf('users') }),
  { indexes: [['outlet_id', 'client_created_at']] },
);

export const clearedCartRoutes = resource('cleared_carts', (route) => {
  route.post(
    '/v1/till/cart-cleared',
    { who: { can: 'sales.order.create' }, fromQueue: true, body: ClearedCart },
    (call) => {
      // The time that `happenedAt` answers replaces the one in the body, in the row as in the
      // audit event. A body may name no device, and then none is looked up; with no open shift at
      // the outlet, the event has no `shift_id`.
      const { db, body } = call;
      const { id: user_id } = authorOf(call);
      db.get(outlets, body.outlet_id);
      if (body.device_id) db.get(devices, body.device_id);
      const client_created_at = happenedAt(call, body.client_created_at, body);
      db.insert(clearedCarts, { ...body, client_created_at, user_id });
      recordAudit(db, {
        event_type: 'cart_cleared',
        occurred_at: client_created_at,
        outlet_id: body.outlet_id,
        shift_id: openShiftAt(db, body.outlet_id)?.id,
        actor_user_id: user_id,
        details: { amount: body.amount_minor, line_count: body.line_count },
      });
    },
  );
});
