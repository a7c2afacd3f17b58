/*
 * Turns the lines of a sale or bill into what cooks read: names in their language, size, quantity,
 * note, station and category. Held lines drop out first, then each line is projected by itself,
 * and a last pass replaces packages with their parts and removes what nobody makes. That pass
 * matches `kept` and `projected` by position, so both must keep the same length and order. Without
 * a catalog the lines still come through, with what they say about themselves.
 */
import { pickLocalized, pickName } from '@meradin/domain/catalog/localizedName';
import { isNotMade } from '@meradin/domain/kitchen/station';
import { piecesText } from '@meradin/domain/stock/dualUnit';
import type { BillLine } from '@meradin/wire/bills/bills';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { CatalogMaps } from '../catalog/catalogMaps';
import { variantLabel } from '../catalog/variantLabel';
import { type AppLang, langToLocale } from '../i18n/lang';
import { translate } from '../i18n/translate';
import { weighedUnitOf } from '../order/weighedUnitOf';
import { catalogItemFinder } from './catalogItemFinder';
import { lineStationResolver } from './lineStationResolver';
import type { KitchenCategory, KitchenTicketLine } from './ticket';

/** A line as a sale or an open bill sends it; a cancel slip adds what the kitchen still has to make. */
export type KitchenLineBody = Partial<BillLine> &
  Pick<BillLine, 'quantity'> & { kitchenState?: string; remainingQty?: number };

/** For a line that says nothing about itself. */
export const KITCHEN_NAME_PLACEHOLDER = 'Item';

/** The lines as a kitchen reads them, in its language. What waits for a later course isn't among them. */
export function projectKitchenLines(
  lines: readonly KitchenLineBody[],
  catalog: CatalogMaps | null,
  lang: AppLang,
): KitchenTicketLine[] {
  const locale = langToLocale(lang);
  const find = catalog ? catalogItemFinder(catalog) : () => undefined;
  const stationOf = lineStationResolver(catalog);
  const kept = lines.filter(({ hold_for_later }) => !hold_for_later);
  const projected = kept.map((line): KitchenTicketLine => {
    const isOpen = line.is_open_item === true;
    const item = isOpen ? undefined : find(line.item_id, line.item_variant_id);
    const categoryId = isOpen ? line.open_category_id : item?.category_id;
    // The line's own station comes first, and one of mere spaces counts as none. Something typed
    // in has no item to look up, so it gets a station from the line or not at all.
    const station =
      line.kitchen_station?.trim() || (!isOpen && stationOf(line.item_id, line.item_variant_id));
    return {
      name: nameOf(line, item, locale),
      nameLocalized: item?.name_localized,
      variant:
        [
          item && kitchenVariantName(item, line.item_variant_id, lang),
          piecesText(item?.dual_unit, line.pieces),
        ]
          .filter(Boolean)
          .join(' · ') || undefined,
      qty: line.quantity,
      qtyUnitLabel: (line.weight_unit_label ?? weighedUnitOf(item)) || undefined,
      modifiers: [...(line.modifiers ?? [])],
      note: line.note ?? '',
      allergy: line.allergy || undefined,
      station: station || undefined,
      category: catalog ? kitchenLineCategory(categoryId, catalog, locale) : undefined,
      remainingQty: line.remainingQty,
    };
  });

  // Packages are in here although they get no row, because their parts need their name, note and
  // allergy. A held package is missing, so its parts stand for themselves.
  const byLocalId = new Map(kept.map(({ local_id }, at) => [local_id, projected[at]!]));
  const isCooked = isCookedAmong(kept);
  return projected.flatMap((line, at) => {
    // A package is judged by whether parts point to it, not by the item's kind: one without parts
    // here is cooked as a dish.
    if (!isCooked(kept[at]!) || isNotMade(line.station)) return [];
    const { parent_local_id: bundleKey } = kept[at]!;
    const parent = bundleKey && byLocalId.get(bundleKey);
    if (!parent) return line;
    const note = [parent.note, line.note].filter(Boolean).join(', ');
    // An allergy noted on the package holds for each of its parts, and a part keeps its own.
    const allergy = line.allergy || parent.allergy;
    return { ...line, note, allergy, bundleParentName: parent.name, bundleKey };
  });
}

/** A package is cooked by its parts, which say what its guests have asked for with it. */
export function isCookedAmong(lines: readonly KitchenLineBody[]): (line: KitchenLineBody) => boolean {
  // Lines without a parent put an empty value into the set. It does no harm, since a line without
  // `local_id` is let through before the set is asked.
  const packages = new Set(lines.map(({ parent_local_id }) => parent_local_id));
  return ({ local_id }) => !local_id || !packages.has(local_id);
}

/**
 * Empty text falls through to the next choice: typed name, name on the menu, `kitchen_name`, item
 * id, placeholder. So an unknown 'x1' is printed as "x1" and an empty line as "Item".
 */
function nameOf(line: KitchenLineBody, item: CatalogItem | undefined, locale: string): string {
  const own = line.is_open_item ? line.open_name : undefined;
  return (
    own ||
    (item && pickName(item, locale)) ||
    line.kitchen_name?.trim() ||
    line.item_id ||
    KITCHEN_NAME_PLACEHOLDER
  );
}

/** Nothing for an item that has only one size. */
export function kitchenVariantName(
  { variants = [] }: CatalogItem,
  variantId: string | null | undefined,
  lang: AppLang,
): string | undefined {
  // An unknown id gives -1, where no variant is found, so the result is undefined. The position
  // goes on to `variantLabel`.
  const at = variants.findIndex(({ id }) => id === variantId);
  const variant = variants[at];
  if (!variant || variants.length < 2) return undefined;
  return variantLabel(variant, at, {
    fallback: translate('variantPicker.defaultLabel', lang),
    locale: langToLocale(lang),
  });
}

/**
 * Gives null for a line without a category, or with an unknown or archived one; the caller puts
 * undefined where there is no catalog to ask. `sortName` is the Indonesian name in every language.
 */
function kitchenLineCategory(
  id: string | undefined,
  { categoriesById }: CatalogMaps,
  locale: string,
): KitchenCategory | null {
  const category = id ? categoriesById.get(id) : undefined;
  if (!id || !category || category.archived_at) return null;
  const { name_localized, display_order: order } = category;
  return { id, name: pickLocalized(name_localized, locale, id), order, sortName: name_localized['id-ID'] };
}
