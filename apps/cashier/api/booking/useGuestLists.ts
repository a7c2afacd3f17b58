import type { Reservation } from '@meradin/wire/booking/reservations';
import type { WaitlistEntry } from '@meradin/wire/booking/waitlist';
import { useCallback, useEffect, useSyncExternalStore } from 'react';
import { afterPaint } from '../../platform/afterPaint';
import { allOf } from '../../platform/allOf';
import { subscribe as subscribeOutbox } from '../outbox/queue/lists';
import { onCatalogStreamSignal } from '../stream/streamSignals';
import {
  loadCachedReservations,
  peekCachedReservations,
  refreshReservationsCache,
  subscribeReservations,
} from './reservations';
import { loadCachedWaitlist, peekCachedWaitlist, refreshWaitlistCache, subscribeWaitlist } from './waitlist';

interface List<T> {
  peek: (outletId: string) => readonly T[] | null | undefined;
  load: (outletId: string) => Promise<unknown>;
  refresh: (outletId: string) => Promise<void>;
  subscribe: (listener: () => void) => () => void;
}

const reservationList: List<Reservation> = {
  peek: peekCachedReservations,
  load: loadCachedReservations,
  refresh: refreshReservationsCache,
  subscribe: (listener) => {
    const ends = [subscribeReservations(listener), subscribeOutbox(listener)];
    return allOf(ends);
  },
};

const waitlist: List<WaitlistEntry> = {
  peek: peekCachedWaitlist,
  load: loadCachedWaitlist,
  refresh: refreshWaitlistCache,
  subscribe: subscribeWaitlist,
};

/** At once as the device remembers them, then as the server knows them, and anew with each `now`. */
function useList<T>(list: List<T>, outletId: string | undefined, now: number): readonly T[] | null {
  const refresh = useCallback(() => {
    if (outletId) void list.refresh(outletId);
  }, [list, outletId]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another minute is the wish to ask again.
  useEffect(() => {
    if (outletId) void list.load(outletId);
    const ends = [afterPaint(refresh), onCatalogStreamSignal('tables_changed', refresh)];
    return allOf(ends);
  }, [list, outletId, refresh, now]);
  return useSyncExternalStore(list.subscribe, () => (outletId && list.peek(outletId)) || null);
}

/** Guests who are expected at an outlet, or sit there now. Null until they are known. */
export const useReservations = (outletId: string | undefined, now = 0) =>
  useList(reservationList, outletId, now);

/** The same as the device knows it, for what stands on the screen all day. */
export function useKnownReservations(outletId: string | undefined): readonly Reservation[] | null {
  const read = () => (outletId && peekCachedReservations(outletId)) || null;
  return useSyncExternalStore(reservationList.subscribe, read);
}

/** Guests who wait for a table, and those who have waited and sit there now. */
export const useWaitlist = (outletId: string | undefined, now = 0) => useList(waitlist, outletId, now);
