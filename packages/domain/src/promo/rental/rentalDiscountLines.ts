import type { MoneyMinor } from '../../money/amounts.ts';
import { largestRemainder } from '../../money/largestRemainder.ts';
import { mulDivHalfUp } from '../../money/mulDiv.ts';
import type { RentalTimeLine } from '../../rental/bill/timeLines.ts';
import { RentalPriceError } from '../../rental/types.ts';

/** What a discount changes on the bill at one entertainment tax rate. */
export interface RentalDiscountLine {
  bp: number;
  baseDelta: MoneyMinor;
  serviceDelta?: MoneyMinor;
  taxDelta: MoneyMinor;
  inclusive: boolean;
}

export interface RentalDiscount {
  amount: MoneyMinor;
  lines: RentalDiscountLine[];
  /** The discount asked for, when there was less than that to discount. */
  cappedFrom?: MoneyMinor;
}

/** The rental time of one tax rate. */
interface RateSum {
  bp: number;
  net: MoneyMinor;
  service: MoneyMinor;
  tax: MoneyMinor;
  inclusive: boolean;
}

/** A discount by hand: whole percent of the rental time, or an amount. */
export function rentalDiscountLines(
  lines: readonly RentalTimeLine[],
  mode: 'percent' | 'amount',
  value: number,
): RentalDiscount {
  const isValid = mode === 'percent' ? value <= 100 : mode === 'amount';
  if (!isValid || !Number.isInteger(value) || value < 1) throw new RentalPriceError('discount_invalid');
  const rates = discountableRates(lines);
  const total = rates.reduce((sum, rate) => sum + rate.net, 0);
  if (total <= 0) throw new RentalPriceError('discount_no_charge');

  const asked = mode === 'percent' ? mulDivHalfUp(total, value, 100) : value;
  const amount = Math.min(asked, total);
  const shares = largestRemainder(
    amount,
    rates.map((rate) => rate.net),
  );
  return {
    amount,
    lines: rates.flatMap((rate, index) => (shares[index]! > 0 ? lineOf(rate, shares[index]!) : [])),
    ...(asked > total && { cappedFrom: asked }),
  };
}

/** What a discount may come off: the net time of each rate that costs anything. */
export function discountableNet(lines: readonly RentalTimeLine[]): MoneyMinor {
  return discountableRates(lines).reduce((sum, rate) => sum + rate.net, 0);
}

function discountableRates(lines: readonly RentalTimeLine[]): RateSum[] {
  const rates = new Map<number, RateSum>();
  for (const { bp, subtotal, service = 0, tax, inclusive } of lines) {
    const rate = rates.get(bp) ?? { bp, net: 0, service: 0, tax: 0, inclusive };
    rate.net += subtotal;
    rate.service += service;
    rate.tax += tax;
    rates.set(bp, rate);
  }
  return [...rates.values()].filter((rate) => rate.net > 0).sort((a, b) => a.bp - b.bp);
}

/** The service charge falls with the time, and the tax with both. */
function lineOf({ bp, net, service, tax, inclusive }: RateSum, share: MoneyMinor): RentalDiscountLine {
  const serviceOff = service > 0 ? mulDivHalfUp(service, share, net) : 0;
  const gross = net + service;
  const taxLeft = tax > 0 && gross > 0 ? mulDivHalfUp(tax, gross - share - serviceOff, gross) : tax;
  return {
    bp,
    baseDelta: -share,
    ...(serviceOff !== 0 && { serviceDelta: -serviceOff }),
    taxDelta: taxLeft - tax,
    inclusive,
  };
}
