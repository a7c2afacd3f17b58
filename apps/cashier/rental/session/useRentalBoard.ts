import { useEffect, useSyncExternalStore } from 'react';
import { onOrderStreamSignal } from '../../api/stream/streamSignals';
import { createStore, useStore } from '../../platform/createStore';
import { tickClearInterval, tickSetInterval } from '../../platform/tickSource';
import {
  getRentalView,
  type LoadedBoardView,
  recheckRentalStale,
  refreshRentalBoard,
  rentalNow,
  subscribeRental,
} from './rentalStore';

const STALE_CHECK_MS = 10_000;
/** For a till whose stream is cut: a board that nobody tells of is asked for. */
const POLL_MS = 30_000;

/** The outlet's board, redrawn when a session changes. */
export function useRentalView(outletId: string): LoadedBoardView {
  const read = () => getRentalView(outletId);
  return useSyncExternalStore(subscribeRental, read, read);
}

/** Keeps the board in step with the server for as long as something shows it. */
export function useRentalBoardFollow(outletId: string, enabled = true): void {
  useEffect(() => {
    if (!enabled || !outletId) return undefined;
    void refreshRentalBoard(outletId);
    const ends = [
      onOrderStreamSignal((outlet, { kind }) => {
        if (outlet === outletId && (kind === 'rental_board_changed' || kind === 'connected')) {
          void refreshRentalBoard(outletId);
        }
      }),
    ];
    const stale = tickSetInterval(() => recheckRentalStale(outletId), STALE_CHECK_MS);
    const poll = tickSetInterval(() => void refreshRentalBoard(outletId), POLL_MS);
    return () => {
      for (const end of ends) end();
      tickClearInterval(stale);
      tickClearInterval(poll);
    };
  }, [outletId, enabled]);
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
