import {
  NewStaffPayout,
  PayoutAnswer,
  PayoutBalanceQuery,
  PayoutBalances,
  PersonAccount,
  UndoStaffPayout,
} from '@meradin/wire/service/staffPayouts';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import type { Callers } from '../core/callers.ts';
import { happenedAt } from '../core/happenedAt.ts';
import { refuse } from '../core/refusal.ts';
import { refuseTooLarge } from '../core/refuseTooLarge.ts';
import { resource } from '../core/resource.ts';
import { outlets } from '../outlet/outlets.ts';
import { authorOf, permit } from '../session/approvals.ts';
import { shiftSums } from '../shift/shiftFigures.ts';
import { addUpAnew, openShiftAt, shiftOfDrawer, shifts } from '../shift/shiftRows.ts';
import { accountOf, balanceOf, balancesOf } from './balances.ts';
import { staffPayouts } from './commissionRows.ts';
import { serviceStaff } from './serviceStaff.ts';

const who: Callers = { asks: 'service.commission.pay' };

export const staffPayoutRoutes = resource('staff_payouts', (route) => {
  route.get(
    '/v1/staff-payouts/balances',
    { who, query: PayoutBalanceQuery, answer: PayoutBalances },
    (call) => {
      const { db, query, now } = call;
      mayPay(call, query.outlet_id);
      const outlet = db.get(outlets, query.outlet_id);
      const balances = balancesOf(db, outlet, now);
      const people = db
        .list(serviceStaff, { outlet_id: outlet.id })
        .map((person) => ({ person, balance: balances.get(person.id) }))
        .filter(({ person, balance }) => balance?.owed_minor || (!person.archived_at && person.serves))
        .map(({ person, balance }) => balance ?? balanceOf(db, outlet, now, person.id));
      const shift = openShiftAt(db, outlet.id);
      return {
        people,
        drawer_minor: shift ? shiftSums(db, shift).expected_cash : null,
        drawer_shift_id: shift?.id ?? null,
      };
    },
  );

  route.get('/v1/staff-payouts/people/:service_staff_id', { who, answer: PersonAccount }, (call) => {
    const { db, params, now } = call;
    const { id, outlet_id } = db.get(serviceStaff, params.service_staff_id);
    mayPay(call, outlet_id);
    return accountOf(db, db.get(outlets, outlet_id), now, id);
  });

  route.post(
    '/v1/staff-payouts',
    { who, fromQueue: true, body: NewStaffPayout, answer: PayoutAnswer },
    (call) => {
      const { db, body, now } = call;
      const { outlet_id, service_staff_id, commission_minor, tips_minor, source } = body;
      const outlet = db.get(outlets, outlet_id);
      const amount = commission_minor + tips_minor;
      if (amount <= 0) refuse(400, 'invalid_request', { fields: ['commission_minor'] });
      const person = db.find(serviceStaff, service_staff_id);
      if (person?.outlet_id !== outlet_id) refuse(422, 'staff_unknown');
      const author = authorOf(call, body.actor_user_id || undefined);
      const approval = mayPay(call, outlet_id, body);
      const before = balanceOf(db, outlet, now, person.id);
      const hasChanged = (body.owed_seen_minor ?? before.owed_minor) !== before.owed_minor;
      // Somebody else was faster. Out of a queue, they have their money already.
      if (hasChanged && !body.queued) refuse(409, 'payout_balance_changed', { balance: before });

      const shift = source === 'drawer' ? shiftOfDrawer(db, outlet_id, body.shift_id) : undefined;
      const inDrawer = shift ? shiftSums(db, shift).expected_cash : 0;
      refuseTooLarge(before.owed_minor - amount, before.paid_today_minor + amount, inDrawer - amount);
      const paid_at = happenedAt(call, body.client_created_at, body);
      const { id } = db.insert(staffPayouts, {
        outlet_id,
        service_staff_id,
        commission_minor,
        tips_minor,
        source,
        paid_at,
        shift_id: shift?.id,
        actor_user_id: author.id,
        approver_user_id: approval?.approver.id,
      });
      if (approval || hasChanged) {
        recordAudit(db, {
          event_type: 'staff_payout',
          shift_id: shift?.id,
          actor_user_id: author.id,
          approver_user_id: approval?.approver.id,
          is_unproven: approval?.isProven === false,
          payload_summary: person.name,
          details: { amount, owed: before.owed_minor },
        });
      }
      const payout = { id, service_staff_id, commission_minor, tips_minor, source, paid_at };
      return { payout, balance: balanceOf(db, outlet, now, person.id) };
    },
  );

  route.post(
    '/v1/staff-payouts/:staff_payout_id/undo',
    { who, body: UndoStaffPayout, answer: PayoutAnswer },
    (call) => {
      const { db, params, body, user, now } = call;
      const paid = db.get(staffPayouts, params.staff_payout_id);
      const { id, outlet_id, service_staff_id, commission_minor, tips_minor, source, paid_at } = paid;
      const approval = mayPay(call, outlet_id);
      if (!paid.voided_at) {
        db.update(staffPayouts, id, {
          voided_at: now,
          voided_by_user_id: user.id,
          void_reason: body.reason?.trim(),
        });
        const shift = paid.shift_id ? db.get(shifts, paid.shift_id) : undefined;
        if (shift) addUpAnew(db, shift);
        recordAudit(db, {
          event_type: 'staff_payout_undone',
          outlet_id,
          // A report that is printed says nothing of it.
          shift_id: shift && !shift.closed_at ? shift.id : null,
          actor_user_id: user.id,
          approver_user_id: approval?.approver.id,
          payload_summary: db.get(serviceStaff, service_staff_id).name,
          details: { amount: commission_minor + tips_minor },
        });
      }
      const payout = { id, service_staff_id, commission_minor, tips_minor, source, paid_at };
      return { payout, balance: balanceOf(db, db.get(outlets, outlet_id), now, service_staff_id) };
    },
  );
});

/** A manager's PIN covers the outlet for its minutes: five people are paid with one. */
function mayPay(
  call: BusinessCall,
  outletId: string,
  { manager_override_user_id, actor_authenticated_offline, actor_user_id }: Partial<NewStaffPayout> = {},
) {
  return permit(call, {
    author: authorOf(call, actor_user_id || undefined),
    capability: 'service.commission.pay',
    subject: outletId,
    approverId: manager_override_user_id,
    decidedOffline: actor_authenticated_offline,
  });
}
