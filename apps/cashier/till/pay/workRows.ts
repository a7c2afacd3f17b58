import { getCachedReceiptConfig } from '../../api/payment/receiptConfig';
import { kilograms } from '../../kit/format/kilograms';
import { fmtNum } from '../../kit/format/money';
import type { CartLine } from '../../order/cartLine';
import { bagsOf } from '../../order/weighedWork';

/** How work was weighed, and who did it, in figures and names that read the same in every language. */
export function workRows({ weighed, people = [] }: CartLine): string[] {
  const bags = weighed && bagsOf(weighed).map(kilograms);
  const sum = weighed && bags!.length > 1 ? `${bags!.join(' + ')} = ` : '';
  const names = getCachedReceiptConfig().showStaff ? people.map(({ name }) => name).join(' + ') : '';
  return [
    ...(weighed ? [`${sum}${kilograms(weighed.chargedGrams)} kg x ${fmtNum(weighed.pricePerKg)}`] : []),
    ...(names ? [names] : []),
  ];
}
