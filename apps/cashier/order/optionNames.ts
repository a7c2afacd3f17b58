import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { CartLine } from './cartLine';
import { countedOption } from './countedOption';

/** The options of a line as the menu has them in this language, whoever took the order. */
export function optionNames(
  item: Pick<CatalogItem, 'modifier_groups'> | undefined,
  line: Pick<CartLine, 'modifiers' | 'modifierIds' | 'modifierQuantities'>,
  locale: string,
): CartLine['modifiers'] {
  const { modifierIds: ids = [], modifierQuantities: times } = line;
  if (ids.length === 0) return line.modifiers;
  const options = new Map(
    item?.modifier_groups?.flatMap(({ modifiers }) =>
      modifiers.map(({ id, name_localized }) => [id, name_localized] as const),
    ),
  );
  // With one of them gone from the menu, all keep the names that the guest was told.
  const isKnown = ids.every((id) => options.has(id));
  return isKnown
    ? ids.map((id) => countedOption(pickLocalized(options.get(id), locale, id), times?.[id]))
    : line.modifiers;
}
