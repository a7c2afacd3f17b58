import type { MoneyMinor } from '../money/amounts.ts';
import {
  type CashRounding,
  OUTLET_ROUNDING_STEP,
  type OutletRounding,
  roundGrandTotal,
} from '../money/cashRounding.ts';
import { largestRemainder } from '../money/largestRemainder.ts';
import { applyPercentBp, extractInclusiveTax } from '../money/percent.ts';
import {
  type BillLineFacts,
  clampDiscount,
  isFixedCartLine,
  isTimeLine,
  lineDiscountGross,
  lineGross,
} from './billLine.ts';
import { type LineTaxBreakdown, type LineTaxRule, lineTaxBreakdown, rateBp } from './lineTaxBreakdown.ts';

/** By what rules an outlet taxes and rounds a bill of one order type. */
export interface TaxContext<Line extends BillLineFacts = BillLineFacts> {
  /** Absent: the outlet declares no taxes at all. */
  rulesForLine: (line: Line) => readonly LineTaxRule[] | undefined;
  inclusiveForLine: (line: Line) => boolean;
  /** Absent: no service charge. */
  serviceChargeOpts?: {
    rateBp: number;
    appliesToLine: (line: Line) => boolean;
    fixedServiceForLine: (line: Line) => MoneyMinor | undefined;
    /** PPN is charged on the service charge too. */
    ppnOnService?: true;
    /** So is the tax on entertainment, of the lines that bear it. */
    hiburanOnService?: true;
  };
  /** "stacked" taxes the service charge with PB1. */
  stackingMode: 'stacked' | 'parallel';
  cashRounding?: CashRounding;
  outletRounding?: OutletRounding;
}

/** Goes in gross, as the cashier typed it. */
export interface CartCharges {
  tip?: MoneyMinor;
  manualDiscount?: MoneyMinor;
  /** What promotions take off each line. */
  promoDiscountById?: ReadonlyMap<string, MoneyMinor>;
  /** Added after everything else and never taxed here, such as a delivery fee. */
  extra?: MoneyMinor;
}

/**
 * The sums of a bill, all without tax unless said: `subtotal` less `discount`, plus `taxTotal`,
 * `serviceCharge`, `tip` and the extra charge is exactly `total`.
 */
export interface CartTotals {
  subtotal: MoneyMinor;
  /** Of promotions, of the bill, of single lines; together `discount`. */
  diskon: MoneyMinor;
  manualDiscount: MoneyMinor;
  lineDiscount: MoneyMinor;
  discount: MoneyMinor;
  /** Gross: what a discount of the bill may be taken from. */
  discountBase: MoneyMinor;
  /** Gross: what the lines cost, less what each has off by itself. */
  menuSubtotal: MoneyMinor;
  taxTotal: MoneyMinor;
  taxByCode: Map<string, MoneyMinor>;
  /** The part that stood in the prices already, and the part added to them. */
  taxIncludedByCode: Map<string, MoneyMinor>;
  taxAddedByCode: Map<string, MoneyMinor>;
  taxAddedTotal: MoneyMinor;
  taxOnTop: boolean;
  serviceCharge: MoneyMinor;
  tip: MoneyMinor;
  extra: MoneyMinor;
  total: MoneyMinor;
  totalRounded: MoneyMinor;
  roundingStep: MoneyMinor;
  /** Before discounts, as the bill's lines are sent. */
  lineNetById: Map<string, MoneyMinor>;
  lineTaxBpById: Map<string, number>;
  /** After discounts, without the tax on service. */
  lineTaxById: Map<string, MoneyMinor>;
  lineTaxesById: Map<string, ReadonlyMap<string, MoneyMinor>>;
  /** All that was taken off the line, without tax. */
  lineDiscountById: Map<string, MoneyMinor>;
}

interface PricedLine {
  id: string;
  /** What is left after the line's own discount and promotions: the bill's discount is shared by it. */
  open: MoneyMinor;
  fixed: boolean;
  /** Net amounts after each discount in turn; their steps are the discounts without tax. */
  nets: { line: MoneyMinor; promo: MoneyMinor };
  base: MoneyMinor;
  tax: LineTaxBreakdown;
  fixedService?: MoneyMinor;
  /** Missing until the shares are known. */
  service: MoneyMinor;
}

export function computeCartTotals<Line extends BillLineFacts>(
  lines: readonly Line[],
  context: TaxContext<Line>,
  charges: CartCharges = {},
): CartTotals {
  const opened = lines.map((line) => {
    const gross = lineGross(line);
    const own = lineDiscountGross(line, gross);
    const fixed = isFixedCartLine(line);
    const promo = fixed ? 0 : clampDiscount(charges.promoDiscountById?.get(line.id) ?? 0, gross - own);
    return { line, gross, afterOwn: gross - own, open: gross - own - promo, fixed };
  });
  const weights = opened.map(({ open, fixed }) => (fixed ? 0 : Math.max(0, open)));
  const discountBase = weights.reduce((sum, weight) => sum + weight, 0);
  const shares = largestRemainder(clampDiscount(charges.manualDiscount ?? 0, discountBase), weights);

  const priced = opened.map(({ line, gross, afterOwn, open, fixed }, at): PricedLine => {
    const service = context.serviceChargeOpts;
    const rules = context.rulesForLine(line) ?? [];
    const inclusive = context.inclusiveForLine(line);
    const combined = inclusive ? rules.reduce((sum, rule) => sum + rateBp(rule), 0) : 0;
    const net = (amount: MoneyMinor) =>
      combined ? extractInclusiveTax(amount, combined, 'half_up').base : amount;
    const base = open - shares[at]!;
    const fixedService = service?.fixedServiceForLine(line);
    const tax = lineTaxBreakdown({
      rules,
      grossLine: gross,
      lineBase: base,
      fixedService,
      appliesSC: service?.appliesToLine(line) ?? false,
      inclusive,
      ...(isTimeLine(line) ? fixedTaxOf(line) : undefined),
    });
    return {
      id: line.id,
      open,
      fixed,
      nets: { line: net(afterOwn), promo: net(open) },
      base,
      tax,
      fixedService,
      service: 0,
    };
  });

  const serviceCharge = chargeService(priced, context);
  const menuSubtotal = opened.reduce((sum, { afterOwn }) => sum + afterOwn, 0);
  return { ...addUp(priced, serviceCharge, discountBase, context, charges), menuSubtotal };
}

/** Played time brings the tax that its own rules worked out. */
function fixedTaxOf(line: BillLineFacts & { taxCodeFixed?: string; taxAmountFixed?: MoneyMinor }) {
  return line.taxCodeFixed && typeof line.taxAmountFixed === 'number'
    ? { fixedTax: { code: line.taxCodeFixed, amount: line.taxAmountFixed } }
    : undefined;
}

/** On what is left after discounts, each line bearing its share so that taxes on service find their rate. */
function chargeService<Line extends BillLineFacts>(
  lines: PricedLine[],
  context: TaxContext<Line>,
): MoneyMinor {
  const options = context.serviceChargeOpts;
  if (!options) return 0;
  const bases = lines.map(({ tax, fixedService }) =>
    tax.appliesSC && fixedService === undefined ? tax.netBase : 0,
  );
  const charged = applyPercentBp(
    bases.reduce((sum, base) => sum + base, 0),
    options.rateBp,
  );
  const parts = largestRemainder(charged, bases);
  let total = 0;
  lines.forEach((line, at) => {
    line.service = line.fixedService ?? parts[at]!;
    total += line.service;
  });
  return total;
}

function addUp<Line extends BillLineFacts>(
  lines: readonly PricedLine[],
  serviceCharge: MoneyMinor,
  discountBase: MoneyMinor,
  context: TaxContext<Line>,
  charges: CartCharges,
): Omit<CartTotals, 'menuSubtotal'> {
  const included = new Map<string, MoneyMinor>();
  const added = new Map<string, MoneyMinor>();
  const sums = { subtotal: 0, net: 0, diskon: 0, manualDiscount: 0, lineDiscount: 0 };
  for (const { nets, tax } of lines) {
    sums.subtotal += tax.netPre;
    sums.net += tax.netBase;
    sums.lineDiscount += tax.netPre - nets.line;
    sums.diskon += nets.line - nets.promo;
    sums.manualDiscount += nets.promo - tax.netBase;
    addAll(tax.included ? included : added, tax.perCode);
  }
  addAll(added, taxOnService(lines, context));

  const byCode = new Map(included);
  addAll(byCode, added);
  const taxTotal = sumOf(byCode);
  const taxAddedTotal = sumOf(added);
  const tip = charges.tip ?? 0;
  const extra = Math.max(0, charges.extra ?? 0);
  const total = sums.net + taxTotal + serviceCharge + tip + extra;
  const totalRounded = roundGrandTotal(total, context.cashRounding, context.outletRounding);
  return {
    subtotal: sums.subtotal,
    diskon: sums.diskon,
    manualDiscount: sums.manualDiscount,
    lineDiscount: sums.lineDiscount,
    discount: sums.subtotal - sums.net,
    discountBase,
    taxTotal,
    taxByCode: byCode,
    taxIncludedByCode: included,
    taxAddedByCode: added,
    taxAddedTotal,
    taxOnTop: taxAddedTotal !== 0,
    serviceCharge,
    tip,
    extra,
    total,
    totalRounded,
    roundingStep:
      OUTLET_ROUNDING_STEP[context.outletRounding ?? 'none'] || Math.max(0, context.cashRounding?.step ?? 0),
    lineNetById: new Map(lines.map(({ id, tax }) => [id, tax.netPre])),
    lineTaxBpById: new Map(lines.map(({ id, tax }) => [id, tax.pb1Bp + tax.ppnBp + tax.phBp])),
    lineTaxById: new Map(lines.map(({ id, tax }) => [id, sumOf(tax.perCode)])),
    lineTaxesById: new Map(lines.map(({ id, tax }) => [id, tax.perCode])),
    lineDiscountById: new Map(lines.map(({ id, tax }) => [id, tax.netPre - tax.netBase])),
  };
}

/** Summed by rate before the percentage is taken: rounding every line's small share would drift. */
function taxOnService<Line extends BillLineFacts>(
  lines: readonly PricedLine[],
  context: TaxContext<Line>,
): Map<string, MoneyMinor> {
  const bases = new Map<string, ServiceBase>();
  const put = (code: string, bp: number, { service, tax }: PricedLine) => {
    if (!bp || !service) return;
    // 5 % service on a price of 100.000 that holds its tax is 5.000 with tax, not one rupiah more.
    const isWithin = tax.included && tax.perCode.size === 1;
    const key = `${code} ${bp} ${isWithin}`;
    const known = bases.get(key) ?? { code, bp, isWithin, service: 0, prices: 0 };
    known.service += service;
    known.prices += tax.goodsLine;
    bases.set(key, known);
  };
  for (const line of lines) {
    const { tax, fixedService } = line;
    // A fixed service charge already counts into its line's tax base.
    if (fixedService !== undefined) continue;
    const isStacked = context.stackingMode === 'stacked';
    if (isStacked) put('PB1', tax.pb1Bp, line);
    if (isStacked || context.serviceChargeOpts?.hiburanOnService) put('PAJAK_HIBURAN', tax.phBp, line);
    if (context.serviceChargeOpts?.ppnOnService) put('PPN', tax.ppnBp, line);
  }
  const serviceBp = context.serviceChargeOpts?.rateBp ?? 0;
  const taxes = new Map<string, MoneyMinor>();
  for (const { code, bp, isWithin, service, prices } of bases.values()) {
    const tax = isWithin
      ? Math.max(0, applyPercentBp(prices, serviceBp) - service)
      : applyPercentBp(service, bp);
    taxes.set(code, (taxes.get(code) ?? 0) + tax);
  }
  return taxes;
}

interface ServiceBase {
  code: string;
  bp: number;
  /** The prices hold this tax, and no other. */
  isWithin: boolean;
  service: MoneyMinor;
  prices: MoneyMinor;
}

function addAll(into: Map<string, MoneyMinor>, amounts: ReadonlyMap<string, MoneyMinor>): void {
  for (const [code, amount] of amounts) into.set(code, (into.get(code) ?? 0) + amount);
}

const sumOf = (amounts: ReadonlyMap<string, MoneyMinor>): MoneyMinor =>
  [...amounts.values()].reduce((sum, amount) => sum + amount, 0);
