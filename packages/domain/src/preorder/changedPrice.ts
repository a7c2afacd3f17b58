import { menuPrice } from '../catalog/menuPrice.ts';
import type { MoneyMinor } from '../money/amounts.ts';

type Item = Parameters<typeof menuPrice>[0] & { kind: string };

interface Ordered {
  size: { id: string; unit_price_minor: MoneyMinor };
  quantity: number;
}

/**
 * What each costs once another size or number of it is ordered. What was agreed on stays, but for what the sizes differ by
 * today. Whoever paid the menu's price and takes more has its lower price for so many; nobody loses that by taking fewer.
 */
export function changedPrice(item: Item, each: MoneyMinor, before: Ordered, then: Ordered): MoneyMinor {
  const agreed = Math.max(0, Math.round(each + then.size.unit_price_minor - before.size.unit_price_minor));
  // What is weighed has no price for many.
  if (then.size.id !== before.size.id || then.quantity <= before.quantity || item.kind === 'weight') {
    return agreed;
  }
  const priceFor = (quantity: number) =>
    menuPrice(item, { channel: 'dine_in', sizeId: before.size.id, quantity });
  // Any other price was agreed on, or is that of another list: nobody knows what more would cost by it.
  return priceFor(before.quantity) === each ? Math.min(agreed, priceFor(then.quantity)) : agreed;
}
