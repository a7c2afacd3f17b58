import { addAmounts, type MoneyMinor } from './amounts.ts';
import { type OutletRounding, roundToNearest } from './cashRounding.ts';
import { computeLine, type LineResult, type OrderLineInput } from './lineTotals.ts';
import { applyPercentBp, type RoundingMode } from './percent.ts';

export interface OrderInput {
  lines: readonly OrderLineInput[];
  rounding: RoundingMode;
  serviceChargeBp: number;
  /** "stacked" also takes PB1 on the service charge. */
  stackingMode: 'stacked' | 'parallel';
  ppnOnServiceCharge: boolean;
  tipAmount: MoneyMinor;
  orderDiscountAmount: MoneyMinor;
  roundingStrategy: OutletRounding;
}

export interface OrderTotals {
  lines: LineResult[];
  subtotal: MoneyMinor;
  taxTotal: MoneyMinor;
  serviceChargeTotal: MoneyMinor;
  tipAmount: MoneyMinor;
  discountTotal: MoneyMinor;
  roundingAdjustment: MoneyMinor;
  grandTotal: MoneyMinor;
}

/** The totals of preorders and refunds, whose lines each carry a single tax. */
export function computeOrderTotals(order: OrderInput): OrderTotals {
  const { rounding, serviceChargeBp, tipAmount, orderDiscountAmount } = order;
  const lines = order.lines.map((line) => computeLine(line, rounding));
  const subtotal = addAmounts(lines.map((line) => line.base));
  const serviceChargeTotal = applyPercentBp(subtotal, serviceChargeBp, rounding);

  if (serviceChargeTotal > 0) {
    if (order.stackingMode === 'stacked') addPb1OnService(order, lines, serviceChargeTotal);
    if (order.ppnOnServiceCharge) addPpnOnService(order, lines);
  }

  const lineTotal = addAmounts(lines.map((line) => line.total));
  // A discount worth more than the bill makes it free; nobody is owed the difference.
  const unrounded = Math.max(0, lineTotal + serviceChargeTotal + tipAmount - orderDiscountAmount);
  const { rounded, adjustment } = roundToNearest(unrounded, order.roundingStrategy);
  return {
    lines,
    subtotal,
    taxTotal: addAmounts(lines.map((line) => line.tax)),
    serviceChargeTotal,
    tipAmount,
    discountTotal: orderDiscountAmount,
    roundingAdjustment: adjustment,
    grandTotal: rounded,
  };
}

/** The whole PB1 of the service charge sits on the first PB1 line. */
function addPb1OnService({ lines: inputs, rounding }: OrderInput, lines: LineResult[], service: MoneyMinor) {
  const index = inputs.findIndex(({ taxRule }) => taxRule?.code === 'PB1' && taxRule.bp > 0);
  if (index >= 0) addTax(lines[index]!, applyPercentBp(service, inputs[index]!.taxRule!.bp, rounding));
}

/** Each PPN line carries the PPN of its own part of the service charge. */
function addPpnOnService({ lines: inputs, rounding, serviceChargeBp }: OrderInput, lines: LineResult[]) {
  inputs.forEach(({ taxRule }, index) => {
    if (taxRule?.code !== 'PPN' || taxRule.bp <= 0) return;
    const line = lines[index]!;
    addTax(line, applyPercentBp(applyPercentBp(line.base, serviceChargeBp, rounding), taxRule.bp, rounding));
  });
}

function addTax(line: LineResult, tax: MoneyMinor) {
  line.tax += tax;
  line.total += tax;
}
