import { addAmounts } from '@meradin/domain/money/amounts';
import type { Tender } from '@meradin/wire/bills/bills';
import { Amount, Id, IdOf, Nullable, Time } from '@meradin/wire/fields';
import { AggregatorStatus, NewQrisCharge, QrisCharge } from '@meradin/wire/payment/qris';
import type { AuditKind } from '@meradin/wire/transactions/orderAudit';
import Type from 'typebox';
import { announce } from '../bills/announce.ts';
import { isOpen } from '../bills/openOrder.ts';
import { type OrderRow, orders, type PaymentRow, payments } from '../bills/rows.ts';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall, Telling } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { type RowOf, table } from '../core/store/table.ts';
import { explainCount } from '../shift/mistakenPayments.ts';

/** A till's clock may be so far behind. */
const DAY_MS = 86_400_000;

const { payment_id: _id, expires_at: _optional, ...codeFields } = QrisCharge.properties;

/** Codes that guests can pay a bill with. Only the gateway says what has become of one. */
export const qrisCharges = table(
  'qris_charges',
  Type.Object({
    id: Id,
    /** Missing for money that a member pays ahead, until it has come. */
    order_id: Nullable(IdOf('orders')),
    other_order_ids: NewQrisCharge.properties.other_order_ids,
    /** Whose balance it fills, and what was promised for it. */
    top_up: Type.Optional(
      Type.Object({
        customer_id: IdOf('customers'),
        outlet_id: IdOf('outlets'),
        user_id: IdOf('users'),
        bonus: Amount,
      }),
    ),
    /** The appointment that it pays ahead for, and who showed it. */
    booking_id: Type.Optional(Nullable(IdOf('service_bookings'))),
    asked_by: Type.Optional(Nullable(IdOf('users'))),
    ...codeFields,
    amount: Amount,
    status: AggregatorStatus,
    /** The gateway hasn't told its end, or nobody has seen to its money. Codes of earlier versions don't say so. */
    is_open: Type.Optional(Type.Boolean()),
    /** How much of the money has become payments of bills. */
    booked: Amount,
    /** When its money came: perhaps days after the code was made. */
    settled_at: Type.Optional(Time),
    /** Somebody says that the rest of it is back with its guest. */
    given_back_at: Type.Optional(Nullable(Time)),
    expires_at: Time,
    created_at: Time,
  }),
  { indexes: [['order_id'], ['created_at'], ['booking_id'], ['is_open']], lookups: [['charge_id']] },
);
export type QrisChargeRow = RowOf<typeof qrisCharges>;

/** What a till shows of it. */
export const codeOf = (charge: QrisChargeRow): QrisCharge => {
  const { id, charge_id, qr_string, qr_image_url, expires_at, is_trial } = charge;
  return { payment_id: id, charge_id, qr_string, qr_image_url, expires_at, is_trial };
};

/** The bill that the guest's code is made for: their own part exists only once it is paid. */
export const codedBill = ({ id, split_from }: Pick<OrderRow, 'id' | 'split_from'>): string =>
  split_from ?? id;

const ofOrder = (db: Db, orderId: string) => db.list(qrisCharges, { order_id: orderId });
const unbooked = ({ status, amount, booked, given_back_at }: QrisChargeRow) =>
  status === 'settled' && !given_back_at ? amount - booked : 0;

/** Guests' money that has arrived for this bill and is no payment of it. */
export const unbookedQris = (charges: readonly QrisChargeRow[]): number => addAmounts(charges.map(unbooked));

/** The same by the bill, or by the one that guests who pay separately took theirs off. */
export const arrivedFor = (db: Db, order: Pick<OrderRow, 'id' | 'split_from'>): number =>
  unbookedQris(ofOrder(db, codedBill(order)));

/** The code that a guest can pay now, or has paid without the bill knowing it yet. */
export const liveCharge = (db: Db, orderId: string, now: string): QrisChargeRow | undefined =>
  ofOrder(db, orderId).find(
    (charge) =>
      unbooked(charge) > 0 ||
      (charge.status === 'pending' && charge.expires_at > now && charge.booked < charge.amount),
  );

/** Turns money that has arrived into a payment of the bill, and refuses what has not. Answers where it came from. */
export function bookQris(db: Db, orderId: string, amount: number): NonNullable<PaymentRow['charges']> {
  const arrived = ofOrder(db, orderId).filter((charge) => unbooked(charge) > 0);
  const settled_minor = unbookedQris(arrived);
  if (settled_minor < amount) refuse(422, 'qris_not_settled', { settled_minor });
  let rest = amount;
  return arrived.flatMap((charge) => {
    const part = Math.min(rest, unbooked(charge));
    rest -= part;
    if (part === 0) return [];
    db.update(qrisCharges, charge.id, { booked: charge.booked + part });
    return { id: charge.id, amount: part };
  });
}

/** Money that a cashier saw come by a code while the till couldn't ask for it, whether the gateway has told of it or will. */
export function bookSeenCode(
  db: Db,
  orderId: string,
  { code_id, amount }: Pick<Tender, 'code_id' | 'amount'>,
): PaymentRow['charges'] {
  const charge = db.find(qrisCharges, code_id);
  if (charge?.order_id !== orderId || charge.given_back_at || charge.booked + amount > charge.amount)
    return undefined;
  db.update(qrisCharges, charge.id, { booked: charge.booked + amount });
  return [{ id: charge.id, amount }];
}

const hasCome = (status: AggregatorStatus): boolean => status === 'settled' || status === 'refunded';

/** The gateway says that all of it came by codes, whatever a cashier had to record it as. */
export const cameByCode = (db: Db, { charges = [] }: Pick<PaymentRow, 'charges'>): boolean =>
  charges.length > 0 && charges.every(({ id }) => hasCome(db.get(qrisCharges, id).status));

/** It was other money, or none: what comes by the code is the guest's again. */
export function freeSeenCode(db: Db, { id, charges = [] }: PaymentRow): void {
  if (charges.length === 0) return;
  for (const part of charges) {
    const { booked } = db.get(qrisCharges, part.id);
    db.update(qrisCharges, part.id, { booked: Math.max(0, booked - part.amount) });
  }
  db.update(payments, id, { charges: null });
}

/** What it takes to end codes, also where the gateway calls by itself. */
export type Ending = Telling & Pick<BusinessCall, 'tenantId' | 'gateway' | 'events' | 'afterCommit'>;

/** Ends the codes of a bill that is paid in another way or no more. A guest who was faster keeps the right to the money. */
export const endCharges = (call: Ending, orderId: string): void => endCodes(call, ofOrder(call.db, orderId));

export function endCodes(call: Ending, charges: readonly QrisChargeRow[]): void {
  const { db, gateway, afterCommit } = call;
  for (const charge of charges.filter(({ status }) => status === 'pending')) {
    db.update(qrisCharges, charge.id, { status: 'cancelled' });
    afterCommit(() => {
      gateway
        ?.cancel(charge.charge_id)
        .then((status) => noteStatus(tellAtOnce(call), charge.id, status))
        // `hearOfLeftCodes` ends it again.
        .catch(() => {});
    });
  }
}

/** The same for a bill that is over. What its guests paid by code and it didn't need goes back to them. */
export function closeCharges(call: BusinessCall, orderId: string): void {
  const { db, publish } = call;
  endCharges(call, orderId);
  const unused = ofOrder(db, orderId).filter((charge) => unbooked(charge) > 0);
  for (const charge of unused) noteMoney(db, { ...charge, amount: unbooked(charge) }, 'qris_money_to_return');
  if (unused.length > 0) publish(db.get(orders, orderId).outlet_id, { kind: 'qris_to_return_changed' });
}

/** Late money counts whatever the bill's end was, and settled money can only go back. */
const MAY_BECOME: Record<AggregatorStatus, readonly AggregatorStatus[]> = {
  pending: ['settled', 'failed', 'refunded', 'cancelled'],
  failed: ['settled'],
  cancelled: ['settled'],
  settled: ['refunded'],
  refunded: [],
};

/** For what is heard outside of a request's own writes, so that a refusal takes nothing of it back. */
export const tellAtOnce = ({
  db,
  tenantId,
  events,
}: Pick<BusinessCall, 'db' | 'tenantId' | 'events'>): Telling => ({
  db,
  now: new Date().toISOString(),
  publish: (outletId, event) => events.publish({ tenantId, outletId, event }),
});

/** Keeps what the gateway says of a charge, and tells the tills whose bill has money or a code no more. */
export function noteStatus(telling: Telling, id: string, status: AggregatorStatus): QrisChargeRow {
  const { db } = telling;
  const charge = db.get(qrisCharges, id);
  if (!MAY_BECOME[charge.status].includes(status)) {
    const isEndTold = charge.status === 'cancelled' && status !== 'pending';
    return isEndTold ? db.update(qrisCharges, id, { is_open: null }) : charge;
  }
  const order = charge.order_id ? db.get(orders, charge.order_id) : undefined;
  const isUnbooked = charge.booked < charge.amount;
  if (status === 'settled' && isUnbooked && order && !isOpen(order))
    noteMoney(db, charge, 'qris_money_to_return');
  if (hasCome(status) && !hasCome(charge.status) && charge.booked > 0)
    for (const { id, part } of paymentsBy(db, charge)) explainCount(db, db.get(payments, id), part);
  if (status === 'refunded' && charge.booked > 0) {
    noteMoney(db, charge, 'qris_payment_refunded');
    for (const { id, part } of paymentsBy(db, charge)) {
      const { gateway_returned = 0 } = db.get(payments, id);
      db.update(payments, id, {
        gateway_returned: gateway_returned + part,
        gateway_returned_at: telling.now,
      });
    }
  }
  const noted = db.update(qrisCharges, id, {
    status,
    is_open: status === 'settled' || status === 'refunded' || null,
    ...(status === 'settled' && { settled_at: telling.now }),
  });
  if (order) {
    announce(telling, order, 'order.updated');
    if (!isOpen(order)) telling.publish(order.outlet_id, { kind: 'qris_to_return_changed' });
  }
  return noted;
}

/** Guests who pay separately may have shared the code. Nothing was paid by it long before it was made. */
export const paymentsBy = (db: Db, { id, created_at }: Pick<QrisChargeRow, 'id' | 'created_at'>) =>
  db.select<{ id: string; order_id: string; part: number }>(
    `SELECT payments.id, order_id, part.value ->> 'amount' AS part
    FROM payments CROSS JOIN json_each(payments.charges) part
    WHERE processed_at >= :since AND payments.charges IS NOT NULL AND part.value ->> 'id' = :id`,
    { id, since: new Date(Date.parse(created_at) - DAY_MS).toISOString() },
  );

const noteMoney = (db: Db, { order_id, charge_id, amount }: QrisChargeRow, event_type: AuditKind) =>
  recordAudit(db, { event_type, order_id, details: { charge_id, amount } });

/** Of two bills that become one: what guests paid for the first counts for the second. */
export function moveCharges(call: Ending, sourceId: string, targetId: string): void {
  endCharges(call, sourceId);
  endCharges(call, targetId);
  for (const { id, status } of ofOrder(call.db, sourceId)) {
    if (status === 'settled') call.db.update(qrisCharges, id, { order_id: targetId });
  }
}
