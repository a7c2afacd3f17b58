import { addAmounts } from '@meradin/domain/money/amounts';
import type { Tender } from '@meradin/wire/bills/bills';
import { paidWay } from '@meradin/wire/bills/paidWay';
import type { RecentOrder } from '@meradin/wire/transactions/recentOrders';
import { recordAudit } from '../core/audit.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { rowAt } from '../core/then.ts';
import { redeemPoints, returnPoints } from '../customers/pointMoves.ts';
import { refillBalance, spendBalance } from '../customers/storedValueRows.ts';
import { outlets } from '../outlet/outlets.ts';
import { redeemStamps, returnStamps } from '../packs/stamps.ts';
import { takesMethod } from '../payment/paymentMethods.ts';
import { bookQris, bookSeenCode, codedBill } from '../payment/qrisCharges.ts';
import type { ShiftRow } from '../shift/shiftRows.ts';
import { noteArrived } from '../titipan/rows.ts';
import { type OrderRow, type PaymentRow, payments } from './rows.ts';

/** `payment` repeats or sums up what the list of several tenders says in full. */
export const tendersOf = (body: { payment: Tender; payments?: Tender[] | undefined }): Tender[] =>
  (body.payments?.length ? body.payments : [body.payment]).filter(({ amount }) => amount > 0);

export interface Taking {
  order: OrderRow;
  shift: ShiftRow;
  at: string;
  userId: string;
  /** The bill stays open. */
  deposit: boolean;
  /** The guest has gone: whatever is wrong with the money, it has been taken. */
  isPaid: boolean;
  notes?: string | undefined;
}

export function takeMoney(db: Db, tenders: readonly Tender[], taking: Taking): PaymentRow[] {
  const { order, shift, at, userId, deposit, isPaid, notes } = taking;
  return tenders.map(({ code_id, ...tender }) => {
    const charges =
      tender.method === 'qris_dynamic'
        ? bookQris(db, codedBill(order), tender.amount)
        : bookSeenCode(db, codedBill(order), { code_id, amount: tender.amount });
    const isKnown =
      // Its money has come, whatever the outlet takes by now.
      tender.method === 'qris_dynamic' ||
      isBalance(tender) ||
      isInPoints(tender) ||
      isInStamps(tender) ||
      isFromPlatform(db, order, tender) ||
      isBookedElsewhere(order, tender);
    if (!isKnown && !takesMethod(db, order.outlet_id, tender)) {
      if (!isPaid) refuse(422, 'payment_method_off');
      noteMethod(db, order, tender);
    }
    const payment = db.insert(payments, {
      ...tender,
      charges,
      notes,
      deposit,
      order_id: order.id,
      shift_id: shift.id,
      user_id: userId,
      processed_at: at,
      received_at: new Date().toISOString(),
    });
    // Nothing that came by a code had to wait in a till.
    if (order.titipan && !charges) noteArrived(db, payment);
    if (isBalance(tender)) spendBalance(db, order, payment, { at, userId });
    if (isInStamps(tender)) redeemStamps(db, order, payment, { at, userId, isPaid });
    if (isInPoints(tender)) redeemPoints(db, order, payment, { at, userId, isPaid });
    return payment;
  });
}

/** What a member has paid ahead is theirs to spend at every outlet. */
const isBalance = ({ method }: Pick<Tender, 'method'>): boolean => method === 'stored_value';
const isInStamps = ({ method }: Pick<Tender, 'method'>): boolean => method === 'stamp_card_reward';
const isInPoints = ({ method }: Pick<Tender, 'method'>): boolean => method === 'loyalty_points';

/** The platform that brought the order has taken the guest's money for it, also where the outlet sells there no more. */
function isFromPlatform(db: Db, order: OrderRow, { method }: Tender): boolean {
  const { outlet_id, sales_platform, opened_at } = order;
  if (method !== sales_platform) return false;
  const known = [db.get(outlets, outlet_id), rowAt(db, outlets, outlet_id, opened_at)];
  return known.some((outlet) => outlet?.sales_platforms?.includes(method));
}

/** So has the platform on which guests have booked a unit; whether they have is known with the booking. */
const isBookedElsewhere = ({ kind }: OrderRow, { method }: Tender): boolean =>
  method === 'ayo' && kind === 'rental_dp';

const noteMethod = (db: Db, order: OrderRow, { method, amount }: Tender) =>
  recordAudit(db, { event_type: 'payment_method_off', order_id: order.id, details: { method, amount } });

/** Some of a payment belongs to another bill. It stays in the shift and by the way that it came in. */
export function moveMoney(db: Db, payment: PaymentRow, amount: number, order_id: string): void {
  if (amount === payment.amount) {
    db.update(payments, payment.id, { order_id });
    return;
  }
  const { id: _, tendered_amount, change_amount, client_event_id, ...way } = payment;
  const { moved, kept } = divideCharges(payment, amount);
  db.update(payments, payment.id, { amount: payment.amount - amount, charges: kept });
  db.insert(payments, { ...way, amount, order_id, charges: moved, carries_payment_id: payment.id });
}

/** Each part frees or returns only its own share of what came by codes. */
function divideCharges({ charges }: PaymentRow, amount: number) {
  let left = amount;
  const shares = charges?.map((charge) => {
    const moved = Math.min(left, charge.amount);
    left -= moved;
    return { id: charge.id, moved, kept: charge.amount - moved };
  });
  const of = (part: 'moved' | 'kept') =>
    shares?.filter((share) => share[part] > 0).map((share) => ({ id: share.id, amount: share[part] }));
  return { moved: of('moved'), kept: of('kept') };
}

/** What came in for a bill less what went back. */
export const paidFor = (db: Db, order: OrderRow): number =>
  addAmounts(db.list(payments, { order_id: order.id }).map(({ amount }) => amount));

/** The same without refunds: with so much it was paid, whatever came back to its guests since. */
export const paidAtSale = (rows: readonly PaymentRow[]): number =>
  addAmounts(rows.filter(({ returns_payment_id }) => !returns_payment_id).map(({ amount }) => amount));

/** What is held by what was due back: cash may have been rounded on its way. */
export const heldFor = (db: Db, order: OrderRow): number =>
  paidFor(db, order) - keptByRounding(db.list(payments, { order_id: order.id }));

/** Such as a deposit for an appointment: it was taken when nobody knew yet what the bill would be. */
export const isBeforeBill = ({ processed_at }: Pick<PaymentRow, 'processed_at'>, openedAt: string): boolean =>
  processed_at < openedAt;

/** What came in, each payment with what has gone back of it. */
export const paymentsOf = (rows: readonly PaymentRow[]): RecentOrder['payments'] =>
  withReturns(rows).map(({ payment, refunded }) => ({
    id: payment.id,
    ...paidWay(payment),
    amount: payment.amount,
    refunded,
    ...((payment.gateway_returned ?? 0) > refunded && {
      returned_minor: payment.gateway_returned! - refunded,
    }),
    deposit: payment.deposit,
    processed_at: payment.processed_at,
  }));

function withReturns(rows: readonly PaymentRow[]): { payment: PaymentRow; refunded: number }[] {
  const paid = rows
    .filter(({ amount }) => amount > 0)
    .map((payment) => ({ payment, refunded: refundedOf(rows, payment) }));
  // For goods that are fetched it goes back in one sum of no single payment: first off what came the same way.
  for (const { amount, method } of rows.filter((row) => row.amount < 0 && !row.returns_payment_id)) {
    let back = -amount;
    for (const one of [...paid.filter(({ payment }) => payment.method === method), ...paid]) {
      const part = Math.min(back, Math.max(0, one.payment.amount - one.refunded));
      one.refunded += part;
      back -= part;
    }
  }
  return paid;
}

const refundedOf = (rows: readonly PaymentRow[], { id }: PaymentRow): number =>
  addAmounts(rows.filter((row) => row.returns_payment_id === id).map(refundedBy));

/** Rounded cash counts in full. */
const refundedBy = ({ amount, rounding_kept = 0 }: PaymentRow): number => rounding_kept - amount;

/** What stayed in the drawer of all that went back, since cash can't be paid to the rupiah. */
export const keptByRounding = (rows: readonly PaymentRow[]): number =>
  addAmounts(rows.map(({ rounding_kept = 0 }) => rounding_kept));

export interface Return {
  method: string;
  amount: number;
  /** Of the amount: what stays in the drawer because cash is rounded. */
  kept?: number;
  /** "" when it belongs to no payment of its own. */
  paymentId?: string | undefined;
}

/** Gives money back, out of the drawer or over the rail that it came on. */
export function giveBack(
  db: Db,
  returns: readonly Return[],
  taking: Omit<Taking, 'deposit' | 'isPaid'>,
): void {
  const { order, shift, at, userId } = taking;
  for (const { method, amount, paymentId, kept = 0 } of returns) {
    db.insert(payments, {
      order_id: order.id,
      shift_id: shift.id,
      method,
      amount: kept - amount,
      ...(kept !== 0 && { rounding_kept: kept }),
      user_id: userId,
      deposit: false,
      returns_payment_id: paymentId || null,
      processed_at: at,
    });
  }
  const toBalance = returns.filter(isBalance).map(({ amount }) => amount);
  if (toBalance.length > 0) refillBalance(db, order.id, addAmounts(toBalance), { at, userId });
  if (returns.some(isInStamps)) returnStamps(db, order.id, { at, userId });
  if (returns.some(isInPoints)) returnPoints(db, order.id, { at, userId });
}
