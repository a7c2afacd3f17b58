/*
 * Lets a till put other people on one line of a bill after the fact. The route checks that line
 * and bill belong together, asks for approval and resolves each person against the bill's outlet
 * before it writes anything. Then it stores the new staff, records the change, has earnings
 * counted again and publishes the change.
 */
import { shortNamesOf } from '@meradin/domain/service/staffNames';
import { CorrectLineStaff } from '@meradin/wire/bills/serviceLine';
import { changeOrder } from '../bills/announce.ts';
import { orderItems, orders } from '../bills/rows.ts';
import { recordAudit } from '../core/audit.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { permit } from '../session/approvals.ts';
import { recountEarnings } from './earnings.ts';
import { serviceStaff } from './serviceStaff.ts';

export const lineStaffRoutes = resource('line_staff', (route) => {
  route.post(
    '/v1/orders/:order_id/lines/:order_item_id/staff',
    { who: { asks: 'service.staff.correct' }, body: CorrectLineStaff },
    (call) => {
      const { db, params, body, user, now, publish } = call;
      const order = db.get(orders, params.order_id);
      const line = db.get(orderItems, params.order_item_id);
      if (line.order_id !== order.id) refuse(404, 'not_found');
      const approval = permit(call, { capability: 'service.staff.correct', subject: order.id });
      const people = db.list(serviceStaff, { outlet_id: order.outlet_id });
      const names = shortNamesOf(people);
      // A staff_id that isn't among this outlet's people ends the call with 422, with nothing
      // stored yet. The name is kept on the line itself, cut to 20 characters.
      const staff = body.staff.map(({ staff_id, kind }) => ({
        staff_id,
        kind,
        name: (names.get(staff_id) ?? refuse(422, 'staff_unknown')).slice(0, 20),
      }));
      db.update(orderItems, line.id, {
        staff,
        staff_corrected_by_user_id: user.id,
        staff_corrected_at: now,
      });
      recordAudit(db, {
        event_type: 'line_staff_corrected',
        order_id: order.id,
        actor_user_id: user.id,
        approver_user_id: approval?.approver.id,
        payload_summary: [
          `${line.name}: ${staff.map(({ name }) => name).join(', ') || '-'}`,
          body.reason?.trim(),
        ]
          .filter(Boolean)
          .join('; '),
        details: { before: line.staff ?? [], after: staff },
      });
      // Has to follow the update above: earnings are worked out from the lines as the store holds
      // them, so counting earlier would pay the former staff.
      recountEarnings(call, order);
      changeOrder(call, order);
      publish(order.outlet_id, { kind: 'antrian_changed' });
    },
  );
});
