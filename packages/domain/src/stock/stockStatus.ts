import { roundQuantity, type StockSnapshot, sum } from './stockSnapshot.ts';

/** What the rules need of a size. An item without sizes is one. */
export interface SizeFacts {
  quantity: number;
  /** Its own, where it has one. */
  minimum?: number;
  neverCounted?: boolean;
  label?: string;
  /** It is what its ingredients allow. */
  derived?: boolean;
}

export type StockStatus = 'habis' | 'menipis' | 'ok';
export type StockLevel = 'out' | 'low' | 'ok';

const isCounted = ({ neverCounted }: SizeFacts) => neverCounted !== true;

export const variantOut = (size: SizeFacts): boolean => isCounted(size) && size.quantity <= 0;

export const variantAtOwnMinimum = (size: SizeFacts): boolean =>
  isCounted(size) && size.minimum !== undefined && size.quantity <= size.minimum;

/** Of what somebody has counted. Sizes that are made of the same milk don't add up: the last of it makes one or the other. */
export function productTotal(sizes: readonly SizeFacts[]): number {
  const counted = sizes.filter(isCounted).map(({ quantity }) => quantity);
  return sizes.some(({ derived }) => derived) ? Math.max(0, ...counted) : sum(counted);
}

/** Somebody wants to hear when it runs low. */
export const productWatched = (minimum: number | null, sizes: readonly SizeFacts[]): boolean =>
  minimum !== null || sizes.some((size) => size.minimum !== undefined);

/** For each size, whether it has to be bought by itself. */
export function variantsListed(minimum: number | null, sizes: readonly SizeFacts[]): boolean[] {
  const isWatched = productWatched(minimum, sizes);
  return sizes.map((size) => variantAtOwnMinimum(size) || (isWatched && variantOut(size)));
}

const isWholeLow = (minimum: number | null, sizes: readonly SizeFacts[]) =>
  minimum !== null && sizes.some(isCounted) && productTotal(sizes) <= minimum;

export const productLow = (minimum: number | null, sizes: readonly SizeFacts[]): boolean =>
  variantsListed(minimum, sizes).includes(true) || isWholeLow(minimum, sizes);

/**
 * How many to order of each size, which brings it to twice what somebody wants to have. The item's minimum is meant for all
 * sizes together, so each has its share of that. Of an item that is short as a whole, all sizes are filled up.
 */
export function lackOfSizes(minimum: number | null, sizes: readonly SizeFacts[]): number[] {
  const share = (2 * (minimum ?? 0)) / sizes.filter(isCounted).length;
  const isLow = isWholeLow(minimum, sizes);
  return sizes.map((size) => {
    const isShort = variantOut(size) || variantAtOwnMinimum(size);
    if (!isCounted(size) || (!isShort && !isLow)) return 0;
    const own = size.minimum === undefined ? undefined : 2 * size.minimum;
    const wanted = isLow ? Math.max(own ?? 0, share) : (own ?? share);
    return roundQuantity(Math.max(isShort ? 1 : 0, wanted - size.quantity));
  });
}

/** An item is out as soon as one of its sizes is. */
export function productStockStatus(minimum: number | null, sizes: readonly SizeFacts[]) {
  const out = sizes.filter(variantOut);
  const low = sizes.filter((size) => variantAtOwnMinimum(size) && !variantOut(size));
  const uncounted = sizes.filter((size) => !isCounted(size));
  const status: StockStatus = out.length > 0 ? 'habis' : productLow(minimum, sizes) ? 'menipis' : 'ok';
  return {
    status,
    uncounted: uncounted.length > 0,
    outVariants: out.length,
    lowVariants: low.length,
    uncountedVariants: uncounted.length,
  };
}

export interface StatusReason {
  kind: 'out' | 'low';
  count: number;
  labels: string[];
}

/** Which sizes make an item short, where that isn't true of all of it. */
export function productStatusReason(
  minimum: number | null,
  sizes: readonly SizeFacts[],
): StatusReason | null {
  if (sizes.length < 2) return null;
  const reason = (kind: StatusReason['kind'], of: readonly SizeFacts[]) => ({
    kind,
    count: of.length,
    labels: of.map(({ label = '' }) => label),
  });
  const out = sizes.filter(variantOut);
  if (out.length > 0) return productTotal(sizes) > 0 ? reason('out', out) : null;
  const low = sizes.filter(variantAtOwnMinimum);
  return low.length > 0 && !isWholeLow(minimum, sizes) ? reason('low', low) : null;
}

export const statusLevel = (status: StockStatus): StockLevel =>
  status === 'habis' ? 'out' : status === 'menipis' ? 'low' : 'ok';

/** The same facts out of a snapshot. */
export const sizeFactsOf = (snapshot: StockSnapshot): SizeFacts[] =>
  [...snapshot.byVariant].map(([id, quantity]) => ({
    quantity,
    minimum: snapshot.byVariant.size > 1 ? snapshot.variantMinimums.get(id) : undefined,
    neverCounted: snapshot.neverCounted === true || snapshot.uncountedVariants?.has(id) === true,
    label: snapshot.variantNames.get(id),
    ...(snapshot.derived && { derived: true }),
  }));
