import { pickLocalized, pickName } from '@meradin/domain/catalog/localizedName';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { namesOfSize, sizeIn } from '../catalog/variantLabel';
import type { CartLine } from '../order/cartLine';
import { countedOption } from '../order/countedOption';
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
  const options = new Map(
    item.modifier_groups?.flatMap(({ modifiers }) => modifiers.map((option) => [option.id, option] as const)),
  );
  const ids = line.modifierIds ?? [];
  // With one of them gone from the menu, all keep the names that the guest was told.
  const isKnown = ids.length > 0 && ids.every((id) => options.has(id));
  const modifiers = isKnown
    ? ids.map((id) =>
        countedOption(
          pickLocalized(options.get(id)?.name_localized, locale, id),
          line.modifierQuantities?.[id],
        ),
      )
    : line.modifiers;
  const isSame = name === line.name && modifiers?.join('\n') === line.modifiers?.join('\n');
  return isSame
    ? line
    : { ...line, name, modifiers, nameLocalized: item.name_localized, ...(size && { variantLabel: size }) };
}
