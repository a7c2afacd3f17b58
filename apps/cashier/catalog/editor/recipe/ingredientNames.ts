import { pickLocalized, pickName } from '@meradin/domain/catalog/localizedName';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { useLocale } from '../../../i18n/I18nProvider';
import { useStore } from '../../../platform/createStore';
import { catalogLists } from '../../catalogStore';

type Items = readonly CatalogItem[];
const maps = new WeakMap<Items, ReadonlyMap<string, CatalogItem>>();

/** Ingredients too, which the till's own look-up leaves out since nobody sells them. */
export function itemNamed(id: string, items: Items | undefined = catalogLists.get()?.items) {
  if (!items) return undefined;
  const known = maps.get(items) ?? new Map(items.map((item) => [item.id, item]));
  maps.set(items, known);
  return known.get(id);
}

/** Names in the person's language, and as the server wrote them where the menu isn't loaded. */
export function useIngredientName(): (itemId: string, sizeId: string, fallback: string) => string {
  const items = useStore(catalogLists, (lists) => lists?.items);
  const locale = useLocale();
  return (itemId, sizeId, fallback) => {
    const item = itemNamed(itemId, items);
    const size = item?.variants?.find(({ id }) => id === sizeId);
    if (!item) return fallback;
    return [pickName(item, locale), pickLocalized(size?.name_localized, locale, '')]
      .filter(Boolean)
      .join(' ');
  };
}
