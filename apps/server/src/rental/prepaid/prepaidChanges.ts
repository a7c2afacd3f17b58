/*
 * Serves three routes by which staff grant prepaid hours that weren't sold here, give existing
 * ones more days, or take granted ones back. Each loads its rows, asks `permit`, checks that the
 * change still makes sense and only then writes. All three end in `told`, which records the
 * change, notifies the outlet's board and answers with the lot as the member's list shows it.
 */
import { rentalDayClockOf } from '@meradin/domain/rental/clock/businessDay';
import { rentalKuotaExtendTo } from '@meradin/domain/rental/prepaid/expiry';
import { kuotaOpeningValue } from '@meradin/domain/rental/prepaid/openingValue';
import {
  ExtendPrepaidTime,
  OpeningPrepaidTime,
  PrepaidLotAnswer,
  RemovePrepaidTime,
} from '@meradin/wire/rental/prepaidTime';
import type { AuditKind } from '@meradin/wire/transactions/orderAudit';
import { recordAudit } from '../../core/audit.ts';
import type { BusinessCall } from '../../core/call.ts';
import { refuse } from '../../core/refusal.ts';
import { resource } from '../../core/resource.ts';
import { customers } from '../../customers/rows.ts';
import { outlets } from '../../outlet/outlets.ts';
import { permit } from '../../session/approvals.ts';
import { rentalConfigOf } from '../configStore.ts';
import { secondOf } from '../session.ts';
import { addHours, lotsOfMember } from './lots.ts';
import { type PrepaidLotRow, prepaidLots } from './rows.ts';

/**
 * Used twice: as the condition of each route and for the approval that `permit` looks for within
 * it.
 */
const capability = 'rental.session.correct';
const who = { asks: capability } as const;
const answer = PrepaidLotAnswer;

/** Hours that members get without paying for them here. No money moves, so the audit keeps who wanted it. */
export const prepaidChangeRoutes = resource('rental_prepaid_changes', (route) => {
  route.post(
    '/v1/customers/:customer_id/prepaid-time/opening',
    { who, body: OpeningPrepaidTime, answer },
    (call) => {
      const { db, body, params, now } = call;
      const member = db.get(customers, params.customer_id);
      const outlet = db.get(outlets, body.outlet_id);
      // The approval may be undefined, in which case the audit entry names no approver.
      const approval = permit(call, { capability, subject: member.id });
      const product = rentalConfigOf(db).kuota_products.find(
        ({ id, archived }) => id === body.product_id && !archived,
      );
      // An unknown or archived product is refused in the same way as one without a class, because
      // the lot takes its `kelas_id` from the product.
      if (!product?.kelas_id) return refuse(422, 'prepaid_time_off_sale');
      // `order_id: null` marks hours that no sale stands behind. The member's list shows them as
      // taken over, and only such lots can be removed by the route below.
      const lot = addHours(db, product, {
        customer_id: member.id,
        outlet_id: outlet.id,
        order_id: null,
        kelas_id: product.kelas_id,
        minutes_total: body.minutes,
        value_minor: kuotaOpeningValue(product, body.minutes),
        created_at: secondOf(now),
      });
      return told(call, lot, 'prepaid_time_taken_over', approval?.approver.id, { minutes: body.minutes });
    },
  );

  route.post('/v1/prepaid-time/:prepaid_lot_id/extend', { who, body: ExtendPrepaidTime, answer }, (call) => {
    const { db, body, params, now } = call;
    const lot = db.get(prepaidLots, params.prepaid_lot_id);
    const approval = permit(call, { capability, subject: lot.id });
    const before = lot.expires_at;
    // The row holds just the minutes granted. What is left depends on the recorded uses, so it is
    // read from the member's list.
    const shown = lotsOfMember(db, lot.customer_id).find(({ lot_id }) => lot_id === lot.id)!;
    // Hours without an end date can't be extended, nor can those that are used up, taken back or
    // already expired. As `before` is a constant, this check also rules out null for the
    // calculation below.
    const isActive = !shown.reversed && shown.minutes_left > 0 && before !== null && before > secondOf(now);
    if (!isActive) return refuse(422, 'prepaid_time_over');
    // The caller sends the end date it was looking at. If two tills both add 7 days to the same
    // lot, the second still names the old date and gets a 409, so the lot doesn't grow by 14 days.
    if (before !== body.expires_at) refuse(409, 'prepaid_time_changed');
    const { outlets: halls } = rentalConfigOf(db);
    // The days are counted by the clock of the outlet the lot belongs to, as they were when its
    // first end date was set.
    const clock = rentalDayClockOf(halls.find(({ id }) => id === lot.outlet_id));
    const expires_at = rentalKuotaExtendTo(clock, before, body.days);
    const extended = db.update(prepaidLots, lot.id, { expires_at });
    return told(call, extended, 'prepaid_time_extended', approval?.approver.id, {
      before,
      after: expires_at,
    });
  });

  route.post('/v1/prepaid-time/:prepaid_lot_id/remove', { who, body: RemovePrepaidTime, answer }, (call) => {
    const { db, params, now } = call;
    const lot = db.get(prepaidLots, params.prepaid_lot_id);
    const approval = permit(call, { capability, subject: lot.id });
    // What was sold here is taken back with its sale.
    if (lot.order_id !== null || lot.reversed_at !== null) return refuse(422, 'prepaid_time_over');
    // The row stays, so the member's list can still show it as reversed and past uses keep their
    // lot. Pricing a session skips lots with `reversed_at` set.
    const removed = db.update(prepaidLots, lot.id, { reversed_at: now });
    // The audit gets the minutes once granted, not those left: a lot of 600 with 240 played is
    // recorded as 600.
    const minutes = lot.minutes_total;
    return told(call, removed, 'prepaid_time_removed', approval?.approver.id, { minutes });
  });
});

function told(
  call: BusinessCall & { body: { reason: string } },
  { id, customer_id, outlet_id }: PrepaidLotRow,
  event_type: AuditKind,
  approver_user_id: string | undefined,
  details: Record<string, unknown>,
): PrepaidLotAnswer {
  // The change has to be stored before this is called, since the answer is read back from the
  // database.
  const { db, user, now, body, publish } = call;
  recordAudit(db, {
    event_type,
    outlet_id,
    occurred_at: now,
    actor_user_id: user.id,
    approver_user_id,
    payload_summary: body.reason.trim(),
    details: { ...details, lot_id: id, customer_id },
  });
  publish(outlet_id, { kind: 'rental_board_changed' });
  // Built anew from the member's list, because `minutes_left` and `last_day` are worked out there
  // and not stored. The lot is found even after removal, as reversed ones stay listed.
  return { lot: lotsOfMember(db, customer_id).find(({ lot_id }) => lot_id === id)! };
}
