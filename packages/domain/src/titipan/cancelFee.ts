import { addAmounts, type MoneyMinor } from '../money/amounts.ts';
import { type CashRounding, roundByPolicy } from '../money/cashRounding.ts';
import { applyExclusiveTax, extractInclusiveTax } from '../money/percent.ts';

/** An order with the rules of the day on which it was taken in. */
export interface CancellableOrder {
  pindahan?: boolean;
  cancel_fee_kind?: 'fixed' | 'percent';
  /** Rupiah, or basis points of what the order costs before charges. */
  cancel_fee_value?: number;
  bill: { subtotal: MoneyMinor; tax_total?: MoneyMinor };
  issues?: readonly { compensation_minor: MoneyMinor }[];
  service_charge_bp: number;
  ppn_bp: number;
  /** Whoever reads a price there reads what is paid: so is the fee. */
  prices_hold_tax?: boolean;
  stacked_pb1_bp: number;
  ppn_on_service_charge: boolean | null;
  rounding_step: number;
  rounding_direction?: string;
  paid_minor: MoneyMinor;
  paid_cash_minor?: MoneyMinor;
}

const share = (amount: MoneyMinor, bp: number): MoneyMinor =>
  amount <= 0 || bp <= 0 ? 0 : Math.floor((amount * bp + 5_000) / 10_000);

export const compensationOf = ({ issues = [] }: Pick<CancellableOrder, 'issues'>): MoneyMinor =>
  addAmounts(issues.map(({ compensation_minor }) => Math.max(0, compensation_minor)));

export const roundingOf = ({
  rounding_direction: direction,
}: Pick<CancellableOrder, 'rounding_direction'>): CashRounding['direction'] =>
  direction === 'up' || direction === 'down' ? direction : 'nearest';

/** The most that a cancellation may cost. What was moved in from paper never agreed to any. */
export function feeCap(order: CancellableOrder): MoneyMinor {
  const { cancel_fee_kind: kind, cancel_fee_value: value = 0, bill } = order;
  if (order.pindahan || !kind) return 0;
  const price = bill.subtotal + (order.prices_hold_tax ? share(bill.subtotal, ppnOf(order)) : 0);
  return Math.max(0, kind === 'fixed' ? value : share(price, value));
}

/** What the shop has made good already counts against the fee. */
export const netFee = (order: CancellableOrder, wished: MoneyMinor): MoneyMinor =>
  Math.max(0, Math.min(wished, feeCap(order) - compensationOf(order)));

/** Work that bore no tax isn't taxed for being called off. */
const ppnOf = ({ ppn_bp, bill }: CancellableOrder): number => (bill.tax_total === 0 ? 0 : ppn_bp);

/** With service charge, taxes and the rounding of cash, like any sale. */
export function feeGrossOf(order: CancellableOrder, fee: MoneyMinor): MoneyMinor {
  if (fee <= 0) return 0;
  const taxed = order.prices_hold_tax ? extractInclusiveTax : applyExclusiveTax;
  const ppn = ppnOf(order);
  const { base, total: withTax } = taxed(fee, ppn, 'half_up');
  const service = share(base, order.service_charge_bp);
  // As on the bill: a service charge on prices that hold their tax is that part of the price.
  const ppnOnService = order.prices_hold_tax
    ? Math.max(0, share(fee, order.service_charge_bp) - service)
    : share(service, ppn);
  const total = addAmounts([
    withTax,
    service,
    share(service, order.stacked_pb1_bp),
    order.ppn_on_service_charge === false ? 0 : ppnOnService,
  ]);
  return roundByPolicy(total, order.rounding_step, roundingOf(order)).rounded;
}

export interface CancelMoney {
  paid: MoneyMinor;
  feeGross: MoneyMinor;
  feeTax: MoneyMinor;
  /** Goes back. */
  back: MoneyMinor;
  /** Is still to be paid. */
  due: MoneyMinor;
}

export function cancelMoney(order: CancellableOrder, fee: MoneyMinor): CancelMoney {
  const paid = order.paid_minor;
  const feeGross = feeGrossOf(order, fee);
  return {
    paid,
    feeGross,
    feeTax: feeGross - fee,
    back: Math.max(0, paid - feeGross),
    due: Math.max(0, feeGross - paid),
  };
}

/** Notes come out of the drawer only where as many went in. */
export const handBackWay = (
  { paid_cash_minor: cash }: Pick<CancellableOrder, 'paid_cash_minor'>,
  amount: MoneyMinor,
): 'cash' | 'transfer' => (cash === undefined || cash >= amount ? 'cash' : 'transfer');
