import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { entryUnit, type PadUnit, padLineQuantity } from '@meradin/domain/stock/stockUnits';
import { padMoney } from '../kit/pad/padValue';
import type { StockRow } from './stockRows';

/** Nobody buys rice by the gram, however little is left: only what is short below a kilogram comes in grams. */
export const boughtIn = ({ units, minimum }: Pick<StockRow, 'units' | 'minimum'>): PadUnit =>
  entryUnit(units, minimum || Number.POSITIVE_INFINITY);

/** What one cost the last time, in digits; empty where nobody knows. */
export const lastPriceIn = (micros: number | undefined, { factor }: Pick<PadUnit, 'factor'>): string =>
  micros ? String(Math.round((micros * factor) / MICROS_PER_RUPIAH) || '') : '';

/** As a receipt has it. The price of a kilogram has no whole rupiah for a gram, so it goes along with the thousand. */
export function receivedLine(
  { text, unit, price }: { text: string; unit: PadUnit; price: string },
  quantity: number,
) {
  const unit_cost_minor = padMoney(price) || undefined;
  if (unit.factor === 1) return { quantity, unit_cost_minor };
  const typed = unit.pack ? padLineQuantity(text, unit)?.quantity : quantity / unit.factor;
  return { quantity: typed ?? 0, alt_unit_factor: unit.factor, unit_cost_minor };
}
