import { splitByWeights } from '@meradin/domain/preorder/splitByWeights';
import type { CartLine, PercentRule, PreorderMark } from '../order/cartLine';
import { EMPTY_DELIVERY } from '../order/deliveryDetails';
import type { Cart, ManualDiscount } from './cart';
import { discountBaseOf, followDiscount } from './followDiscount';

type Lines = readonly CartLine[];

export const hasAhead = ({ order }: Pick<Cart, 'order'>): boolean =>
  order.some(({ preorderMark }) => preorderMark);

/** What goes home now, and each thing that is ordered for another day with the parts of its package. */
function groupsOf(order: Lines): { now: Lines; ahead: readonly [CartLine, ...CartLine[]][] } {
  const ahead = order
    .filter(({ preorderMark }) => preorderMark)
    .map((line): [CartLine, ...CartLine[]] => [line, ...order.filter((part) => isPartOf(part, line))]);
  const gone = new Set(ahead.flat());
  return { now: order.filter((line) => !gone.has(line)), ahead };
}

const isPartOf = (part: CartLine, line: CartLine): boolean =>
  line.localId !== undefined && part.parentLocalId === line.localId;

/** Only these leave the shelf, and only these can have an offer. */
export const goingHome = (order: Lines): Lines => (hasAhead({ order }) ? groupsOf(order).now : order);

export interface VisitParts {
  sale: Cart | null;
  ahead: readonly { cart: Cart; mark: PreorderMark }[];
}

/**
 * What one customer takes along and orders in one go becomes several bills. Each gets its share of what was taken off the
 * whole; offers, tip and delivery belong to what goes home now.
 */
export function visitParts(cart: Cart): VisitParts {
  const { now, ahead } = groupsOf(cart.order);
  const discounts = shareDiscount(cart.discount, [...ahead, now]);
  const later: Partial<Cart> = {
    promotions: [],
    tip: 0,
    delivery: EMPTY_DELIVERY,
    ...(cart.orderType === 'delivery' && { orderType: 'retail' }),
  };
  const partOf = (order: Lines, discount: ManualDiscount | null, more?: Partial<Cart>) =>
    followDiscount({ ...cart, order, discount, ...more });
  return {
    sale: now.length > 0 ? partOf(now, discounts[ahead.length]!) : null,
    ahead: ahead.map(([{ preorderMark: mark, ...line }, ...parts], at) => ({
      cart: partOf([line, ...parts], discounts[at]!, later),
      mark: mark!,
    })),
  };
}

function shareDiscount(discount: ManualDiscount | null, orders: readonly Lines[]): (ManualDiscount | null)[] {
  const bases = orders.map(discountBaseOf);
  if (!discount || !bases.some((base) => base > 0)) return bases.map(() => null);
  const amounts = splitByWeights(discount.amount, bases);
  const { rule } = discount;
  const most = rule?.max_discount_minor ? splitByWeights(rule.max_discount_minor, bases) : undefined;
  return amounts.map((amount, at) => {
    const own: PercentRule | undefined = rule && most ? { ...rule, max_discount_minor: most[at]! } : rule;
    // Without anything left of it, "at most" would read as no limit.
    const isGone = amount === 0 || own?.max_discount_minor === 0;
    return isGone ? null : { ...discount, amount, ...(own && { rule: own }) };
  });
}
