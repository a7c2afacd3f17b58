import { kilograms } from '../../kit/format/kilograms';
import { fmtNum } from '../../kit/format/money';
import type { CartLine } from '../../order/cartLine';
import { bagsOf } from '../../order/weighedWork';

/** How work was weighed, in figures that read the same in every language. */
export function workRows({ weighed }: CartLine): string[] {
  if (!weighed) return [];
  const bags = bagsOf(weighed).map(kilograms);
  const sum = bags.length > 1 ? `${bags.join(' + ')} = ` : '';
  return [`${sum}${kilograms(weighed.chargedGrams)} kg x ${fmtNum(weighed.pricePerKg)}`];
}
