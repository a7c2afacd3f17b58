/*
 * Resolves the slots of a package against the known items and gives each option what a picker or a
 * list needs to show it. An option is dropped when its item is unknown, its size can't be selected
 * or the outlet doesn't sell it. One that is sold out for now stays and is marked. A choice can
 * therefore have fewer options than were stored, even none, while its pick limits stay the same.
 */
import { isTempOutActive } from '@meradin/domain/catalog/availability';
import type { PickRule } from '@meradin/domain/catalog/bundleSlot';
import { pickName } from '@meradin/domain/catalog/localizedName';
import { isSoldAtOutlet } from '@meradin/domain/catalog/offered';
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { dateNow } from '../api/http/serverClock';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { selectableVariants, variantLabel } from './variantLabel';

/** What a guest may take for a choice of a package. */
export interface BundleOption {
  id: string;
  itemVariantID: string;
  upchargeMinor: number;
  label: string;
  itemID: string;
  item: CatalogItem;
  /** Missing where the item has only one. */
  size?: ItemVariant;
  /** Sold out for now. */
  isOut: boolean;
}

export interface BundleChoice extends PickRule {
  id: string;
  name: string;
  options: BundleOption[];
}

type Items = ReadonlyMap<string, CatalogItem>;

/** What comes with a package, without what the till's outlet doesn't sell; with null for all outlets together. */
export const bundleChoices = (
  { bundle_slots = [] }: Pick<CatalogItem, 'bundle_slots'>,
  itemsById: Items,
  locale: string,
  now = dateNow(),
  outlet: Parameters<typeof isSoldAtOutlet>[1] = getTillOutlet(),
): BundleChoice[] =>
  bundle_slots.map((slot) => ({
    id: slot.id,
    name: slot.name,
    minPick: slot.min_pick,
    maxPick: slot.max_pick,
    options: slot.options.flatMap((option): BundleOption[] => {
      const item = itemsById.get(option.item_id ?? '');
      const sizes = selectableVariants(item?.variants ?? []);
      // The position is kept, not just the size: variantLabel needs it for a size that has nothing
      // but its number. An unknown item has no sizes, so it gives -1 here.
      const at = sizes.findIndex(({ id }) => id === option.item_variant_id);
      if (!item || at < 0 || !isSoldAtOutlet(item, outlet)) return [];
      // A lone size adds nothing to the name. With two or more the label becomes "Kafe Latte —
      // Besar".
      const size = sizes.length > 1 ? sizes[at] : undefined;
      const name = pickName(item, locale);
      return [
        {
          id: option.id,
          itemVariantID: option.item_variant_id,
          upchargeMinor: option.upcharge_minor,
          label: size ? `${name} — ${variantLabel(size, at, { locale })}` : name,
          itemID: item.id,
          item,
          ...(size && { size }),
          isOut: isTempOutActive(item.temp_out_until, now),
        },
      ];
    }),
  }));
