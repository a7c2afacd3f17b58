import { type PadUnit, padLineQuantity } from '@meradin/domain/stock/stockUnits';
import { padMoney } from '../kit/pad/padValue';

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
