import { extractInclusiveTax } from '@meradin/domain/money/percent';
import { fixedRateOf } from '@meradin/domain/rental/bill/fixedRate';
import { Id, IdOf, OneOf } from '@meradin/wire/fields';
import Type, { type Static } from 'typebox';
import type { Telling } from '../core/call.ts';
import type { Db } from '../core/store/store.ts';
import { type Change, table } from '../core/store/table.ts';
import { openShiftAt, type ShiftRow } from '../shift/shiftRows.ts';
import { changeOrder } from './announce.ts';
import { isStanding, standingLines } from './lines.ts';
import { paidFor } from './money.ts';
import { type OrderItemRow, type OrderRow, orderItems, orders } from './rows.ts';

/** What the business keeps money for, as its receipt says it. */
export const KEPT_FOR = ['DP hangus', 'Biaya batal', 'Tidak diambil'] as const;

/** Such a line is nobody's work, and on no menu. */
export const isKept = ({ item_id, name }: Pick<OrderItemRow, 'item_id' | 'name'>): boolean =>
  item_id === '' && KEPT_FOR.some((reason) => reason === name);

/** The same with the tax in it. */
const KeptFor = Type.Object({
  name: OneOf(KEPT_FOR),
  tax: Type.Object({ code: Type.String(), bp: Type.Integer() }),
  /** Who has ended it. */
  by_user_id: Type.Optional(IdOf('users')),
});
export type KeptFor = Static<typeof KeptFor>;

/** Money that is to be kept as soon as a shift opens, by the id of its bill. */
const waitingToKeep = table(
  'money_to_keep',
  Type.Object({ id: Id, outlet_id: IdOf('outlets'), ...KeptFor.properties }),
  {
    indexes: [['outlet_id']],
  },
);

/**
 * Guests have paid ahead, don't come, and don't get back what is left on `order`. That is earned today: the bill
 * becomes a sale of one line, in the shift that runs now. No money moves, and the day on which it came in stays as it
 * was. Without an open shift it is money paid ahead until the next one opens, and the answer is "waits".
 *
 * What is to go back does so before; goods that were kept for them are the caller's to release.
 */
export function keepMoney(call: Telling, order: OrderRow, keptFor: KeptFor): 'sold' | 'waits' {
  const { db } = call;
  const shift = openShiftAt(db, order.outlet_id);
  if (shift) {
    sell(call, order, keptFor, shift);
    return 'sold';
  }
  if (!db.find(waitingToKeep, order.id)) {
    db.insert(waitingToKeep, { id: order.id, outlet_id: order.outlet_id, ...keptFor });
  }
  return 'waits';
}

/**
 * They come after all: what was kept of their deposit waits for them again. Once the shift that has earned it is over, or
 * the money has gone back, it stays as it is, and the answer is false.
 */
export function releaseMoney(call: Telling, order: OrderRow): boolean {
  const { db } = call;
  if (isWaitingToKeep(db, order.id)) {
    db.remove(waitingToKeep, order.id);
    return true;
  }
  const line = db.list(orderItems, { order_id: order.id }).find((each) => isKept(each) && isStanding(each));
  const amount = paidFor(db, order);
  const isHere = order.status === 'closed' && amount > 0 && amount === order.grand_total;
  if (!line || !isHere || order.sold_shift_id !== openShiftAt(db, order.outlet_id)?.id) return false;
  db.remove(orderItems, line.id);
  changeOrder(call, order, {
    kind: 'rental_dp',
    closed_at: order.opened_at,
    sold_shift_id: null,
    subtotal: amount,
    tax_total: 0,
    taxes_by_code: {},
  });
  return true;
}

export const isWaitingToKeep = (db: Db, orderId: string): boolean =>
  db.find(waitingToKeep, orderId) !== undefined;

/** A shift has opened: it sells what was to be kept meanwhile. */
export function keepWaitingMoney(call: Telling, shift: ShiftRow): void {
  const { db } = call;
  for (const { id, name, tax, by_user_id } of db.list(waitingToKeep, { outlet_id: shift.outlet_id })) {
    sell(call, db.get(orders, id), { name, tax, by_user_id }, shift);
    db.remove(waitingToKeep, id);
  }
}

function sell(
  call: Telling,
  order: OrderRow,
  { name, tax: { code, bp }, by_user_id }: KeptFor,
  shift: ShiftRow,
): void {
  const { db, now } = call;
  const amount = paidFor(db, order);
  // It has gone back by now.
  if (amount <= 0 || order.status === 'voided' || order.status === 'merged') return;
  for (const { id } of standingLines(db, order.id)) {
    db.update(orderItems, id, { kitchen_state: 'cancelled', cancelled_at: now });
  }
  const { base: net, tax } = extractInclusiveTax(amount, bp, 'half_up');
  const taxes = tax > 0 ? { [code]: tax } : {};
  db.insert(orderItems, {
    order_id: order.id,
    name,
    item_id: '',
    quantity: 1,
    unit_price_minor: net,
    line_subtotal: net,
    line_total: amount,
    line_tax_total: tax,
    line_taxes_by_code: taxes,
    kitchen_state: 'served',
    batch_id: `kept:${now}`,
    batch_sent_at: now,
    ...(code === 'PAJAK_HIBURAN' ? asTime({ code, bp, tax }) : { is_open_item: true }),
  });
  // From now on it is a sale.
  db.update(orders, order.id, { kind: null } as Change<OrderRow>);
  changeOrder(call, order, {
    status: 'closed',
    closed_at: now,
    sold_shift_id: shift.id,
    subtotal: net,
    tax_total: tax,
    taxes_by_code: taxes,
    grand_total: amount,
    discount_total: 0,
    service_charge_total: 0,
    tip_amount: 0,
    rounding_adjustment: 0,
    cashier_user_id: by_user_id ?? order.cashier_user_id ?? shift.cashier_user_id,
  });
}

/** Taxed as the hours would have been that nobody played. */
const asTime = ({ code, bp, tax }: { code: string; bp: number; tax: number }): Partial<OrderItemRow> => ({
  line_kind: 'time',
  tax_code_fixed: code,
  tax_rate_fixed: fixedRateOf(bp),
  tax_amount_fixed: tax,
});
