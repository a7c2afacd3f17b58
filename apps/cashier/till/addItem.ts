import type { CatalogItem } from '@meradin/wire/items';
import { langToLocale } from '../i18n/lang';
import { currentLang } from '../i18n/translate';
import { secureUuidV4 } from '../platform/random';
import { addLine } from './cart';
import { changeOrder } from './changeOrder';
import { noteAdded } from './lastAdded';
import { type ItemChoice, newLine } from './newLine';

/** Puts what was chosen into the order: onto a like draft, or behind the others. */
export function addItem(item: CatalogItem, choice: ItemChoice): void {
  const locale = langToLocale(currentLang() ?? 'ID');
  let into = '';
  changeOrder((cart) => {
    const added = addLine(cart, newLine(item, choice, cart, locale), secureUuidV4());
    into = added.lineId;
    return added.cart;
  });
  noteAdded(into);
}
