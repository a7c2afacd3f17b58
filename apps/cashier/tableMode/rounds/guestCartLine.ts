/*
 * Turns one dish of a guest's order into a priced cart line, after checking its item, size and
 * options against the catalog. The checks come first, so newLine and repriced are reached with
 * choices that the item offers.
 */
import { isOrderedAlone } from '@meradin/domain/catalog/orderedAlone';
import { minimumOf, selectionFromIds } from '@meradin/domain/options/selection';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { repriced } from '../../cart/changeOrder';
import { newLine, type Priced } from '../../cart/newLine';
import { liveSizes } from '../../menuBook/bookPrice';
import type { GuestLine } from '../../menuBook/messages';
import type { CartLine } from '../../order/cartLine';
import { clampLineNote } from '../../order/lineNote';

const AT_TABLE: Priced = { orderType: 'dinein', platform: null };

/** A guest's dish as a cashier's tap would have keyed it. Null when it can't be ordered like that, or no more. */
export function guestCartLine(
  item: CatalogItem | undefined,
  { variantId, modifierIds, qty, note = '' }: GuestLine,
  id: string,
  locale: string,
): CartLine | null {
  if (!item?.is_sellable || item.archived_at || !isOrderedAlone(item)) return null;
  const variant = liveSizes(item).find((size) => size.id === variantId);
  // A size that is no longer live refuses the dish; it doesn't fall back to one without a size.
  if (variantId && !variant) return null;
  const groups = item.modifier_groups ?? [];
  const selection = selectionFromIds(groups, modifierIds);
  if (groups.some((group) => (selection[group.id]?.length ?? 0) < minimumOf(group))) return null;
  const known = new Set(groups.flatMap(({ modifiers }) => modifiers.map((option) => option.id)));
  // The minimums above wouldn't notice an option that belongs to none of the item's groups.
  if (!modifierIds.every((option) => known.has(option))) return null;
  const line = newLine(
    item,
    {
      ...(variant && { variant }),
      ...(modifierIds.length > 0 && { selection }),
      qty,
      note: clampLineNote(note.trim()),
    },
    AT_TABLE,
    locale,
  );
  // Spread last, so the caller's id wins: keyedLines passes "cid:position", and a repeated order
  // gets the same ids.
  return { ...repriced(line, item, AT_TABLE), id, orderedAt: new Date().toISOString() };
}
