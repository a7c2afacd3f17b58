/*
 * Gives a function that names an ordered line in the till's language, falling back to the name
 * sent with the order when the item is unknown or the till is Indonesian.
 */
import { pickLocalized, pickName } from '@meradin/domain/catalog/localizedName';
import type { SiteLine } from '@meradin/wire/guests/siteRequests';
import { useCatalog } from '../catalog/useCatalog';
import { namesOfSize } from '../catalog/variantLabel';
import { useLocale } from '../i18n/I18nProvider';

/** Guests order in Indonesian; whoever answers them reads the names of their own screen. */
export function useOrderedName(): (line: SiteLine) => string {
  const locale = useLocale();
  const { knownItemsById } = useCatalog();
  return ({ name, item_id, variant_id }) => {
    const item = knownItemsById.get(item_id);
    if (!item || locale === 'id-ID') return name;
    // An item with a sole variant shows no size; empty parts are filtered out.
    const size = !item.sole_variant_id && pickLocalized(namesOfSize(item, variant_id), locale, '');
    return [pickName(item, locale), size].filter(Boolean).join(' ');
  };
}
