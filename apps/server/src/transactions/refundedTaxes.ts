import { addAmounts } from '@meradin/domain/money/amounts';
import { largestRemainder } from '@meradin/domain/money/largestRemainder';
import type { OrderItemRow, OrderRow, RefundRow } from '../bills/rows.ts';

type Taxes = Record<string, number>;
type Given = Pick<RefundRow, 'lines'>;

/** Which taxes went back with the lines of a refund; nothing for bills that only know the sum of theirs. */
export function refundedTaxes(
  { taxes_by_code: charged, tax_total }: Pick<OrderRow, 'taxes_by_code' | 'tax_total'>,
  items: readonly Pick<OrderItemRow, 'id' | 'line_taxes_by_code'>[],
  earlier: readonly (Given & Pick<RefundRow, 'taxes_by_code'>)[],
  { lines }: Given,
): Taxes | undefined {
  if (!charged || lines.length === 0) return undefined;
  const back = taxOf([{ lines }]);
  // The last of it takes what rounding has left, so that each tax comes back to nothing.
  if (back > 0 && taxOf(earlier) + back === tax_total) {
    return sumByCode([charged, ...earlier.map(({ taxes_by_code = {} }) => negative(taxes_by_code))]);
  }
  return sumByCode(
    lines.map(({ order_item_id, tax_refunded_minor }) => {
      const own = items.find(({ id }) => id === order_item_id)?.line_taxes_by_code;
      const weights = Object.entries(own && addAmounts(Object.values(own)) > 0 ? own : charged);
      const parts = largestRemainder(
        tax_refunded_minor,
        weights.map(([, amount]) => amount),
      );
      return Object.fromEntries(weights.map(([code], at) => [code, parts[at]!]));
    }),
  );
}

const taxOf = (refunds: readonly Given[]) =>
  addAmounts(refunds.flatMap(({ lines }) => lines.map((line) => line.tax_refunded_minor)));

const negative = (taxes: Taxes): Taxes =>
  Object.fromEntries(Object.entries(taxes).map(([code, amount]) => [code, -amount]));

function sumByCode(all: readonly Taxes[]): Taxes {
  const sums = new Map<string, number>();
  for (const [code, amount] of all.flatMap((taxes) => Object.entries(taxes)))
    sums.set(code, (sums.get(code) ?? 0) + amount);
  return Object.fromEntries([...sums].filter(([, amount]) => amount !== 0));
}
