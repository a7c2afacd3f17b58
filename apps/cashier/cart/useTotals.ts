import { type CartTotals, computeCartTotals } from '@meradin/domain/bill/cartTotals';
import { joinTotals } from '@meradin/domain/bill/joinTotals';
import type { TaxedItems } from '@meradin/domain/bill/taxContext';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { useCallback, useSyncExternalStore } from 'react';
import { getTillOutlet, useTillOutlet } from '../api/outlet/useTillOutlet';
import { getTillTenant, useTillTenant } from '../api/outlet/useTillTenant';
import { getCatalog, useCatalog } from '../catalog/useCatalog';
import type { CartLine } from '../order/cartLine';
import { deliveryFeeMinor } from '../order/deliveryDetails';
import { taxContextForCart } from '../order/taxContext';
import { getTillKind } from '../order/tillKind';
import { type CartPromotions, promotionsOfCart } from './billPromotions';
import { type Cart, emptyCart } from './cart';
import { getCart, useCart } from './cartStore';
import { playedTime } from './playedTime';
import { hasAhead, visitParts } from './visitParts';

type Outlet = ReturnType<typeof useTillOutlet>;
type Tenant = ReturnType<typeof useTillTenant>;

/** What is left to pay. */
export const dueOf = (
  cart: Pick<Cart, 'paidToDate'> & Partial<Pick<Cart, 'qrisArrived'>>,
  totals: CartTotals,
): number => Math.max(0, toBookOf(cart, totals) - (cart.qrisArrived ?? 0));

/** What the next payment has to come to, of which some may be there already. */
export const toBookOf = ({ paidToDate }: Pick<Cart, 'paidToDate'>, { totalRounded }: CartTotals): number =>
  Math.max(0, totalRounded - paidToDate);

/** With what the order's promotions give. */
export interface BillTotals extends CartTotals {
  promo: CartPromotions | null;
}

/** Of the order, and of the same with those who play on it. */
let known: readonly { from: readonly unknown[]; totals: BillTotals }[] = [];

/** One sum for pane, payment and receipt: whoever asks for the same cart again gets the same record. */
function totalsOf(cart: Cart, outlet: Outlet, items: TaxedItems, tenant: Tenant): BillTotals {
  const { categoriesById } = getCatalog();
  const { order, orderType, platform, discount, tip, delivery, promotions, customer, payBy, paidAhead } =
    cart;
  const from = [
    ...[order, orderType, platform, discount, tip, delivery, outlet, items, tenant, categoriesById],
    ...[promotions, payBy, ...(promotions.length > 0 ? [customer, paidAhead] : [])],
  ];
  const same = known.find((each) => each.from.every((value, at) => value === from[at]));
  if (same) return same.totals;
  const totals = workOut(cart, outlet, items, tenant);
  known = [{ from, totals }, ...known.slice(0, 1)];
  return totals;
}

/** Of an order for several days, what its parts come to: each of them is a bill of its own. */
function workOut(cart: Cart, outlet: Outlet, items: TaxedItems, tenant: Tenant): BillTotals {
  if (!hasAhead(cart)) return workOutBill(cart, outlet, items, tenant);
  const { sale, ahead } = visitParts(cart);
  const now = workOutBill(sale ?? { ...cart, order: [] }, outlet, items, tenant);
  const later = ahead.map((part) => workOutBill(part.cart, outlet, items, tenant));
  return { ...joinTotals([...(sale ? [now] : []), ...later]), promo: now.promo };
}

function workOutBill(cart: Cart, outlet: Outlet, items: TaxedItems, tenant: Tenant): BillTotals {
  const { order, orderType, discount, tip, delivery } = cart;
  const context = taxContextForCart(cart, outlet, items, tenant, getCatalog().categoriesById);
  const extra = deliveryFeeMinor(delivery, orderType === 'delivery');
  const promo = promotionsOfCart(cart, outlet, context);
  const charges = { tip, manualDiscount: discount?.amount, extra, promoDiscountById: promo?.byLine };
  return { ...computeCartTotals(order, context, charges), promo };
}

/** Of a part of an order, without taking the place of the whole one's sum. */
export const totalsOfPart = (cart: Cart): BillTotals =>
  workOut(cart, getTillOutlet(), getCatalog().knownItemsById, getTillTenant());

/** Outside of what is drawn: of the cart as it is at this moment, or of another one. */
export function getTotals(cart = getCart()): BillTotals {
  return totalsOf(cart, getTillOutlet(), getCatalog().knownItemsById, getTillTenant());
}

/** What a bill of this one thing comes to at such a price: the sum that somebody is told before there is a bill. */
export function askedFor({ id: itemId }: Pick<CatalogItem, 'id'>, price: number): number {
  const order = [{ id: itemId, itemId, name: '', qty: 1, price }];
  return totalsOfPart({ ...emptyCart, orderType: getTillKind().orderTypes[0]!, order }).totalRounded;
}

let joined: { cart: Cart; played: readonly CartLine[]; both: Cart } | undefined;

/** One cart for all who draw it, and so one sum. */
function withPlayed(cart: Cart, played: readonly CartLine[]): Cart {
  if (played.length === 0) return cart;
  if (joined?.cart !== cart || joined.played !== played) {
    joined = { cart, played, both: { ...cart, order: [...cart.order, ...played] } };
  }
  return joined.both;
}

/** "ordered" leaves out the time of guests who still play, which they will have to pay, too. */
export type Counted = 'everything' | 'ordered';

/** The order as its guests would have to pay it now. */
export function useCartToPay(counted: Counted = 'everything'): Cart {
  const cart = useCart((now) => now);
  const { orderId } = cart;
  const follow = useCallback((draw: () => void) => playedTime.follow(orderId, draw), [orderId]);
  const played = useSyncExternalStore(follow, () => playedTime.linesOf(orderId));
  return counted === 'ordered' ? cart : withPlayed(cart, played);
}

export function useTotals(counted?: Counted): BillTotals {
  const cart = useCartToPay(counted);
  const { knownItemsById } = useCatalog();
  return totalsOf(cart, useTillOutlet(), knownItemsById, useTillTenant());
}
