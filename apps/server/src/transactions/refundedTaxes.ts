/*
 * Splits the tax in a refund by code. It first takes what earlier refunds gave back off the taxes
 * of the bill, then shares out the new refund, by its lines or else by its amount. The refund that
 * finishes the bill gets whatever is left instead. An earlier refund without taxes by code counts
 * as having given none back.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { largestRemainder } from '@meradin/domain/money/largestRemainder';
import type { OrderItemRow, OrderRow, RefundRow } from '../bills/rows.ts';
import { isFullyRefunded } from './refundOf.ts';

export type Taxes = Record<string, number>;
type Given = Pick<RefundRow, 'amount' | 'lines'> & Partial<Pick<RefundRow, 'tip_minor'>>;
type Sold = Pick<OrderRow, 'taxes_by_code' | 'grand_total' | 'tip_amount' | 'delivery_fee_minor'>;

/** Which taxes went back with a refund; nothing for bills that only know the sum of theirs. */
export function refundedTaxes(
  order: Sold,
  items: readonly Pick<OrderItemRow, 'id' | 'line_taxes_by_code'>[],
  earlier: readonly (Given & Pick<RefundRow, 'taxes_by_code'>)[],
  given: Given,
): Taxes | undefined {
  const { taxes_by_code: charged, grand_total } = order;
  if (!charged) return undefined;
  const left = sumByCode([charged, ...earlier.map(({ taxes_by_code = {} }) => negative(taxes_by_code))]);
  // The money not refunded yet, tip included. The share of an amount is measured against it, with
  // at least 1 to avoid a division by zero.
  const kept = grand_total - addAmounts(earlier.map(({ amount }) => amount));
  // A refund without lines that holds a tip carries no tax.
  if (given.lines.length === 0 && given.tip_minor) return {};
  const wanted =
    given.lines.length > 0
      ? sumByCode(given.lines.map((line) => taxesOfLine(line, items, charged)))
      : parted(Math.round((sumOf(left) * given.amount) / Math.max(1, kept)), left);
  // The last of it takes what rounding has left, so that each tax comes back to nothing.
  const isLast = sumOf(wanted) >= sumOf(left) || isFullyRefunded(order, [...earlier, given]);
  return isLast ? left : wanted;
}

function taxesOfLine(
  { order_item_id, tax_refunded_minor }: RefundRow['lines'][number],
  items: readonly Pick<OrderItemRow, 'id' | 'line_taxes_by_code'>[],
  charged: Taxes,
): Taxes {
  const own = items.find(({ id }) => id === order_item_id)?.line_taxes_by_code;
  // A line without taxes of its own is split in the proportions of the bill.
  return parted(tax_refunded_minor, own && sumOf(own) > 0 ? own : charged);
}

function parted(amount: number, by: Taxes): Taxes {
  const weights = Object.entries(by);
  const parts = largestRemainder(
    amount,
    weights.map(([, weight]) => weight),
  );
  return sumByCode([Object.fromEntries(weights.map(([code], at) => [code, parts[at]!]))]);
}

const sumOf = (taxes: Taxes) => addAmounts(Object.values(taxes));

const negative = (taxes: Taxes): Taxes =>
  Object.fromEntries(Object.entries(taxes).map(([code, amount]) => [code, -amount]));

function sumByCode(all: readonly Taxes[]): Taxes {
  const sums = new Map<string, number>();
  for (const [code, amount] of all.flatMap((taxes) => Object.entries(taxes)))
    sums.set(code, (sums.get(code) ?? 0) + amount);
  // Codes that come to 0 are dropped, so a tax that has gone back in full no longer appears.
  return Object.fromEntries([...sums].filter(([, amount]) => amount !== 0));
}
