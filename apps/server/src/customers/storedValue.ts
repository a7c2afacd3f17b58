/*
 * Serves the routes of a customer's prepaid balance: its settings, the balance with its history,
 * topping up, and making a QR code to top up with. Money arrives either as a payment booked at the
 * till or through a code that the gateway reports as paid; a charge with an order_id has been
 * booked. Reading the balance and claiming a code both run the crediting step first, so a settled
 * code gets booked even if its notice was lost. The limits are checked against the current
 * balance, except for queued top-ups and money paid by a known code.
 */
import { saldoBonus, saldoMaxTopUp, validateSaldoTiers } from '@meradin/domain/saldo/saldoTiers';
import { SALDO_TOPUP_RAILS } from '@meradin/domain/saldo/topUpRails';
import {
  NewTopUp,
  NewTopUpCode,
  StoredValue,
  type StoredValueEntry,
  StoredValueSettings,
  TopUpAnswer,
} from '@meradin/wire/customers/storedValue';
import { QrisCharge } from '@meradin/wire/payment/qris';
import { type OrderRow, orders, payments } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { happenedAt } from '../core/happenedAt.ts';
import { users } from '../core/identity.ts';
import { personMeant } from '../core/records.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
import { hearOfAll } from '../payment/hearOf.ts';
import { codesAt, newCode } from '../payment/newCode.ts';
import { codeOf, endCodes, type QrisChargeRow, qrisCharges } from '../payment/qrisCharges.ts';
import { authorOf } from '../session/approvals.ts';
import { shiftToBook } from '../shift/shiftRows.ts';
import { customers } from './rows.ts';
import { balanceOf, settingsOf, storedValueMoves, storedValueSettings, topUpOf } from './storedValueRows.ts';
import { bookTopUp, creditCode } from './topUps.ts';

const SHOWN = 100;

export const storedValueRoutes = resource('stored_value', (route) => {
  const mayTopUp = { can: 'customer.stored_value.manage' } as const;
  const tells = 'customers_changed';
  const settingsPath = '/v1/stored-value/settings';
  route.get(
    settingsPath,
    { who: { everybody: 'Tills offer what it allows.' }, answer: StoredValueSettings },
    ({ db }) => settingsOf(db),
  );
  route.put(
    settingsPath,
    {
      who: { can: 'settings.payment_methods.edit' },
      body: StoredValueSettings,
      answer: StoredValueSettings,
      tells: 'settings_changed',
    },
    ({ db, body }) => {
      // Tiers are checked before anything is stored, so a refused change leaves the old settings
      // in force.
      const fault = validateSaldoTiers(tiersOf(body), body.min_topup_minor);
      if (fault) refuse(422, fault);
      // The business's own id is the key, which keeps its settings to one row.
      db.put(storedValueSettings, { id: db.tenantId!, ...body });
      return settingsOf(db);
    },
  );

  const path = '/v1/customers/:customer_id/stored-value';
  route.get(
    path,
    {
      who: { can: 'sales.order.create' },
      answer: StoredValue,
      // The gateway's notice of a paid code may have got lost.
      prepare: (call) => {
        const { db, params } = call;
        // Pending codes without an order include those for sales, so they are narrowed down to
        // this customer's top-ups before the gateway is asked.
        const waiting = db.list(qrisCharges, { status: 'pending', order_id: null });
        return hearOfAll(
          call,
          waiting.filter((charge) => isFor(db, charge, params.customer_id)),
        );
      },
    },
    (call) => {
      const { db, params } = call;
      const { id } = db.get(customers, params.customer_id);
      // Has to run before balanceOf, or money that has just been paid would be missing from the
      // answer. It isn't limited to this customer, so the read may book someone else's code too.
      for (const charge of db.list(qrisCharges, { status: 'settled', order_id: null }))
        creditCode(call, charge);
      const { face, paid } = balanceOf(db, id);
      return {
        balance_minor: face,
        paid_balance: paid,
        entries: entriesOf(db, id),
        settings: settingsOf(db),
      };
    },
  );

  route.post(
    `${path}/topup`,
    { who: mayTopUp, fromQueue: true, body: NewTopUp, answer: TopUpAnswer, tells },
    (call) => {
      const { db, body, params, isFromQueue } = call;
      const customer = db.get(customers, params.customer_id);
      const { payment, charge_id } = body;
      // A till that names a charge claims what was paid by that code. The payment in the body
      // isn't booked, and claiming again returns the same order.
      if (charge_id) return answerOf(db, paidCode(call, customer.id, charge_id));
      // What the cashier has seen come by a code of which the till couldn't hear.
      const code = payment.code_id ? codeBy(db, customer.id, payment.code_id) : undefined;
      // The code counts only if its amount is the one being paid: with a code for 100,000 and a
      // payment of 50,000, the top-up goes on as if no code had been named.
      const seen = code?.amount === payment.amount ? code : undefined;
      // This money is or will be booked through the code, so booking the payment as well would
      // credit it twice.
      if (seen?.status === 'settled' || seen?.order_id)
        return answerOf(db, paidCode(call, customer.id, seen.id));
      // Nobody but the gateway says that a code was paid.
      if (payment.method === 'qris_dynamic' || !SALDO_TOPUP_RAILS.includes(payment.method))
        refuse(422, 'payment_method_off');
      // The member has given the money away: it is theirs, whatever the business allows by now.
      const bonus =
        seen?.top_up?.bonus ??
        (isFromQueue
          ? saldoBonus(payment.amount, bonusTiers(settingsOf(db)))
          : bonusFor(db, customer.id, payment.amount));
      // The bonus promised with a code comes first, even if it is 0. Without one, a queued top-up
      // gets its tier's bonus with no limits checked, and a live one has to pass bonusFor.
      const order = bookTopUp(call, {
        customerId: customer.id,
        outletId: body.outlet_id,
        shift: shiftToBook(db, body.outlet_id, isFromQueue),
        payment,
        bonus,
        userId: authorOf(call, body.actor_user_id).id,
        eventId: body.client_event_id,
        chargeId: seen?.id,
        at: happenedAt(call, body.client_created_at),
        isPaid: isFromQueue,
      });
      // The payment is booked by now, so the code must not stay open to be paid as well.
      if (seen) endCodes(call, [seen]);
      return answerOf(db, order);
    },
  );

  route.post(
    `${path}/qris`,
    {
      who: mayTopUp,
      body: NewTopUpCode,
      answer: QrisCharge,
      prepare: (call) => {
        const { db, body, params } = call;
        // Called just for its refusals: an amount that isn't allowed stops here, before the
        // gateway makes a code.
        bonusFor(db, db.get(customers, params.customer_id).id, body.amount);
        return newCode(call, body.outlet_id, body.amount);
      },
    },
    (call) => {
      const { db, body, params, ready: made, user } = call;
      const { amount, outlet_id } = body;
      codesAt(call, outlet_id);
      shiftToBook(db, outlet_id);
      const { id: customer_id } = db.get(customers, params.customer_id);
      // The bonus is worked out again, since the balance may have changed while the code was being
      // made. It is kept on the charge together with the member and the cashier, so that the
      // top-up can be booked later without the till.
      const charge = db.insert(qrisCharges, {
        ...made,
        top_up: { customer_id, outlet_id, user_id: user.id, bonus: bonusFor(db, customer_id, amount) },
      });
      return codeOf(charge);
    },
  );
});

/**
 * A charge without top_up belongs to no balance. The stored customer goes through personMeant
 * first, so pass the id of the customer's current row.
 */
const isFor = (db: Db, { top_up }: QrisChargeRow, customerId: string): boolean =>
  top_up !== undefined && personMeant(db, top_up.customer_id) === customerId;

/**
 * Another customer's code looks the same as an unknown one, so a caller can't tell the two apart.
 */
function codeBy(db: Db, customerId: string, id: string): QrisChargeRow | undefined {
  const charge = db.find(qrisCharges, id);
  return charge && isFor(db, charge, customerId) ? charge : undefined;
}

/** The money that a member has paid by code, whether it is on their balance already or not. */
function paidCode(call: BusinessCall, customerId: string, chargeId: string): OrderRow {
  const { db } = call;
  // Crediting comes first and the charge is read again afterwards, because booking is what gives
  // it an order. If it still has none, the money hasn't arrived and the call is refused.
  creditCode(call, codeBy(db, customerId, chargeId) ?? refuse(404, 'payment_not_found'));
  const { order_id } = db.get(qrisCharges, chargeId);
  return db.get(orders, order_id ?? refuse(422, 'qris_not_settled', { settled_minor: 0 }));
}

/**
 * Needs an order that is a top-up. The balances are those of now, not of the time of booking; the
 * bonus comes from the move itself, such as 110,000 credited less 100,000 paid.
 */
function answerOf(db: Db, order: OrderRow): TopUpAnswer {
  const topUp = topUpOf(db, order)!;
  const { face, paid } = balanceOf(db, topUp.customer_id);
  return {
    tx_id: topUp.id,
    order_id: order.id,
    order_number: order.order_number,
    balance: face,
    paid_balance: paid,
    bonus: topUp.amount_minor - topUp.paid_minor,
  };
}

const tiersOf = ({ tiers }: StoredValueSettings) =>
  tiers.map(({ from_minor, percent }) => ({ fromMinor: from_minor, percent }));

/**
 * With the bonus switched off there are no tiers, so neither the largest top-up nor the bonus
 * reckons with one.
 */
const bonusTiers = (settings: StoredValueSettings) => (settings.bonus_enabled ? tiersOf(settings) : []);

/** Refuses what the business doesn't allow, by the balance of this very moment. */
function bonusFor(db: Db, customerId: string, amount: number): number {
  const settings = settingsOf(db);
  if (!settings.enabled) refuse(422, 'stored_value_disabled');
  // Zero is tested by itself, because a minimum of 0 would let it through.
  if (amount === 0 || amount < settings.min_topup_minor) {
    refuse(422, 'stored_value_below_minimum', { min_topup: settings.min_topup_minor });
  }
  const tiers = bonusTiers(settings);
  // The room left has to hold the bonus too. With an empty balance, a maximum of 500,000 and 10
  // percent extra, 460,000 is refused because it would come to 506,000.
  const max_topup = saldoMaxTopUp(balanceOf(db, customerId).face, settings.max_balance_minor, tiers);
  if (amount > max_topup) {
    refuse(422, 'stored_value_over_maximum', { max: settings.max_balance_minor, max_topup });
  }
  return saldoBonus(amount, tiers);
}

/**
 * Returns the newest moves first, up to SHOWN of them, so the entries need not add up to the
 * balance.
 */
function entriesOf(db: Db, customerId: string): StoredValueEntry[] {
  const moves = db.list(
    storedValueMoves,
    { customer_id: customerId },
    { order: '-created_at', limit: SHOWN },
  );
  return moves.map(({ id, kind, amount_minor, paid_minor, created_at, reason, ...move }) => {
    const payment = move.payment_id ? db.get(payments, move.payment_id) : undefined;
    // A move without a payment, such as a correction, has no order. Its outlet then comes from the
    // move itself, which must name one; otherwise the order's outlet is used.
    const order = payment && db.get(orders, payment.order_id);
    return {
      id,
      kind,
      amount_minor,
      paid_minor,
      created_at,
      reason,
      bonus_minor: amount_minor - paid_minor,
      method: payment?.method,
      order_id: order?.id,
      order_number: order?.order_number,
      outlet_name: db.get(outlets, order?.outlet_id ?? move.outlet_id!).name,
      actor_name: db.find(users, move.actor_user_id)?.display_name ?? null,
      approver_name: db.find(users, move.approver_user_id)?.display_name,
    };
  });
}
