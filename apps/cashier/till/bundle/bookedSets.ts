import { bundlePicksComplete } from '@meradin/domain/catalog/bundlePicks';
import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { useEffect } from 'react';
import { type Cart, draftsOf } from '../../cart/cart';
import { getCart, useCart } from '../../cart/cartStore';
import { bundleChoices } from '../../catalog/bundleChoices';
import { getCatalog, useCatalog } from '../../catalog/useCatalog';
import { currentLocale } from '../../i18n/translate';
import type { CartLine } from '../../order/cartLine';
import { isBeingPaid } from '../pay/isBeingPaid';
import type { TillSheet } from '../sheets';
import { putParts } from './addBundle';
import { lacksWish, onlyWays } from './BundleCfgOverlay';
import { bundleResult, projectBundleChildren } from './bundleResult';

/** Whoever books a set names only the set. Its parts name it by its local id: without one, nobody has said them yet. */
const openSets = (cart: Cart): { line: CartLine; item: CatalogItem }[] =>
  draftsOf(cart).flatMap((line) => {
    const item = line.bookingLineId && !line.localId && getCatalog().knownItemsById.get(line.itemId ?? '');
    return item && isBundle(item) ? [{ line, item }] : [];
  });

const choicesOf = (item: CatalogItem) => bundleChoices(item, getCatalog().itemsById, currentLocale());

/** What is in it anyway. Null where somebody has to choose, or to agree to what it costs beyond the set. */
function fixedParts(item: CatalogItem) {
  const choices = choicesOf(item);
  const picks = onlyWays(choices);
  const isFixed =
    bundlePicksComplete(choices, picks) &&
    choices.every(({ id, options }) => options.length === picks[id]?.length) &&
    choices.every(({ options }) => options.every((each) => each.upchargeMinor === 0 && !lacksWish(each)));
  return isFixed ? projectBundleChildren(choices, picks, {}) : null;
}

/** A set that was booked has its contents on the bill as soon as that stands at the till. */
export function useBookedSets(): void {
  useCatalog();
  const open = useCart((cart) =>
    openSets(cart)
      .map(({ line }) => line.id)
      .join(),
  );
  useEffect(() => {
    if (!open || isBeingPaid(getCart())) return;
    for (const { line, item } of openSets(getCart())) {
      const parts = fixedParts(item);
      const about = { itemId: item.id, name: line.name, unitPriceMinor: line.price };
      if (parts) putParts(item, line.id, bundleResult(about, parts));
    }
  }, [open]);
}

/** What a customer chooses for it is asked before they pay, unless there isn't enough of it left to choose from. */
export function askBookedSet(cart: Cart, goOn: () => void): TillSheet | null {
  const [set] = openSets(cart).filter(({ item }) =>
    choicesOf(item).every(({ minPick, options }) => options.filter(({ isOut }) => !isOut).length >= minPick),
  );
  return set ? { kind: 'bundle', item: set.item, name: set.line.name, lineId: set.line.id, goOn } : null;
}
