/** Something that is sold from a number on: the item as a whole, or single sizes by numbers of their own. */
export interface MinOrderItem {
  kind: string;
  min_order_qty?: number;
  variants?: readonly { id: string; min_order_qty?: number; archived_at?: string }[];
}

export interface MinOrder {
  minOrderQty?: number;
  /** The size whose own minimum it is; sizes without one count together. */
  minOrderVariantId?: string;
}

export interface MinOrderLine extends MinOrder {
  id: string;
  itemId?: string;
  qty: number;
}

const counted = (minimum = 0): number => (minimum > 1 ? Math.floor(minimum) : 0);

export function lineMinOrder(item: MinOrderItem | undefined, sizeId?: string): MinOrder {
  if (!item || item.kind === 'weight') return {};
  const sizes = item.variants?.filter(({ archived_at }) => !archived_at) ?? [];
  const own = sizes.length > 1 && counted(sizes.find(({ id }) => id === sizeId)?.min_order_qty);
  if (own) return { minOrderQty: own, minOrderVariantId: sizeId };
  const minOrderQty = counted(item.min_order_qty);
  return minOrderQty ? { minOrderQty } : {};
}

/** The first tap adds as many as have to be sold, later ones add one by one. */
export const firstAddQty = (minimum = 0, inCart = 0): number => (minimum > 1 && inCart <= 0 ? minimum : 1);

const groupOf = ({ id, itemId, minOrderVariantId }: Omit<MinOrderLine, 'qty'>): string =>
  `${itemId || `line:${id}`}|${minOrderVariantId ?? ''}`;

/** How many of what counts together are ordered already. `sizeId` only where the size has its own minimum. */
export function minOrderGroupQty(
  lines: readonly MinOrderLine[],
  itemId: string | undefined,
  sizeId?: string,
): number {
  if (!itemId) return 0;
  const group = groupOf({ id: '', itemId, minOrderVariantId: sizeId });
  return lines.reduce((sum, line) => (groupOf(line) === group ? sum + line.qty : sum), 0);
}

/** How many the next tap adds to what is ordered already. */
export function leastToAdd(
  item: MinOrderItem & { id: string },
  sizeId: string | undefined,
  ordered: readonly { itemId?: string; variantId?: string; qty: number }[],
): number {
  const { minOrderQty, minOrderVariantId } = lineMinOrder(item, sizeId);
  const lines = ordered
    .filter(({ itemId }) => itemId === item.id)
    .map(({ variantId, ...line }) => ({ ...line, id: '', ...lineMinOrder(item, variantId) }));
  return firstAddQty(minOrderQty, minOrderGroupQty(lines, item.id, minOrderVariantId));
}

export const minOrderShort = (minimum = 0, qty = 0): number =>
  minimum > 1 && qty < minimum ? minimum - qty : 0;

/** How many each line's group still lacks; lines that lack nothing are missing. */
export function minOrderShortByLine(lines: readonly MinOrderLine[]): ReadonlyMap<string, number> {
  const sums = new Map<string, number>();
  for (const line of lines) sums.set(groupOf(line), (sums.get(groupOf(line)) ?? 0) + line.qty);
  return new Map(
    lines
      .map((line) => [line.id, minOrderShort(line.minOrderQty, sums.get(groupOf(line)))] as const)
      .filter(([, short]) => short > 0),
  );
}

export interface MinOrderShortfall {
  itemId: string;
  /** Empty when the item's own minimum counts. */
  variantId: string;
  minOrderQty: number;
  quantity: number;
}

/** What an order has too few of, by what the catalog says now. */
export function minOrderShortfalls(
  lines: readonly { itemId?: string; variantId?: string; qty: number }[],
  itemOf: (itemId: string) => MinOrderItem | undefined,
): MinOrderShortfall[] {
  const groups = new Map<string, MinOrderShortfall>();
  for (const { itemId, variantId, qty } of lines) {
    if (!itemId) continue;
    const { minOrderQty = 0, minOrderVariantId = '' } = lineMinOrder(itemOf(itemId), variantId);
    const key = `${itemId}|${minOrderVariantId}`;
    const quantity = (groups.get(key)?.quantity ?? 0) + qty;
    groups.set(key, { itemId, variantId: minOrderVariantId, minOrderQty, quantity });
  }
  return [...groups.values()].filter(({ minOrderQty, quantity }) => minOrderShort(minOrderQty, quantity) > 0);
}
