import type { MoneyMinor } from '@meradin/domain/money/amounts';
import { useSyncExternalStore } from 'react';
import { getOutlet, subscribeOutletsCache } from '../api/outlet/outlets';

/** "none": the outlet takes no cash, so there is nothing to count. */
export type CashDrawerMode = 'counted' | 'none';

export const cashDrawerModeOf = (mode: unknown): CashDrawerMode => (mode === 'none' ? 'none' : 'counted');

export const outletCashModeOf = (outletId: string | null | undefined): CashDrawerMode =>
  cashDrawerModeOf(getOutlet(outletId)?.cash_drawer_mode);

export function useOutletCashMode(outletId: string | null | undefined): CashDrawerMode {
  return useSyncExternalStore(subscribeOutletsCache, () => outletCashModeOf(outletId));
}

/** Null until the outlets are known. */
export const outletCashBlindState = (outletId: string | null | undefined): boolean | null =>
  getOutlet(outletId)?.cash_count_blind ?? null;

export const openingFloatFor = (mode: CashDrawerMode, entered: MoneyMinor): MoneyMinor =>
  mode === 'none' ? 0 : entered;
