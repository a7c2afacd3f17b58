import { menuPrice } from '../catalog/menuPrice.ts';
import type { MoneyMinor } from '../money/amounts.ts';

type Item = Parameters<typeof menuPrice>[0] & { kind: string };

interface Ordered {
  size: { id: string; unit_price_minor: MoneyMinor };
  quantity: number;
}

/**
 * What each costs once another size or number of it is ordered. What was agreed on stays, but for what the sizes differ by
 * today. Whoever paid the menu's price and takes more has its lower price for so many; nobody loses that by taking fewer,
 * but whoever goes back to a number that was ordered before pays what that had cost: perhaps it was the wrong order.
 */
export function changedPrice(
  item: Item,
  each: MoneyMinor,
  before: Ordered,
  then: Ordered,
  once: readonly { quantity: number; price_minor: MoneyMinor }[] = [],
): MoneyMinor {
  const agreed = Math.max(0, Math.round(each + then.size.unit_price_minor - before.size.unit_price_minor));
  // What is weighed has no price for many.
  if (then.size.id !== before.size.id || item.kind === 'weight') return agreed;
  const priceFor = (quantity: number) =>
    menuPrice(item, { channel: 'dine_in', sizeId: before.size.id, quantity });
  // Any other price was agreed on, or is that of another list: nobody knows what more would cost by it.
  if (priceFor(before.quantity) !== each) return agreed;
  if (then.quantity > before.quantity) return Math.min(agreed, priceFor(then.quantity));
  const same = once.findLast(({ quantity }) => quantity === then.quantity);
  return same ? Math.round(same.price_minor / same.quantity) : agreed;
}
