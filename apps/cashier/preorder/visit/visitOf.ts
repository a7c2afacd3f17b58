import { splitByWeights } from '@meradin/domain/preorder/splitByWeights';
import { type VisitFigures, visitFigures } from '@meradin/domain/preorder/visitFigures';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { useMemo } from 'react';
import { getTillOutlet, useTillOutlet } from '../../api/outlet/useTillOutlet';
import { peekTitipanSettings } from '../../api/titipan/titipanSettings';
import { useTitipanSettings } from '../../api/titipan/useTitipanSettings';
import type { Cart } from '../../cart/cart';
import { useCart } from '../../cart/cartStore';
import { discountBaseOf, followDiscount } from '../../cart/followDiscount';
import { type BillTotals, totalsOfPart } from '../../cart/useTotals';
import type { CartLine, PreorderMark } from '../../order/cartLine';
import { EMPTY_DELIVERY } from '../../order/deliveryDetails';

/** A part of the order that is a bill of its own. */
interface Part {
  cart: Cart;
  totals: BillTotals;
  /** Without rounding: that is done once, for all that is paid together. */
  bill: number;
}

export interface OrderedPart extends Part {
  lineId: string;
  /** "Kaos Polos — M ×2" */
  title: string;
  mark: PreorderMark;
}

/** What one customer takes along and orders in one go, and how much of it is paid now. */
export interface Visit {
  sale: Part | null;
  ahead: readonly OrderedPart[];
  figures: VisitFigures;
}

export const hasAhead = ({ order }: Pick<Cart, 'order'>): boolean =>
  order.some(({ preorderMark }) => preorderMark);

let last: { cart: Cart; settings: TitipanSettings | null; visit: Visit | null } | undefined;

/** Null where everything goes home now. */
export function visitOf(cart: Cart, settings: TitipanSettings | null): Visit | null {
  if (last?.cart !== cart || last.settings !== settings)
    last = { cart, settings, visit: partsOf(cart, settings) };
  return last.visit;
}

export const getVisit = (cart: Cart): Visit | null =>
  visitOf(cart, peekTitipanSettings(getTillOutlet()?.id ?? ''));

export function useVisit(): Visit | null {
  const outletId = useTillOutlet()?.id;
  const cart = useCart((now) => now);
  const settings = useTitipanSettings(hasAhead(cart) ? outletId : undefined);
  return useMemo(() => visitOf(cart, settings), [cart, settings]);
}

function partsOf(cart: Cart, settings: TitipanSettings | null): Visit | null {
  if (!hasAhead(cart)) return null;
  const isOf = (line: CartLine, part: CartLine) =>
    line.localId !== undefined && part.parentLocalId === line.localId;
  const ordered = cart.order.filter(({ preorderMark }) => preorderMark);
  const orders = ordered.map((line) => [line, ...cart.order.filter((part) => isOf(line, part))]);
  const gone = new Set(orders.flat().map(({ id }) => id));
  const taken = cart.order.filter(({ id }) => !gone.has(id));
  // What was taken off the whole order is taken off each part of it.
  const amounts = splitDiscount(cart, [...orders, taken]);
  const partOf = (order: readonly CartLine[], at: number, more: Partial<Cart>): Part => {
    const { discount } = cart;
    const own = discount && { ...discount, amount: amounts[at]! };
    const part = followDiscount({ ...cart, order, discount: own?.amount ? own : null, ...more });
    const totals = totalsOfPart(part);
    return { cart: part, totals, bill: totals.total };
  };
  const later: Partial<Cart> = {
    promotions: [],
    tip: 0,
    delivery: EMPTY_DELIVERY,
    ...(cart.orderType === 'delivery' && { orderType: 'retail' }),
  };
  const ahead = orders.map((order, at): OrderedPart => {
    const [line] = order;
    const { id: lineId, name, qty, preorderMark: mark } = line!;
    return { ...partOf(order, at, later), lineId, mark: mark!, title: qty > 1 ? `${name} ×${qty}` : name };
  });
  const sale = taken.length > 0 ? partOf(taken, orders.length, {}) : null;
  const figures = visitFigures({
    sale: sale?.bill ?? null,
    settings,
    deposit: cart.ahead?.deposit ?? null,
    ahead: ahead.map(({ bill, mark }) => ({ bill, payTiming: mark.payTiming })),
  });
  return { sale, ahead, figures };
}

function splitDiscount({ discount }: Cart, orders: readonly (readonly CartLine[])[]): number[] {
  const bases = orders.map(discountBaseOf);
  return discount && bases.some((base) => base > 0)
    ? splitByWeights(discount.amount, bases)
    : bases.map(() => 0);
}
