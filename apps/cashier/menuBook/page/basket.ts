import { leastToAdd } from '@meradin/domain/catalog/minOrder';
import { formatNumber } from '@meradin/domain/money/formatIDR';
import { type QtyTier, tieredUnitPrice } from '@meradin/domain/money/qtyTiers';
import {
  type OptionGroup,
  selectedModifierIds,
  selectionFromIds,
  selectionPriceDelta,
} from '@meradin/domain/options/selection';
import type { BookItem, BookOrderFields } from '../bookTypes';
import type { GuestLine } from '../messages';

export type Dish = BookItem & BookOrderFields;

export interface BasketLine {
  itemId: string;
  variantId?: string;
  qty: number;
  modifierIds: readonly string[];
  /** The till says that it is sold out. */
  unavailable?: boolean;
}

export const MAX_QTY = 999;

/** What is sold from ten on begins with ten, and goes on one by one, also beside what is on the bill. */
export const leastOf = (
  { id, minQty, variants }: Dish,
  variantId: string | undefined,
  ordered: Parameters<typeof leastToAdd>[2],
): number =>
  leastToAdd(
    {
      id,
      kind: 'menu_item',
      min_order_qty: minQty,
      variants: variants?.map((size) => ({ id: size.id, min_order_qty: size.minQty })),
    },
    variantId,
    ordered,
  );

/** Lines with the same key are one line. */
export const keyOf = ({ itemId, variantId = '', modifierIds }: BasketLine): string =>
  [itemId, variantId, ...modifierIds].join('~');

/** The dish's groups in the words of the till's own rules. */
export const optionGroupsOf = (dish: Dish): OptionGroup[] =>
  (dish.modifierGroups ?? []).map((group) => ({
    id: group.id,
    is_required: group.required,
    selection_min: group.min,
    selection_max: group.max,
    modifiers: group.options.map(({ id, deltaMinor, sizeOverrides }) => ({
      id,
      price_delta_minor: deltaMinor,
      size_overrides: sizeOverrides,
    })),
  }));

/** What one costs when so many are ordered. */
export function unitPriceOf(dish: Dish, { variantId, qty, modifierIds }: BasketLine): number {
  const size = dish.variants?.find(({ id }) => id === variantId);
  const groups = optionGroupsOf(dish);
  const options = selectionPriceDelta(groups, selectionFromIds(groups, modifierIds), undefined, variantId);
  const base = size?.priceMinor ?? dish.priceMinor ?? 0;
  const tiers = (size ?? dish).qtyTiers ?? [];
  const { unitPriceMinor } = tieredUnitPrice(base, tiers as QtyTier[], 'dine_in', qty, options);
  return Math.max(0, unitPriceMinor);
}

export const amountOf = (dish: Dish, line: BasketLine): number => unitPriceOf(dish, line) * line.qty;
export const money = formatNumber;

/** In the menu's order, so that equal choices make one line. */
export const sortedOptions = (dish: Dish, ids: readonly string[]): string[] => {
  const groups = optionGroupsOf(dish);
  return selectedModifierIds(groups, selectionFromIds(groups, ids));
};

const atMost = (qty: number) => Math.min(MAX_QTY, qty);

/** One more of the same joins its line, which then counts as available again. */
export function addToBasket(lines: readonly BasketLine[], line: BasketLine): BasketLine[] {
  const key = keyOf(line);
  const same = lines.find((each) => keyOf(each) === key);
  if (!same) return [...lines, { ...line, qty: atMost(line.qty) }];
  const { unavailable: _, ...joined } = { ...same, qty: atMost(same.qty + line.qty) };
  return lines.map((each) => (each === same ? joined : each));
}

/** After a guest has chosen anew for a line. */
export function replaceLine(lines: readonly BasketLine[], oldKey: string, line: BasketLine): BasketLine[] {
  const key = keyOf(line);
  const at = lines.findIndex((each) => keyOf(each) === oldKey);
  if (at < 0) return addToBasket(lines, line);
  if (key !== oldKey && lines.some((each) => keyOf(each) === key))
    return addToBasket(
      lines.filter((_, place) => place !== at),
      line,
    );
  return lines.map((each, place) => (place === at ? { ...line, qty: atMost(line.qty) } : each));
}

/** The kitchen has these: what was chosen since stays. */
export function removeBatchLines(lines: readonly BasketLine[], batch: readonly BasketLine[]): BasketLine[] {
  const left = new Map<string, number>();
  for (const line of batch) left.set(keyOf(line), (left.get(keyOf(line)) ?? 0) + line.qty);
  return lines.flatMap((line) => {
    const key = keyOf(line);
    const taken = Math.min(line.qty, left.get(key) ?? 0);
    if (taken === 0) return line;
    left.set(key, (left.get(key) ?? 0) - taken);
    return line.qty > taken ? { ...line, qty: line.qty - taken } : [];
  });
}

export const submitLines = (lines: readonly BasketLine[]): GuestLine[] =>
  lines.map(({ itemId, variantId, qty, modifierIds }) => ({
    itemId,
    ...(variantId && { variantId }),
    qty,
    modifierIds: [...modifierIds],
  }));

export const countOf = (lines: readonly BasketLine[]): number => lines.reduce((sum, { qty }) => sum + qty, 0);
