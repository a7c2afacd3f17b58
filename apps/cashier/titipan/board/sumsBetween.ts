import { addAmounts } from '@meradin/domain/money/amounts';
import type { TitipanRow } from '@meradin/wire/titipan/titipanRow';
import type { Translate } from '../../i18n/translate';

type Priced = Pick<TitipanRow, 'lines' | 'bill' | 'grand_total_minor'>;

/**
 * What was taken off an order, as its customer reads it: with the taxes that its prices hold. The bill says it without
 * them, so that a rupiah could be missing; where nothing is added to the prices, what is left of them tells it exactly.
 */
function offPrices({ lines, bill, grand_total_minor: total }: Priced, listed: number): number {
  const { discount_total, service_charge_total, rounding_adjustment } = bill;
  const net = addAmounts(lines.map(({ line_subtotal }) => line_subtotal));
  if (discount_total === 0 || net <= 0) return discount_total;
  const off = Math.round((discount_total * listed) / net);
  const missing = listed + service_charge_total + rounding_adjustment - total;
  return Math.abs(missing - off) <= lines.length + 1 ? missing : off;
}

/** What lies between the prices of an order and its total, so that whoever reads it can add it up. */
export function sumsBetween(order: Priced): { off: number; service: number; tax: number; rounding: number } {
  const listed = addAmounts(order.lines.map((line) => line.price_minor ?? line.line_subtotal));
  const off = offPrices(order, listed);
  const { service_charge_total: service, rounding_adjustment: rounding } = order.bill;
  // Whatever the others don't explain: a till that has no answer yet knows the total, and not its parts.
  const tax = order.grand_total_minor - (listed - off + service + rounding);
  return { off, service, tax, rounding };
}

/** The same as rows above the total. */
export function rowsBetween(order: Priced, t: Translate): { label: string; amount: number }[] {
  if (order.lines.length === 0) return [];
  const { off, service, tax, rounding } = sumsBetween(order);
  return [
    { label: t('titipanHandover.off'), amount: -off },
    { label: t('totals.service'), amount: service },
    { label: t('titipanHandover.taxes'), amount: tax },
    { label: t('totals.rounding'), amount: rounding },
  ].filter(({ amount }) => amount !== 0);
}

/** Whoever asks for it hears that they have their money already. */
export const refundedRow = ({ refunded_minor: amount = 0 }: TitipanRow, t: Translate) =>
  amount > 0 ? [{ label: t('titipanBoard.refunded'), amount: -amount }] : [];
