import { useEffect, useSyncExternalStore } from 'react';
import { createStore } from '../../platform/createStore';
import { tickClearInterval, tickSetInterval } from '../../platform/tickSource';
import { followRentalBoard } from './followBoard';
import { getRentalView, type LoadedBoardView, rentalNow, subscribeRental } from './rentalStore';

/** The outlet's board, redrawn when a session changes. */
export function useRentalView(outletId: string): LoadedBoardView {
  return useSyncExternalStore(subscribeRental, () => getRentalView(outletId));
}

/** Keeps the board in step with the server for as long as something shows it. */
export function useRentalBoardFollow(outletId: string, enabled = true): void {
  useEffect(() => (enabled && outletId ? followRentalBoard(outletId) : undefined), [outletId, enabled]);
}

const second = createStore(0, 'device');
let watchers = 0;
let ticking: unknown = null;

/** One shared second for everything that counts. Returns the function that ends it. */
export function followSeconds(listener: () => void): () => void {
  const end = second.subscribe(listener);
  watchers += 1;
  ticking ??= tickSetInterval(() => second.set(Math.floor(Date.now() / 1000)), 1_000);
  return () => {
    end();
    watchers -= 1;
    if (watchers > 0) return;
    tickClearInterval(ticking);
    ticking = null;
  };
}

/** What `read` makes of the time: redraws only when that changes. */
export function useRentalClock<T extends string | number>(outletId: string, read: (nowSec: number) => T): T {
  return useSyncExternalStore(followSeconds, () => read(rentalNow(outletId)));
}

const asIs = (nowSec: number) => nowSec;
/** Redraws each second. */
export const useRentalNowSec = (outletId: string): number => useRentalClock(outletId, asIs);
