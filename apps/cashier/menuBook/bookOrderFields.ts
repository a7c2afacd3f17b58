/*
 * Builds the ordering half of a dish from a catalog item. Prices and sizes come from bookPrice,
 * names from bookNameOf, and the small helpers return either an object to spread or undefined, so
 * a field with nothing to say is left out. Sizes and modifier groups are shaped separately and
 * joined in one literal.
 */
import { tiersForVariant } from '@meradin/domain/catalog/menuPrice';
import { isOrderedAlone } from '@meradin/domain/catalog/orderedAlone';
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { variantLabel } from '../catalog/variantLabel';
import { bookNameOf } from './bookName';
import { isWeighed, liveSizes, tablePrice } from './bookPrice';
import type { BookGroup, BookOrderFields, BookVariant } from './bookTypes';
import { soldOutSizeKey } from './soldOutFromStock';

/**
 * Equal orders keep the catalog's sequence, since the sort is stable.
 */
const byOrder = (one: { displayOrder: number }, other: { displayOrder: number }) =>
  one.displayOrder - other.displayOrder;

const tiersOf = (item: CatalogItem, sizeId?: string) => {
  const qtyTiers = tiersForVariant(item.qty_price_tiers, sizeId);
  return qtyTiers?.length ? { qtyTiers } : undefined;
};
/**
 * A minimum of 3 gives { minQty: 3 }; 1, 0 or none adds no field.
 */
const minimumOf = ({ min_order_qty: minQty = 0 }: { min_order_qty?: number }) =>
  minQty > 1 ? { minQty } : undefined;

/** What the page needs to take an order for an item. */
export function bookOrderFields(item: CatalogItem, soldOut: ReadonlySet<string>): BookOrderFields {
  const isPackage = item.kind === 'bundle' || item.kind === 'paket';
  const sizes = liveSizes(item);
  // The map makes a new array, so sorting it leaves the catalog's own list as it was.
  const groups = (item.modifier_groups ?? []).map(groupOf).sort(byOrder);

  const sizeOf = (size: ItemVariant, index: number): BookVariant => {
    const label = variantLabel(size, index);
    const name = bookNameOf(size.name_localized, label);
    // A blank Indonesian name gives way to the label; the other languages stay.
    return {
      id: size.id,
      n: name.id.trim() ? name : { ...name, id: label },
      priceMinor: tablePrice(item, size),
      ...tiersOf(item, size.id),
      ...minimumOf(size),
      ...(soldOut.has(soldOutSizeKey(item.id, size.id)) && { soldOut: true }),
    };
  };
  // Two or more sizes carry their own tiers. A single size isn't listed, so its tiers move up to
  // the item, found by the sole variant's id or else the first size's.
  return {
    id: item.id,
    priceMinor: isWeighed(item) ? null : tablePrice(item),
    ...(sizes.length > 1
      ? { variants: sizes.map(sizeOf) }
      : tiersOf(item, item.sole_variant_id ?? sizes[0]?.id)),
    ...(groups.length > 0 && { modifierGroups: groups }),
    ...minimumOf(item),
    orderable: isOrderedAlone(item),
    ...(isPackage && { askWhy: 'bundle' }),
  };
}

/**
 * A missing display order counts as 0 for groups and options alike.
 */
const groupOf = (group: NonNullable<CatalogItem['modifier_groups']>[number]): BookGroup => ({
  id: group.id,
  n: bookNameOf(group.name_localized, group.id),
  min: group.selection_min,
  max: group.selection_max,
  required: group.is_required,
  displayOrder: group.display_order ?? 0,
  options: group.modifiers
    .map(({ id, name_localized, price_delta_minor, size_overrides, display_order }) => ({
      id,
      n: bookNameOf(name_localized, id),
      deltaMinor: price_delta_minor,
      ...(size_overrides && Object.keys(size_overrides).length > 0 && { sizeOverrides: size_overrides }),
      displayOrder: display_order ?? 0,
    }))
    .sort(byOrder),
});
