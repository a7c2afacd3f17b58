import { pickName } from '@meradin/domain/catalog/localizedName';
import type { CatalogItem } from '@meradin/wire/catalog/items';

/** What a sale has noted in Indonesian, as whoever reads it calls the item. Renamed since, it stays what was sold. */
export const soldName = (noted: string, item: CatalogItem | undefined, locale: string): string =>
  item?.name_localized['id-ID'] === noted ? pickName(item, locale) : noted;
