import { addAmounts } from '@meradin/domain/money/amounts';
import {
  buildRefundableLines,
  computeRefundPreview,
  type EarlierRefund,
  refundableOf,
  refundPickable,
  tipLeft,
} from '@meradin/domain/refund/refundPreview';
import type { RefundOrder } from '@meradin/wire/transactions/orderReversals';
import type { RecentOrder } from '@meradin/wire/transactions/recentOrders';
import { quantityText } from '../bills/lines.ts';
import type { OrderRow, RefundRow } from '../bills/rows.ts';
import { refuse } from '../core/refusal.ts';

type Given = Pick<RefundRow, 'amount' | 'lines' | 'tip_minor' | 'delivery_minor'>;

/** What a refund gives back, worked out of what the till sees and in the same way. */
export function refundOf(
  order: RecentOrder,
  earlier: readonly EarlierRefund[],
  body: RefundOrder,
  /** Was paid beyond the sale, and goes back by itself. */
  surplus = 0,
): Given {
  const given =
    body.lines || body.refund_tip
      ? refundedLines(order, earlier, body)
      : { amount: body.amount ?? 0, lines: [] };
  const left = refundableOf(order) - surplus;
  if (given.lines.length === 0 && Math.min(given.amount, left) <= 0) refuse(422, 'refund_nothing_to_return');
  if (given.amount > left || given.amount !== (body.expected_amount_minor ?? given.amount)) {
    refuse(422, 'refund_amount_changed', { amount_minor: Math.min(given.amount, left) });
  }
  return given;
}

function refundedLines(
  order: RecentOrder,
  earlier: readonly EarlierRefund[],
  { lines: wanted = [], refund_tip: withTip, refund_delivery: withDelivery }: RefundOrder,
): Given {
  const lines = buildRefundableLines(order, earlier);
  const quantities = new Map<string, number>();
  for (const { order_item_id, quantity, minutes } of wanted) {
    if (!lines.some((line) => line.orderItemId === order_item_id)) refuse(422, 'refund_line_not_found');
    quantities.set(order_item_id, (quantities.get(order_item_id) ?? 0) + (minutes ?? Number(quantity)));
  }
  const sold = { ...order, tip_amount: tipLeft(order, earlier) };
  const preview = computeRefundPreview(sold, lines, quantities, { withTip, withDelivery });
  if (!refundPickable(preview)) refuse(422, 'refund_nothing_to_return');
  return {
    amount: preview.total,
    ...(preview.tip > 0 && { tip_minor: preview.tip }),
    ...(preview.delivery > 0 && { delivery_minor: preview.delivery }),
    lines: preview.lines.map(({ orderItemId, quantity, net, tax, service }) => ({
      order_item_id: orderItemId,
      quantity: quantityText(quantity),
      amount_minor: net,
      tax_refunded_minor: tax,
      service_refunded_minor: service,
    })),
  };
}

/** Nothing that was sold is left to refund. The tip and the way to the guest were no goods. */
export function isFullyRefunded(
  {
    grand_total,
    tip_amount,
    delivery_fee_minor = 0,
  }: Pick<OrderRow, 'grand_total' | 'tip_amount' | 'delivery_fee_minor'>,
  refunds: readonly (Pick<RefundRow, 'amount' | 'lines'> & Partial<Pick<RefundRow, 'tip_minor'>>)[],
  /** Looks at its goods as well: what a discount has paid for costs nothing, and can still come back. */
  sold?: Parameters<typeof buildRefundableLines>[0],
): boolean {
  const given = refunds.filter(({ amount, tip_minor, lines }) => lines.length > 0 || amount !== tip_minor);
  const back = addAmounts(given.map(({ amount }) => amount));
  if (given.length === 0 || back < grand_total - tip_amount - delivery_fee_minor) return false;
  // Of an amount nobody knows what it was for.
  if (!sold || given.some(({ lines }) => lines.length === 0)) return true;
  return buildRefundableLines(sold, given).every(({ maxQty }) => maxQty === 0);
}
