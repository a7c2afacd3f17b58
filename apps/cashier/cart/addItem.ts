import type { CatalogItem } from '@meradin/wire/catalog/items';
import { langToLocale } from '../i18n/lang';
import { currentLang } from '../i18n/translate';
import { secureUuidV4 } from '../platform/random';
import { addLine, type Cart } from './cart';
import { changeOrder } from './changeOrder';
import { noteAdded } from './lastAdded';
import { type ItemChoice, newLine } from './newLine';

/** Puts what was chosen into the order: onto a like draft, or behind the others. */
export function addItem(item: CatalogItem, choice: ItemChoice): void {
  const locale = langToLocale(currentLang() ?? 'ID');
  let into = '';
  changeOrder((cart) => {
    const line = newLine(item, { qty: firstQty(item, cart), ...choice }, cart, locale);
    const added = addLine(cart, line, secureUuidV4());
    into = added.lineId;
    return added.cart;
  });
  noteAdded(into);
}

/** Something that is sold from three on begins with three, and goes on one by one. */
export function firstQty(item: CatalogItem, cart: Cart): number {
  const least = item.kind === 'weight' ? 0 : (item.min_order_qty ?? 0);
  return least > 1 && !cart.order.some(({ itemId }) => itemId === item.id) ? least : 1;
}
