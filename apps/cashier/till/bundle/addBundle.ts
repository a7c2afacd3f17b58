/*
 * Writes packages into the cart as one priced line plus a line at price 0 for each part, tied
 * together by `parentLocalId`. `addBundle` creates them and `changeBundle` swaps the parts through
 * `putParts`; both put the stock question first and change the cart in its callback. `priceWith`
 * puts the extras of the parts onto the package, and `partLine` builds the parts in either case.
 */
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { addLine, isSent } from '../../cart/cart';
import { getCart } from '../../cart/cartStore';
import { changeOrder } from '../../cart/changeOrder';
import { noteAdded } from '../../cart/lastAdded';
import { firstQty } from '../../cart/minOrders';
import { newLine, type Priced, unitPrice } from '../../cart/newLine';
import { partsOfPackage } from '../../cart/partsOf';
import { whenStockAllowsParts } from '../../cart/stockGuard';
import { currentLocale } from '../../i18n/translate';
import type { CartLine } from '../../order/cartLine';
import { localIdOf } from '../../submit/billLines';
import type { BundleChild, BundleResult } from './bundleResult';

/**
 * Puts a package into the order. Its line carries the whole price, extra charges included, so that discounts, refunds
 * and guests who pay separately find it in one place. The parts follow it and cost nothing by themselves.
 */
export function addBundle(item: CatalogItem, { parent, children }: BundleResult): true | Promise<boolean> {
  const locale = currentLocale();
  const qty = firstQty(item, getCart());
  const add = () =>
    changeOrder((cart) => {
      const own = newLine(item, { qty, note: parent.note, allergy: parent.allergy }, cart, locale);
      // The parts already carry `parent.localId` as their `parentLocalId`, so the line has to take
      // exactly this id.
      const line = { ...own, ...priceWith(children, own.price), localId: parent.localId };
      const { cart: now } = addLine(cart, line, parent.localId);
      return { ...now, order: [...now.order, ...children.map((child) => partLine(child, qty, locale))] };
    });
  return whenStockAllowsParts(goodsOf(children, qty), () => {
    add();
    noteAdded(parent.localId);
  });
}

/**
 * `adding` is the number of packages, as each child stands for one piece per package.
 */
const goodsOf = (children: readonly BundleChild[], adding: number) =>
  children.map(({ option, itemVariantID: sizeId }) => ({ item: option.item, sizeId, adding }));

/** Other parts for a package that the kitchen doesn't have yet. What else was said about it stays. */
export function changeBundle(
  item: CatalogItem,
  lineId: string,
  result: BundleResult,
): true | Promise<boolean> {
  const { order } = getCart();
  const before = partsOfPackage(order, lineId).map(({ itemVariantId }) => itemVariantId);
  // Only variants new to the package are put to the stock question. Latte and croissant changed to
  // cappuccino and croissant asks about the cappuccino alone.
  const others = result.children.filter(({ itemVariantID }) => !before.includes(itemVariantID));
  // The 1 only matters when the line is gone, and then `putParts` leaves the cart as it is.
  const qty = order.find(({ id }) => id === lineId)?.qty ?? 1;
  return whenStockAllowsParts(goodsOf(others, qty), () => putParts(item, lineId, result));
}

export const putParts = (item: CatalogItem, lineId: string, { children }: BundleResult): void =>
  changeOrder((cart) => {
    const locale = currentLocale();
    const line = cart.order.find(({ id }) => id === lineId);
    // Looked up again in the current cart, since the stock question may have taken a while and the
    // line may have been removed or sent meanwhile.
    if (!line || isSent(cart, lineId)) return cart;
    const parentLocalId = localIdOf(line);
    const numbered = cart.order.filter((each) => each.parentLocalId === parentLocalId && each.serialNos);
    const parts = children.map((child) => {
      // The result comes with a fresh parent id; the line's own replaces it, or the parts would
      // belong to nothing in the order.
      const part = partLine({ ...child, parentLocalId }, line.qty, locale);
      // What stays in the package is the same piece.
      const at = numbered.findIndex(({ itemVariantId }) => itemVariantId === part.itemVariantId);
      // `splice` takes the old part out of `numbered`, so two equal parts can't both get the same
      // serial numbers.
      return at < 0 ? part : { ...part, serialNos: numbered.splice(at, 1)[0]!.serialNos };
    });
    // Starts from the price without extras, not from `line.price`, which still holds the old ones:
    // a package at 57,000 with 12,000 of extras goes back to 45,000 before the new ones are added.
    const price = priceOfSet(item, cart, line);
    const whole = { ...line, ...priceWith(children, price), localId: parentLocalId };
    return {
      ...cart,
      order: cart.order.flatMap((each) => {
        if (each.id === lineId) return [whole, ...parts];
        return each.parentLocalId === parentLocalId ? [] : [each];
      }),
    };
  });

/** Without extra charges. What was booked costs what was promised. */
export const priceOfSet = (item: CatalogItem, priced: Priced, line?: CartLine): number =>
  (line?.bookingLineId ? line.basePrice : undefined) ?? unitPrice(item, priced);

function priceWith(children: readonly BundleChild[], price: number) {
  const extra = children.reduce(
    (sum, { upchargeMinor, modifierPriceDelta = 0 }) => sum + upchargeMinor + modifierPriceDelta,
    0,
  );
  // Reductions can't take the price below zero: 5,000 with -8,000 gives 0. Without extras
  // `optionsPerUnit` is set to undefined, which overwrites the old amount when this is spread over
  // an existing line.
  return { price: Math.max(0, price + extra), optionsPerUnit: extra || undefined };
}

function partLine(child: BundleChild, qty: number, locale: string): CartLine {
  const { item, size } = child.option;
  // Only names are taken from this line, so the order type given here has no effect on the price,
  // which is 0 below.
  const { name, nameLocalized, variantLabel } = newLine(
    item,
    { variant: size },
    { orderType: 'dinein', platform: null },
    locale,
  );
  return {
    id: child.localId,
    localId: child.localId,
    parentLocalId: child.parentLocalId,
    bundleSlotId: child.slotID,
    itemId: item.id,
    itemVariantId: child.itemVariantID,
    name,
    nameLocalized,
    ...(variantLabel && { variantLabel }),
    qty,
    price: 0,
    ...(child.modifierIds && {
      modifierIds: [...child.modifierIds],
      modifiers: [...(child.modifierLabels ?? [])],
      modifierQuantities: child.modifierQuantities && { ...child.modifierQuantities },
    }),
  };
}
