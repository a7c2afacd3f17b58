/*
 * Serves the HTTP side of customer loyalty points: the program's rates, a customer's point history
 * and points granted by hand. The rates sit in a loyalty program that has not been archived; the
 * PUT route changes the one it finds or inserts the first. A customer's balance is read from the
 * customer row, while the history comes from the recorded moves, joined with their bills and
 * people. Granting checks approval, reason and balance in that order before it hands the change to
 * movePoints, and then answers with the customer as listed.
 */
import { ListedCustomer } from '@meradin/wire/customers/customers';
import {
  GrantPoints,
  LoyaltyChange,
  LoyaltyProgram,
  LoyaltyProgramList,
  LoyaltyRates,
  PointsHistory,
} from '@meradin/wire/customers/points';
import Type from 'typebox';
import { orders, payments } from '../bills/rows.ts';
import type { Callers } from '../core/callers.ts';
import { users } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { permit } from '../session/approvals.ts';
import { debts } from './debts.ts';
import { pointsOf } from './earnedPoints.ts';
import { listed } from './findCustomers.ts';
import { changeProgram, loyaltyPrograms, movePoints, type PointMove, pointMoves } from './pointMoves.ts';
import { customers } from './rows.ts';

/**
 * Both the default length of a history and the largest limit a caller may ask for.
 */
const SHOWN = 100;
/**
 * Fills in what the body of the first PUT leaves out: one point per 10,000 spent, each worth 100
 * off. An existing program is not reset to these.
 */
const FIRST_RATES = {
  earn_rate: { points: 1, per_amount: 10_000 },
  redeem_rate: { points: 1, discount_amount: 100 },
  min_redemption_points: 0,
};

export const pointRoutes = resource('points', (route) => {
  const path = '/v1/loyalty-programs';
  const owners: Callers = { can: 'settings.payment_methods.edit' };
  const tells = 'customers_changed';

  // Only active=true narrows the list; leaving it out or sending false returns inactive programs
  // as well.
  route.get(
    path,
    {
      who: { everybody: 'Tills offer what it allows.' },
      query: Type.Object({ active: Type.Optional(Type.Boolean()) }),
      answer: LoyaltyProgramList,
    },
    ({ db, query }) => ({
      loyalty_programs: db
        .list(loyaltyPrograms, { archived_at: null })
        .filter(({ is_active }) => is_active || !query.active),
    }),
  );

  route.put(path, { who: owners, body: LoyaltyRates, answer: LoyaltyProgram, tells }, ({ db, body, now }) => {
    const { per_idr, idr_per_point, min_redemption_points } = body;
    // Holds just the fields that were sent, so the others keep their value. A rate of 0 is dropped
    // like a missing one, since it is falsy, but a minimum of 0 is a real setting and is therefore
    // compared with undefined.
    const rates = {
      ...(per_idr && { earn_rate: { points: 1, per_amount: per_idr } }),
      ...(idr_per_point && { redeem_rate: { points: 1, discount_amount: idr_per_point } }),
      ...(min_redemption_points !== undefined && { min_redemption_points }),
    };
    const program = db.first(loyaltyPrograms, { archived_at: null });
    return program
      ? changeProgram(db, program, rates, now)
      : db.insert(loyaltyPrograms, { ...FIRST_RATES, ...rates, is_active: true });
  });

  route.patch(
    `${path}/:program_id`,
    { who: owners, body: LoyaltyChange, answer: LoyaltyProgram, tells },
    ({ db, params, body, now }) => changeProgram(db, db.get(loyaltyPrograms, params.program_id), body, now),
  );

  route.get(
    '/v1/customers/:customer_id/points-history',
    {
      who: { can: 'sales.order.create' },
      query: Type.Object({ limit: Type.Optional(Type.Integer({ minimum: 1, maximum: SHOWN })) }),
      answer: PointsHistory,
    },
    ({ db, params, query }) => {
      const { id, loyalty_points } = db.get(customers, params.customer_id);
      const moves = db.list(
        pointMoves,
        { customer_id: id },
        { order: '-created_at', limit: query.limit ?? SHOWN },
      );
      // The balance can't be summed from the entries, because the limit may have cut off older
      // moves. Points of bills still owed are listed apart and are not in the balance.
      return {
        balance: loyalty_points,
        entries: moves.map((move) => entryOf(db, move)),
        pending: pendingOf(db, id),
      };
    },
  );

  route.post(
    '/v1/customers/:customer_id/points',
    { who: { asks: 'loyalty.points.adjust' }, body: GrantPoints, answer: ListedCustomer, tells },
    (call) => {
      const { db, params, body, user, now } = call;
      const { id, loyalty_points } = db.get(customers, params.customer_id);
      const approval = permit(call, {
        capability: 'loyalty.points.adjust',
        // For these points and no others.
        subject: body.client_event_id,
      });
      // Trimmed first, so that spaces don't help to reach three characters.
      const reason = body.reason.trim();
      if (reason.length < 3) refuse(422, 'reason_missing');
      // A negative number takes points away: with 30 points, -30 passes and leaves 0, while -40 is
      // refused.
      if (loyalty_points + body.points < 0) {
        refuse(422, 'loyalty_points_insufficient', { balance: loyalty_points });
      }
      movePoints(db, {
        customer_id: id,
        kind: 'granted',
        points: body.points,
        reason,
        actor_user_id: user.id,
        approver_user_id: approval?.approver.id ?? null,
        created_at: now,
      });
      return listed(db, [id])[0]!;
    },
  );
});

function entryOf(db: Db, { order_id, payment_id, actor_user_id, approver_user_id, ...move }: PointMove) {
  // A move may name its bill directly or through a payment; one with neither, such as a grant,
  // gets no order number.
  const id = order_id ?? (payment_id && db.get(payments, payment_id).order_id);
  return {
    ...move,
    order_number: id ? db.get(orders, id).order_number : undefined,
    actor_name: db.find(users, actor_user_id)?.display_name ?? null,
    approver_name: db.find(users, approver_user_id)?.display_name,
  };
}

/** Of sales that the member still has to pay. */
const pendingOf = (db: Db, customer_id: string) =>
  db
    .list(debts, { customer_id }, { order: 'created_at' })
    .filter(({ amount_minor, paid_minor }) => paid_minor < amount_minor)
    .map(({ source_order_id }) => db.get(orders, source_order_id))
    .map((order) => ({ order, ...pointsOf(db, order) }))
    .filter(({ pending, customerId }) => pending > 0 && customerId === customer_id)
    .map(({ order, pending, owed }) => ({
      order_number: order.order_number,
      points: pending,
      bon_outstanding_minor: owed,
    }));
