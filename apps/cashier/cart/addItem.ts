import type { CatalogItem } from '@meradin/wire/catalog/items';
import { langToLocale } from '../i18n/lang';
import { currentLang } from '../i18n/translate';
import { secureUuidV4 } from '../platform/random';
import { addLine, changeDraft } from './cart';
import { changeOrder } from './changeOrder';
import { noteAdded } from './lastAdded';
import { reweighLine } from './linePatch';
import { firstQty } from './minOrders';
import { type ItemChoice, newLine } from './newLine';

const localeNow = () => langToLocale(currentLang() ?? 'ID');

/** Puts what was chosen into the order: onto a like draft, or behind the others. */
export function addItem(item: CatalogItem, choice: ItemChoice): void {
  let into = '';
  changeOrder((cart) => {
    const qty = firstQty(item, cart, choice.variant);
    const line = newLine(item, { qty, ...choice }, cart, localeNow());
    const added = addLine(cart, line, secureUuidV4());
    into = added.lineId;
    return added.cart;
  });
  noteAdded(into);
}

/** Weighed again: the line takes the new choice in place of its old one. */
export const reweighItem = (lineId: string, item: CatalogItem, choice: ItemChoice): void =>
  changeOrder((cart) =>
    changeDraft(cart, lineId, (line) => reweighLine(line, newLine(item, choice, cart, localeNow()))),
  );
