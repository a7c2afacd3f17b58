import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { getCatalog } from '../catalog/useCatalog';
import { currentLocale } from '../i18n/translate';
import type { CartLine, PreorderMark } from '../order/cartLine';
import { secureUuidV4 } from '../platform/random';
import { addLine, applyQtyDelta, type Cart, changeDraft } from './cart';
import { drawLinesFirst, getCart } from './cartStore';
import { changeOrder } from './changeOrder';
import { noteAdded } from './lastAdded';
import { NO_LINE_DISCOUNT, reweighLine } from './linePatch';
import { firstQty } from './minOrders';
import { type ItemChoice, newLine } from './newLine';
import { partsOfPackage } from './partsOf';
import { whenStockAllows, whenStockAllowsParts } from './stockGuard';

/**
 * Puts what was chosen into the order: onto a like draft, or behind the others. Answers whether it did, which may take
 * another look at the stock. With a mark it is ordered for another day.
 */
export function addItem(item: CatalogItem, choice: ItemChoice, mark?: PreorderMark): true | Promise<boolean> {
  const qty = choice.qty ?? firstQty(item, getCart(), choice.variant);
  const goods = { item, sizeId: choice.variant?.id, adding: qty, isAhead: mark !== undefined };
  return whenStockAllows(goods, (preorderMark = mark) => {
    let into = '';
    drawLinesFirst();
    changeOrder((cart) => {
      const line = {
        ...newLine(item, { ...choice, qty }, cart, currentLocale()),
        ...(preorderMark && { preorderMark }),
      };
      // Three haircuts are the work of three people, or of one who does them one after the other.
      const lines = line.cls === 'service' && !line.weighed ? Array(qty).fill({ ...line, qty: 1 }) : [line];
      return lines.reduce((now: Cart, each) => {
        const added = addLine(now, each, secureUuidV4());
        into = added.lineId;
        return added.cart;
      }, cart);
    });
    noteAdded(into);
  });
}

/** Each piece with a number of its own is a line. They are counted by their numbers, and pass the stock. */
export function addSerialLines(
  item: CatalogItem,
  variant: ItemVariant | undefined,
  serials: readonly string[],
): void {
  for (const serial of serials) {
    const id = secureUuidV4();
    changeOrder((cart) => {
      const line = newLine(item, { variant, qty: 1 }, cart, currentLocale());
      return addLine(cart, { ...line, serialNos: [serial] }, id).cart;
    });
    noteAdded(id);
  }
}

/** One more or fewer of what is ordered already. */
export function stepLine(line: CartLine, by: number): void {
  const step = (preorderMark?: PreorderMark) => {
    drawLinesFirst();
    changeOrder((cart) => {
      if (!preorderMark) return applyQtyDelta(cart, line.id, by);
      // Those that are there go home now, and only the others are waited for.
      const { id: _, serverLineId: __, ...more } = line;
      // What was taken off as a sum stays with them.
      const discount = !line.lineDiscountRule && NO_LINE_DISCOUNT;
      return addLine(cart, { ...more, ...discount, qty: by, preorderMark }, secureUuidV4()).cart;
    });
  };
  const item = line.isOpenItem ? undefined : getCatalog().knownItemsById.get(line.itemId ?? '');
  if (!item || by <= 0) step();
  else if (isBundle(item)) void whenStockAllowsParts(partsFor(line, by), () => step());
  else {
    const isAhead = line.preorderMark !== undefined;
    void whenStockAllows({ item, sizeId: line.itemVariantId, adding: by, isAhead }, step);
  }
}

/** What so many more of a package take from the shelf. */
const partsFor = (line: CartLine, by: number) =>
  partsOfPackage(getCart().order, line.id).flatMap(({ itemId = '', itemVariantId: sizeId, qty }) => {
    const item = getCatalog().knownItemsById.get(itemId);
    return item ? { item, sizeId, adding: (qty / line.qty) * by } : [];
  });

/** The customer waits for it until that day; what lies in the cart goes back to the shelf. */
export const orderAhead = (lineId: string, preorderMark: PreorderMark): void =>
  changeOrder((cart) => changeDraft(cart, lineId, (line) => ({ ...line, preorderMark })));

/** It goes home now after all, as far as the shelf has it. */
export function takeNow(line: CartLine): void {
  const take = () => changeOrder((cart) => changeDraft(cart, line.id, ({ preorderMark: _, ...now }) => now));
  const item = line.isOpenItem ? undefined : getCatalog().knownItemsById.get(line.itemId ?? '');
  if (item)
    void whenStockAllows({ item, sizeId: line.itemVariantId, adding: line.qty }, (mark) => !mark && take());
  else take();
}

/** Weighed again: the line takes the new choice in place of its old one. */
export function reweighItem(lineId: string, item: CatalogItem, choice: ItemChoice): void {
  swapGoods(lineId, item, { sizeId: choice.variant?.id, qty: choice.qty ?? 0 }, () =>
    changeOrder((cart) =>
      changeDraft(cart, lineId, (line) => reweighLine(line, newLine(item, choice, cart, currentLocale()))),
    ),
  );
}

/** For a line that becomes more, or another size, `change` waits for the stock. */
export function swapGoods(
  lineId: string,
  item: CatalogItem,
  { sizeId, qty }: { sizeId: string | undefined; qty: number },
  change: () => void,
): void {
  const before = getCart().order.find(({ id }) => id === lineId);
  const isSameSize = !sizeId || sizeId === before?.itemVariantId;
  const isAhead = before?.preorderMark !== undefined;
  if (before && isSameSize && qty <= before.qty) change();
  else
    void whenStockAllows({ item, sizeId, adding: qty, insteadOf: lineId, isAhead }, (preorderMark) => {
      change();
      if (preorderMark) orderAhead(lineId, preorderMark);
    });
}
