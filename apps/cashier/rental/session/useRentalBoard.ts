import { useEffect, useSyncExternalStore } from 'react';
import { createStore, useStore } from '../../platform/createStore';
import { tickClearInterval, tickSetInterval } from '../../platform/tickSource';
import { followRentalBoard } from './followBoard';
import { getRentalView, type LoadedBoardView, rentalNow, subscribeRental } from './rentalStore';

/** The outlet's board, redrawn when a session changes. */
export function useRentalView(outletId: string): LoadedBoardView {
  const read = () => getRentalView(outletId);
  return useSyncExternalStore(subscribeRental, read, read);
}

/** Keeps the board in step with the server for as long as something shows it. */
export function useRentalBoardFollow(outletId: string, enabled = true): void {
  useEffect(() => (enabled && outletId ? followRentalBoard(outletId) : undefined), [outletId, enabled]);
}

const second = createStore(0);
let watchers = 0;
let ticking: unknown = null;

/** One shared second for everything that counts: whoever reads it redraws with it, and nobody else. */
export function useRentalNowSec(outletId: string): number {
  useStore(second);
  useEffect(() => {
    watchers += 1;
    ticking ??= tickSetInterval(() => second.set(Math.floor(Date.now() / 1000)), 1_000);
    return () => {
      watchers -= 1;
      if (watchers > 0) return;
      tickClearInterval(ticking);
      ticking = null;
    };
  }, []);
  return rentalNow(outletId);
}
