import { addAmounts } from '@meradin/domain/money/amounts';
import { largestRemainder } from '@meradin/domain/money/largestRemainder';
import { mulDivHalfUp } from '@meradin/domain/money/mulDiv';
import { paketUseValue } from '@meradin/domain/money/paketValues';
import {
  previewRefundCash,
  previewRefundTenders,
  refundCashRuleFor,
} from '@meradin/domain/refund/previewRefundTenders';
import type { LotRefund, PaketMoneyBack } from '@meradin/wire/packs/packages';
import { keptByRounding } from '../bills/money.ts';
import { type OrderItemRow, type OrderRow, payments, refunds } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { tenants } from '../core/identity.ts';
import type { Db } from '../core/store/store.ts';
import { debts } from '../customers/debts.ts';
import { outlets } from '../outlet/outlets.ts';
import type { GivenApproval } from '../session/approvals.ts';
import { bookRefund, moneyBack } from '../transactions/bookRefund.ts';
import { viewOf } from '../transactions/recentOrders.ts';
import { isFullyRefunded } from '../transactions/refundOf.ts';
import { paidOrder } from '../transactions/returnMoney.ts';
import { refundFee, valueLeft } from './lots.ts';
import { type LotRow, paketLedger } from './rows.ts';

interface Back {
  lineId: string;
  /** Without the tax. */
  net: number;
  tax: number;
  reason: string;
  approval: GivenApproval | null;
  /** The outlet whose till hands over the money. */
  drawerOf: string | undefined;
}

/** The price that was paid less what the used sessions cost, and less the fee: of it, what is no tax, and the tax. */
export function moneyLeft(
  db: Db,
  lot: LotRow,
  { line_subtotal, line_discount = 0, line_tax_total = 0 }: OrderItemRow,
): Pick<Back, 'net' | 'tax'> & { fee: number } {
  const value = valueLeft(lot);
  const fee = refundFee(lot.rules, value);
  const net = value - fee;
  const paid = line_subtotal - line_discount;
  if (line_tax_total === 0 || paid <= 0) return { net, tax: 0, fee };
  const used = db.list(paketLedger, { lot_id: lot.id });
  const sold = lot.contents.map(
    ({ content_item_id: id, value_left_minor }) =>
      value_left_minor -
      addAmounts(used.flatMap((entry) => (entry.content_item_id === id ? entry.value_minor : []))),
  );
  const price = mulDivHalfUp(paid + line_tax_total, addAmounts(sold), paid);
  const prices = largestRemainder(price, sold);
  const left = addAmounts(
    lot.contents.map(({ sessions, sessions_left }, at) => {
      let rest = prices[at]!;
      for (let n = sessions; n > Math.max(0, sessions_left); n--) rest -= paketUseValue(rest, n);
      return rest;
    }),
  );
  return { net, tax: Math.max(0, left - refundFee(lot.rules, left) - net), fee };
}

/** How an amount of that sale would go back now. */
export function wayBack(call: BusinessCall, order: OrderRow, amount: number): PaketMoneyBack {
  const { db, tenantId } = call;
  const rows = db.list(payments, { order_id: order.id });
  const paid = {
    ...paidOrder(rows, db.list(debts, { source_order_id: order.id })),
    refund_cash_rounding_minor: keptByRounding(rows),
  };
  const plan = previewRefundTenders(paid, amount, false);
  const rule = refundCashRuleFor(db.get(outlets, order.outlet_id), db.get(tenants, tenantId));
  const given = { amount, lines: [] };
  const isLast = isFullyRefunded(order, [...db.list(refunds, { order_id: order.id }), given]);
  const cash = previewRefundCash(paid, plan, rule);
  return { ...moneyBack({ plan, cash, isLast }), bill: billOf(db, order) };
}

/** How it was paid, before any of it goes back. */
function billOf(db: Db, order: OrderRow): PaketMoneyBack['bill'] {
  const { payments: paid, voucher } = viewOf(db, [order])[0]!;
  return { payments: paid, voucher };
}

/** Gives back a part of what a package was sold for, out of the bill that sold it: receipt, drawer and reports agree. */
export function refundSale(
  call: BusinessCall,
  order: OrderRow,
  { lineId, net, tax, reason, approval, drawerOf }: Back,
): Omit<LotRefund, 'fee_minor'> {
  const { db, now, user } = call;
  const line = {
    order_item_id: lineId,
    quantity: '1',
    amount_minor: net,
    tax_refunded_minor: tax,
    service_refunded_minor: 0,
  };
  const bill = billOf(db, order);
  const by = { author: user, approval, reason, at: now, drawerOf };
  const booked = bookRefund(call, order, { amount: net + tax, lines: [line] }, by);
  return {
    refund_id: booked.refund.id,
    amount: booked.refund.amount,
    tax_refunded_minor: tax,
    ...moneyBack(booked),
    bill,
    created_at: now,
  };
}
