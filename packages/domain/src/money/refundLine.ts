import type { MoneyMinor } from './amounts.ts';
import { mulDivFloor } from './mulDiv.ts';

export interface RefundSlice {
  net: MoneyMinor;
  tax: MoneyMinor;
  service: MoneyMinor;
  /** The slice that closes the line and returns whatever is left of it. */
  last: boolean;
}

/** The money of the units of a line that are refunded now. Quantities are millionths of a unit. */
export function refundSlice(line: {
  lineNet: MoneyMinor;
  lineTax: MoneyMinor;
  lineService: MoneyMinor;
  lineQtyMicro: number;
  alreadyQtyMicro: number;
  refundQtyMicro: number;
  priorNet: MoneyMinor;
  priorTax: MoneyMinor;
  priorService: MoneyMinor;
}): RefundSlice {
  const { lineNet, lineTax, lineService, lineQtyMicro, alreadyQtyMicro, refundQtyMicro } = line;
  const netLeft = Math.max(0, lineNet - line.priorNet);
  const taxLeft = Math.max(0, lineTax - line.priorTax);
  const serviceLeft = Math.max(0, lineService - line.priorService);
  if (lineQtyMicro <= 0 || refundQtyMicro <= 0) return { net: 0, tax: 0, service: 0, last: false };
  if (alreadyQtyMicro + refundQtyMicro >= lineQtyMicro) {
    return { net: netLeft, tax: taxLeft, service: serviceLeft, last: true };
  }

  const share = (amount: MoneyMinor) => (amount > 0 ? mulDivFloor(amount, refundQtyMicro, lineQtyMicro) : 0);
  const tax = share(lineTax);
  // Net and tax are cut as one amount and lose a rupiah at most; over many small refunds the net parts can
  // then come to more than the line's net, so each also stays within what is left.
  return {
    net: Math.min(share(lineNet + lineTax) - tax, netLeft),
    tax: Math.min(tax, taxLeft),
    service: Math.min(share(lineService), serviceLeft),
    last: false,
  };
}

/** A line's net; some tax-inclusive lines come with a subtotal that still holds the tax. */
export function refundLineNet(line: {
  lineSubtotal: MoneyMinor;
  lineTax: MoneyMinor;
  taxInclusive: boolean;
  lineGross: MoneyMinor;
}): MoneyMinor {
  const { lineSubtotal, lineTax, taxInclusive, lineGross } = line;
  const holdsTax = taxInclusive && lineSubtotal >= lineGross && lineSubtotal + lineTax > lineGross;
  return holdsTax ? Math.max(0, lineGross - lineTax) : lineSubtotal;
}

/** The line's part of the service charge on the order's items. */
export function refundLineService(order: {
  lineNet: MoneyMinor;
  itemSubtotal: MoneyMinor;
  itemService: MoneyMinor;
}): MoneyMinor {
  const { lineNet, itemSubtotal, itemService } = order;
  return itemSubtotal > 0 && itemService > 0 ? mulDivFloor(itemService, lineNet, itemSubtotal) : 0;
}

/** Service that the rounded-down parts left over, returned by the refund that `closes` the sale. */
export function refundServiceRemainder(refund: {
  closes: boolean;
  itemService: MoneyMinor;
  priorService: MoneyMinor;
  thisService: MoneyMinor;
}): MoneyMinor {
  return refund.closes ? Math.max(0, refund.itemService - refund.priorService - refund.thisService) : 0;
}
