import type { BillLineFacts } from '../bill/billLine.ts';
import { type CartTotals, computeCartTotals, type TaxContext } from '../bill/cartTotals.ts';
import { addAmounts, type MoneyMinor } from '../money/amounts.ts';
import { computePresetDiscount, type Preset } from '../promo/presetDiscount.ts';
import { type CancellableOrder, roundingOf } from './cancelFee.ts';

/** Which charges of the day on which its order was taken in a line bears. */
export interface LineCharges {
  taxes: readonly string[];
  /** Its price holds them. */
  held: boolean;
  service: boolean;
}

/** A line as its order's row has it. */
export interface GoodsLine {
  id: string;
  /** What it costs by its price. */
  price_minor?: MoneyMinor | undefined;
  line_subtotal: MoneyMinor;
  /** Taken off this very line, by people or by offers. */
  off_minor?: MoneyMinor | undefined;
  charges?: LineCharges | undefined;
  /** Came along after the bill's discount was promised, which doesn't follow it. */
  is_later?: boolean | undefined;
}

/** An order with the charges of its day, and with what was taken off it as people typed that. */
export interface PricedGoods
  extends Pick<
    CancellableOrder,
    'ppn_bp' | 'service_charge_bp' | 'stacked_pb1_bp' | 'ppn_on_service_charge' | 'rounding_step'
  > {
  pb1_bp: number;
  ppn_bm_bp: number;
  prices_hold_tax?: boolean | undefined;
  rounding_direction?: string | undefined;
  bill: {
    typed_off?: MoneyMinor | undefined;
    /** Behind `typed_off`: a percentage follows the prices. */
    off_rule?: Preset | undefined;
    compensation_total?: MoneyMinor | undefined;
  };
  lines: readonly GoodsLine[];
  /** Of all that was ordered ahead and is fetched in one go, only the sum is rounded. */
  preorder?: unknown;
}

interface Line extends BillLineFacts {
  charges: LineCharges;
}

export const priceOfLine = ({ price_minor, line_subtotal }: GoodsLine): MoneyMinor =>
  price_minor ?? line_subtotal;

/**
 * What an order comes to with these lines, and so much more taken off: by the arithmetic of its bill, so that a sheet
 * says before a change what the server answers after it.
 */
export function goodsTotals(
  order: PricedGoods,
  lines: readonly GoodsLine[] = order.lines,
  cut: MoneyMinor = 0,
): CartTotals {
  const usual = usualCharges(order);
  const facts = lines.map((line): Line => {
    const { id, off_minor = 0, charges = usual } = line;
    return { id, qty: 1, price: priceOfLine(line), lineDiscount: off_minor, charges };
  });
  const manualDiscount = offOf(order, lines) + cut;
  const totals = computeCartTotals(facts, contextOf(order), { manualDiscount });
  return order.preorder ? { ...totals, totalRounded: totals.total } : totals;
}

/** The most that can still be taken off, as somebody types it. */
export const mostOff = (order: PricedGoods): MoneyMinor =>
  Math.max(0, goodsTotals(order).discountBase - offOf(order, order.lines));

function offOf({ bill }: PricedGoods, lines: readonly GoodsLine[]): MoneyMinor {
  const { off_rule: rule, typed_off = 0, compensation_total = 0 } = bill;
  const promisedFor = lines.filter(({ is_later }) => !is_later);
  const base = addAmounts(promisedFor.map((line) => Math.max(0, priceOfLine(line) - (line.off_minor ?? 0))));
  return compensation_total + (rule ? computePresetDiscount(rule, base) : typed_off);
}

type Rates = Pick<PricedGoods, 'ppn_bp' | 'pb1_bp' | 'prices_hold_tax'>;

export const usualCharges = ({ ppn_bp, pb1_bp, prices_hold_tax: held = true }: Rates): LineCharges => ({
  taxes: [...(ppn_bp > 0 ? ['PPN'] : []), ...(pb1_bp > 0 ? ['PB1'] : [])],
  held,
  service: true,
});

function contextOf(order: PricedGoods): TaxContext<Line> {
  const rates = { PPN: order.ppn_bp, PB1: order.pb1_bp, PPN_BM: order.ppn_bm_bp };
  const rules = Object.entries(rates).flatMap(([tax_code, bp]) =>
    bp > 0 ? [{ tax_code, rate: bp / 10_000 }] : [],
  );
  const { service_charge_bp: rateBp } = order;
  return {
    rulesForLine: ({ charges }) => rules.filter(({ tax_code }) => charges.taxes.includes(tax_code)),
    inclusiveForLine: ({ charges }) => charges.held,
    ...(rateBp > 0 && {
      serviceChargeOpts: {
        rateBp,
        appliesToLine: ({ charges }) => charges.service,
        fixedServiceForLine: () => undefined,
        ...(order.ppn_bp > 0 && order.ppn_on_service_charge !== false && { ppnOnService: true as const }),
      },
    }),
    stackingMode: order.stacked_pb1_bp > 0 ? 'stacked' : 'parallel',
    cashRounding: { step: order.rounding_step, direction: roundingOf(order) },
  };
}

/** What is taken off a line stays the same part of it when its price changes. */
export const sameShare = (off: MoneyMinor, before: MoneyMinor, after: MoneyMinor): MoneyMinor =>
  before > 0 ? Math.floor((off * after) / before) : 0;
