import type { FreeStock } from './stockSnapshot.ts';
import { productStatusReason, productTotal, sizeFactsOf, variantAtOwnMinimum } from './stockStatus.ts';

/** Of some sizes nobody knows how many there are. */
export const stockNotCounted = (snapshot: FreeStock | undefined): boolean =>
  snapshot !== undefined && (snapshot.neverCounted === true || snapshot.uncountedVariants !== undefined);

/** Nothing can be said of the whole: no size is counted, or those that are have run out while others may be there. */
export const tileNotCounted = (snapshot: FreeStock | undefined): boolean =>
  stockNotCounted(snapshot) && (snapshot?.neverCounted === true || tileStockFigure(snapshot)!.qty <= 0);

/** The figure to show: that of the sizes that are counted. */
export const tileStockFigure = (
  snapshot: FreeStock | undefined,
): { qty: number; uncountedSizes: number } | undefined =>
  snapshot && {
    qty: snapshot.uncountedVariants ? productTotal(sizeFactsOf(snapshot)) : snapshot.quantity,
    uncountedSizes: snapshot.neverCounted ? snapshot.byVariant.size : (snapshot.uncountedVariants?.size ?? 0),
  };

/** The sizes that are out while others are there. */
export function tileSizesOut(snapshot: FreeStock | undefined): { count: number; labels: string[] } | null {
  const reason = snapshot && productStatusReason(snapshot.reorderThreshold, sizeFactsOf(snapshot));
  return reason?.kind === 'out' ? { count: reason.count, labels: reason.labels } : null;
}

export const anySizeLow = (snapshot: FreeStock | undefined): boolean =>
  snapshot !== undefined && snapshot.byVariant.size > 1 && sizeFactsOf(snapshot).some(variantAtOwnMinimum);

export interface TileFacts {
  tracked: boolean;
  /** None where the outlet has no figure. */
  qty?: number;
  threshold: number | null;
  /** Tiles say what runs low. */
  lowAlert: boolean;
  neverCounted: boolean;
  sizeLow: boolean;
  sizeOut: boolean;
}

export interface TileStockState {
  kind: 'hidden' | 'uncounted' | 'out' | 'low' | 'ok';
  qty: number;
}

export function tileStockState(facts: TileFacts): TileStockState {
  const { tracked, qty, threshold, lowAlert, neverCounted, sizeLow, sizeOut } = facts;
  if (!tracked || qty === undefined) return { kind: 'hidden', qty: 0 };
  if (neverCounted) return { kind: 'uncounted', qty };
  if (qty <= 0) return { kind: 'out', qty };
  const isLow = sizeLow || (threshold !== null && qty <= threshold);
  return { kind: lowAlert && !sizeOut && isLow ? 'low' : 'ok', qty };
}

/** Where sold-out things are hidden, those that are surely sold out. */
export const hiddenAsSoldOut = (about: {
  tracked: boolean;
  qty: number;
  hideSoldOut: boolean;
  neverCounted: boolean;
}): boolean => about.hideSoldOut && about.tracked && !about.neverCounted && about.qty <= 0;
