import { largestRemainder, refundSlice } from '@meradin/domain';
import type { RefundOrder } from '@meradin/wire/orderReversals';
import { refuse } from '../core/refusal.ts';
import type { OrderItemRow, OrderRow, RefundRow } from './rows.ts';

type RefundedLine = RefundRow['lines'][number];

const MICROS = 1_000_000;

/**
 * What the given units of a bill's lines were paid with. The tip stays with the staff; discounts, taxes and charges
 * are shared by what the lines cost, and the last unit of a line takes what rounding left over.
 */
export function refundedLines(
  order: OrderRow,
  lines: readonly OrderItemRow[],
  wanted: NonNullable<RefundOrder['lines']>,
  earlier: readonly RefundedLine[],
): RefundedLine[] {
  const paid = largestRemainder(
    order.grand_total - order.tip_amount,
    lines.map(({ line_total }) => line_total),
  );
  return wanted.flatMap(({ order_item_id, quantity }) => {
    const index = lines.findIndex(({ id }) => id === order_item_id);
    const line = lines[index] ?? refuse(422, 'refund_line_not_found');
    const before = earlier.filter((refunded) => refunded.order_item_id === order_item_id);
    const back = before.reduce((sum, refunded) => sum + refunded.quantity, 0);
    const units = Math.min(quantity, line.quantity - back);
    if (units <= 0) return [];
    const { net } = refundSlice({
      lineNet: paid[index]!,
      lineTax: 0,
      lineService: 0,
      lineQtyMicro: Math.round(line.quantity * MICROS),
      alreadyQtyMicro: Math.round(back * MICROS),
      refundQtyMicro: Math.round(units * MICROS),
      priorNet: before.reduce((sum, refunded) => sum + refunded.amount_minor, 0),
      priorTax: 0,
      priorService: 0,
    });
    return [{ order_item_id, quantity: units, amount_minor: net }];
  });
}
