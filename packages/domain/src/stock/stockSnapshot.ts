import { type DualLevel, type DualUnitFacts, dualOf, putAsideOf } from './dualUnit.ts';

/** What the outlet has of one size, as the server tells it. Quantities are decimal texts. */
export interface SizeLevel extends DualLevel {
  item_id: string;
  item_variant_id: string;
  item_name: string;
  variant_name?: string;
  reorder_threshold: number | null;
  variant_min_stock?: number;
  never_counted: boolean;
  awaits_count?: boolean;
  last_movement_at: string | null;
  is_derived?: boolean;
  is_made_here?: true;
  limited_by_unstocked?: boolean;
  limited_by_item_id?: string;
  held_for_marketplace?: { qty: string };
  preorder_demand?: { qty: string };
}

export interface OrderedAhead {
  wanted: number;
  kept: number;
}

/** What the outlet has of one item. */
export interface StockSnapshot {
  itemName: string;
  /** Of all sizes, as `byVariant` with what lies on open bills. Whoever orders next can have what `FreeStock` says. */
  quantity: number;
  byVariant: ReadonlyMap<string, number>;
  variantNames: ReadonlyMap<string, string>;
  /** The item's minimum. */
  reorderThreshold: number | null;
  /** Of sizes that have their own. */
  variantMinimums: ReadonlyMap<string, number>;
  neverMoved: boolean;
  lastMovedAt?: string;
  /** Nobody has counted any size; where only some are missing, `uncountedVariants` has them. */
  neverCounted?: true;
  uncountedVariants?: ReadonlySet<string>;
  /** Sizes of which only those are known that have come, as nobody has counted what else lies there. */
  awaitingCount?: ReadonlySet<string>;
  /** Nobody counts it: it is what its ingredients allow. */
  derived?: true;
  /** Sizes that are made here before anybody orders them. */
  madeHere?: ReadonlySet<string>;
  /** By size, which ingredient runs out first. */
  limitedBy?: ReadonlyMap<string, string>;
  /** And none of those is counted, so that anything goes. */
  limitedByUnstocked?: true;
  /** By size, of what is kept by weight and counted in pieces, too. */
  dual?: ReadonlyMap<string, DualUnitFacts>;
  /** By size, what lies on open bills. */
  openBills?: ReadonlyMap<string, number>;
  /** By size, the part of it that lies on the shelf until customers fetch it. */
  putAside?: ReadonlyMap<string, number>;
  /** How much of that is kept for customers who have ordered it. */
  keptForOrders?: number;
  /** By size, what customers have ordered and not fetched, and how much of it is kept for them. */
  ordered?: ReadonlyMap<string, OrderedAhead>;
  /** The bill that `openBills` leaves out. */
  excludedOrderId?: string;
  /** Wanted for online orders; the counter may still sell it. */
  marketplaceHeld?: number;
}

/** What is left of an item for whoever orders next: `quantity` and `byVariant` are without what others hold. */
export interface FreeStock extends StockSnapshot {
  /** What there is with that, and how much it is. Missing where others hold nothing. */
  onHand?: number;
  heldInOpenBills?: number;
}

export type StockMap = ReadonlyMap<string, StockSnapshot>;

/** By item. */
export function levelsToStockMap(
  levels: readonly SizeLevel[],
  excludedOrderId: string | null = null,
): Map<string, StockSnapshot> {
  const byItem = new Map<string, SizeLevel[]>();
  for (const level of levels) {
    if (!Number.isFinite(Number(level.quantity))) continue;
    const sizes = byItem.get(level.item_id);
    if (sizes) sizes.push(level);
    else byItem.set(level.item_id, [level]);
  }
  return new Map([...byItem].map(([id, sizes]) => [id, snapshotOf(sizes, excludedOrderId)]));
}

/** The levels that a map was made of. */
export interface KnownStock {
  levels: readonly SizeLevel[];
  stock: StockMap;
}

/** A sale changes one item of 20,000: the others keep their snapshots, and their tiles stay as they are. */
export function stockMapAfter(before: KnownStock, levels: readonly SizeLevel[]): StockMap {
  const touched = new Set<string>();
  let at = 0;
  for (const level of before.levels) {
    const now = levels[at];
    if (now?.item_variant_id === level.item_variant_id) at++;
    if (now !== level) touched.add(level.item_id);
  }
  // What is new stands at the end.
  for (; at < levels.length; at++) touched.add(levels[at]!.item_id);
  if (touched.size === 0) return before.stock;
  const anew = levelsToStockMap(levels.filter(({ item_id }) => touched.has(item_id)));
  const stock = new Map(before.stock);
  for (const id of touched) {
    const snapshot = anew.get(id);
    if (snapshot) stock.set(id, snapshot);
    else stock.delete(id);
  }
  return stock;
}

/** Of the sizes of one item, of which there is at least one. */
export function snapshotOf(
  sizes: readonly SizeLevel[],
  excludedOrderId: string | null = null,
): StockSnapshot {
  const quantityOf = new Map(sizes.map((size) => [size.item_variant_id, Number(size.quantity)]));
  const minimums = pairs(sizes, (size) => size.variant_min_stock);
  const held = pairs(sizes, ({ held_in_open_bills }) => aboveZero(held_in_open_bills?.qty));
  const putAside = pairs(sizes, (size) => putAsideOf(size) || undefined);
  const dual = pairs(sizes, dualOf);
  const limitedBy = pairs(sizes, (size) => size.limited_by_item_id);
  const uncounted = sizes.filter((size) => size.never_counted).map((size) => size.item_variant_id);
  const awaiting = sizes.filter((size) => size.awaits_count).map((size) => size.item_variant_id);
  const made = sizes.filter((size) => size.is_made_here).map((size) => size.item_variant_id);
  const online = sum(pairs(sizes, ({ held_for_marketplace: held }) => aboveZero(held?.qty)).values());
  const kept = sum(pairs(sizes, ({ reserved_for_preorders: of }) => aboveZero(of?.qty)).values());
  const ordered = pairs(sizes, ({ preorder_demand, reserved_for_preorders: of }) => {
    const wanted = aboveZero(preorder_demand?.qty);
    return wanted ? { wanted, kept: aboveZero(of?.qty) ?? 0 } : undefined;
  });
  const lastMovedAt = sizes
    .flatMap(({ last_movement_at }) => last_movement_at ?? [])
    .sort()
    .at(-1);
  const [only] = sizes.length === 1 ? minimums.values() : [];
  const thresholds = sizes.flatMap((size) => size.reorder_threshold ?? []);
  return {
    itemName: sizes.find(({ item_name }) => item_name)?.item_name ?? '',
    // Of the same milk, the large ones are no further ones.
    quantity: sizes.some((size) => size.is_derived)
      ? Math.max(0, ...quantityOf.values())
      : sum(quantityOf.values()),
    byVariant: quantityOf,
    variantNames: pairs(sizes, ({ variant_name }) => variant_name?.trim() || undefined),
    reorderThreshold: only ?? (thresholds.length > 0 ? Math.max(...thresholds) : null),
    variantMinimums: minimums,
    neverMoved: lastMovedAt === undefined,
    ...(lastMovedAt && { lastMovedAt }),
    ...(uncounted.length === sizes.length
      ? { neverCounted: true }
      : uncounted.length > 0 && { uncountedVariants: new Set(uncounted) }),
    ...(awaiting.length > 0 && { awaitingCount: new Set(awaiting) }),
    ...(sizes.some((size) => size.is_derived) && { derived: true }),
    ...(made.length > 0 && { madeHere: new Set(made) }),
    ...(limitedBy.size > 0 && { limitedBy }),
    ...(sizes.every((size) => size.limited_by_unstocked) && { limitedByUnstocked: true }),
    ...(dual.size > 0 && { dual }),
    ...(held.size > 0 && { openBills: held }),
    ...(putAside.size > 0 && { putAside }),
    ...(kept > 0 && { keptForOrders: kept }),
    ...(ordered.size > 0 && { ordered }),
    ...(excludedOrderId && { excludedOrderId }),
    ...(online > 0 && { marketplaceHeld: online }),
  };
}

/** The items that nobody has counted yet. */
export const countNeverCounted = (stock: StockMap): number =>
  [...stock.values()].filter(({ neverCounted }) => neverCounted).length;

/** In millionths at the finest, as quantities are kept: 0.1 and 0.2 are 0.3. */
export const roundQuantity = (quantity: number): number => Number(quantity.toFixed(6));

export const sum = (quantities: Iterable<number>): number =>
  roundQuantity([...quantities].reduce((total, quantity) => total + quantity, 0));

function pairs<Value>(
  sizes: readonly SizeLevel[],
  valueIn: (size: SizeLevel) => Value | undefined,
): Map<string, Value> {
  const found = new Map<string, Value>();
  for (const size of sizes) {
    const value = valueIn(size);
    if (value !== undefined) found.set(size.item_variant_id, value);
  }
  return found;
}

function aboveZero(text: string | undefined): number | undefined {
  const quantity = Number(text);
  return Number.isFinite(quantity) && quantity > 0 ? quantity : undefined;
}
