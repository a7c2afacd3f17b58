import type { CatalogItem } from '@meradin/wire/catalog/items';
import { changeOrder } from '../../cart/changeOrder';
import { noteAdded } from '../../cart/lastAdded';
import { firstQty } from '../../cart/minOrders';
import { newLine } from '../../cart/newLine';
import { langToLocale } from '../../i18n/lang';
import { currentLang } from '../../i18n/translate';
import type { CartLine } from '../../order/cartLine';
import type { BundleChild, BundleResult } from './bundleResult';

/**
 * Puts a package into the order. Its line carries the whole price, extra charges included, so that discounts, refunds
 * and guests who pay separately find it in one place. The parts follow it and cost nothing by themselves.
 */
export function addBundle(item: CatalogItem, { parent, children }: BundleResult): void {
  const locale = langToLocale(currentLang() ?? 'ID');
  changeOrder((cart) => {
    const qty = firstQty(item, cart);
    const own = newLine(item, { qty, note: parent.note }, cart, locale);
    const extra = children.reduce(
      (sum, { upchargeMinor, modifierPriceDelta = 0 }) => sum + upchargeMinor + modifierPriceDelta,
      0,
    );
    const line: CartLine = {
      ...own,
      id: parent.localId,
      localId: parent.localId,
      price: Math.max(0, own.price + extra),
      ...(extra !== 0 && { optionsPerUnit: extra }),
    };
    return {
      ...cart,
      order: [...cart.order, line, ...children.map((child) => partLine(child, qty, locale))],
    };
  });
  noteAdded(parent.localId);
}

function partLine(child: BundleChild, qty: number, locale: string): CartLine {
  const { item, size } = child.option;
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
