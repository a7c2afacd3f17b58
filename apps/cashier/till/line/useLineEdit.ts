/*
 * Keeps what somebody types about one cart line and works out, on each render, the patch and the
 * line that would result. The starting values are taken from the line once, on the first render,
 * so another line needs a fresh mount. Nothing is written to the cart here: the caller gets
 * `patch` and `edited` and decides what to do with them.
 */
import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import {
  groupsFallingShort,
  type OptionSelection,
  selectionFromIds,
  selectionPriceDelta,
} from '@meradin/domain/options/selection';
import type { CatalogItem, ItemVariant, ModifierGroup } from '@meradin/wire/catalog/items';
import { useState } from 'react';
import { useCart } from '../../cart/cartStore';
import { repriced } from '../../cart/changeOrder';
import { followLineDiscount } from '../../cart/followDiscount';
import {
  applyLinePatch,
  discountOfLine,
  type LineDiscount,
  type LinePatch,
  type SizeOfLine,
} from '../../cart/linePatch';
import { chosenOptions, newLine } from '../../cart/newLine';
import { useCatalog } from '../../catalog/useCatalog';
import { useLocale } from '../../i18n/I18nProvider';
import type { CartLine, NewCartLine } from '../../order/cartLine';
import { takesPeople } from '../../order/linePeople';
import type { LinePerson } from '../../order/serviceLine';
import { useTillKind } from '../../order/tillKind';
import { goneOptions, withOptions } from './goneOptions';
import type { OptionPicks } from './OptionGroups';

const NO_GROUPS: readonly ModifierGroup[] = [];

export interface LineToEdit {
  line: CartLine;
  /** Missing once it is off the menu: then it stays as it was ordered, but for its options. */
  item: CatalogItem | undefined;
  /**
   * Supplies the option groups, even where `item` is missing. Without it there are no groups to
   * choose from.
   */
  known: CatalogItem | undefined;
}

interface Typed {
  /** Missing where there is nothing to choose. */
  size: ItemVariant | undefined;
  picks: OptionPicks;
  /**
   * True at first if the line has options that the menu lost. Setting it to false takes them off,
   * along with their amount.
   */
  keepsGone: boolean;
  note: string;
  allergy: boolean;
  discount: LineDiscount;
  people: readonly LinePerson[];
  /** Another one than it had. */
  price?: number;
}

/** What somebody changes about a line, and the line as it would be with that. */
export function useLineEdit({ line, item, known }: LineToEdit) {
  const groups = known?.modifier_groups ?? NO_GROUPS;
  const locale = useLocale();
  const { variantsOf } = useCatalog();
  const { hasPeople } = useTillKind();
  const orderType = useCart((cart) => cart.orderType);
  const platform = useCart((cart) => cart.platform);
  const priced = { orderType, platform };
  // Each piece with a number of its own is of the size that it is.
  const sizes = item && !isBundle(item) && !line.serialNos?.length ? variantsOf(item.id) : [];
  // Held from the first render, as the price difference is measured against what the line had, not
  // against the last click.
  const [before] = useState<OptionSelection>(() => selectionFromIds(groups, line.modifierIds ?? []));
  const [gone] = useState(() => goneOptions(line, groups, before));
  const [typed, setTyped] = useState<Typed>(() => ({
    size: sizes.length > 1 ? sizes.find(({ id }) => id === line.itemVariantId) : undefined,
    picks: { selection: before, quantities: line.modifierQuantities ?? {} },
    keepsGone: gone !== undefined,
    note: line.note ?? '',
    allergy: line.allergy === true,
    discount: discountOfLine(line),
    people: line.people ?? [],
  }));
  const { size, picks, keepsGone, note, allergy, discount, people } = typed;

  // Falls back to the line's own size where there is no choice, so such a line never counts as
  // resized.
  const sizeId = size?.id ?? line.itemVariantId;
  const isResized = sizeId !== line.itemVariantId;

  // Of the same size it stays what it was when it was ordered or booked.
  const least =
    line.minPrice === undefined || !item || !isResized
      ? line.minPrice
      : newLine(item, { variant: size }, priced, '').minPrice;
  // The line's price includes its options. At 32,000 with 4,000 of options, the item itself costs
  // 28,000.
  const priceBefore = line.price - (line.optionsPerUnit ?? 0);
  // A typed price wins, then the lowest price of a newly chosen size, then what the line had.
  const price = typed.price ?? (isResized && least !== undefined ? least : priceBefore);
  // An approval covers one price against one minimum. If either moves, it is dropped from the
  // patch and has to be asked for again.
  const isSamePrice = price === priceBefore && least === line.minPrice;

  // `priceDelta` is new options minus old ones, minus lost options that were taken off. If those
  // cost 4,000 and nothing else changed, it is 0 - 4,000 = -4,000.
  const patch: LinePatch = {
    ...withOptions(
      chosenOptions(groups, picks.selection, picks.quantities, locale),
      keepsGone ? gone?.options : undefined,
    ),
    note,
    allergy,
    ...discount,
    priceDelta:
      selectionPriceDelta(groups, picks.selection, picks.quantities, sizeId) -
      selectionPriceDelta(groups, before, line.modifierQuantities, line.itemVariantId) -
      (keepsGone ? 0 : (gone?.amount ?? 0)),
    ...(hasPeople && takesPeople(line) && { people }),
    ...(least !== undefined && {
      own: { price, minPrice: least, minPriceApproval: isSamePrice ? line.minPriceApproval : undefined },
    }),
    size: isResized && item ? sizeOfLine(newLine(item, { variant: size }, priced, locale)) : undefined,
  };
  // Starts from the untouched line each time, so differences don't add up over several renders.
  const patched = applyLinePatch(line, patch);

  // A line without `item` is not repriced, only its discount follows. `fallsShort` excuses a group
  // that began empty only while the lost options are kept.
  return {
    typed,
    // Merges into the latest state, so two changes in the same event both count.
    change: (changes: Partial<Typed>) => setTyped((now) => ({ ...now, ...changes })),
    groups,
    gone,
    sizes,
    sizeId,
    priced,
    patch,
    edited: followLineDiscount(item ? repriced(patched, item, priced) : patched),
    fallsShort: groupsFallingShort(groups, picks.selection).some(
      // What the menu no longer has may have been the choice of this group.
      ({ id }) => !(keepsGone && before[id]?.length === 0),
    ),
  };
}

/**
 * Takes just these fields from a freshly built line; its other fields would know nothing of the
 * note or options already chosen.
 */
const sizeOfLine = ({ name, variantLabel, itemVariantId, basePrice }: NewCartLine): SizeOfLine => ({
  name,
  variantLabel,
  itemVariantId,
  basePrice,
});
