import { pickName } from '@meradin/domain/catalog/localizedName';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { namesOfSize, sizeIn } from '../catalog/variantLabel';
import type { CartLine } from '../order/cartLine';
import { optionNames } from '../order/optionNames';
import type { Cart } from './cart';

/** What stands in the order is called as on the menu, also after a change of language. */
export function renameLines(cart: Cart, itemsById: ReadonlyMap<string, CatalogItem>, locale: string): Cart {
  let changed = false;
  const order = cart.order.map((line) => {
    const item = itemsById.get(line.itemId ?? '');
    const named = item ? renamed(line, item, locale) : line;
    changed ||= named !== line;
    return named;
  });
  return changed ? { ...cart, order } : cart;
}

function renamed(line: CartLine, item: CatalogItem, locale: string): CartLine {
  const menuName = pickName(item, locale);
  const size = line.variantLabel && sizeIn(line.variantLabel, namesOfSize(item, line.itemVariantId), locale);
  const name = size ? `${menuName} — ${size}` : menuName;
  const modifiers = optionNames(item, line, locale);
  const isSame = name === line.name && modifiers?.join('\n') === line.modifiers?.join('\n');
  return isSame
    ? line
    : { ...line, name, modifiers, nameLocalized: item.name_localized, ...(size && { variantLabel: size }) };
}
