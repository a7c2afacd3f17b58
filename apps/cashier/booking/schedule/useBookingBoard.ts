import type { BookingAttention, BookingAttentionRow, BookingCredit } from '@meradin/wire/booking/bookings';
import { useCallback, useEffect, useMemo, useRef, useState, useSyncExternalStore } from 'react';
import { applyBookingOverlay, pendingBookingWrites, type ShownDay } from '../../api/booking/bookingOverlay';
import {
  bookingsSavedAt,
  fetchBookingAttention,
  loadCachedBookings,
  onBookingWritten,
  peekBookings,
  refreshBookings,
  subscribeBookings,
} from '../../api/booking/bookings';
import { clockNow } from '../../api/http/serverClock';
import { subscribe as subscribeOutbox } from '../../api/outbox/queue/lists';
import { outletDayAt } from '../../api/outlet/outlets';
import { onOrderStreamSignal } from '../../api/stream/streamSignals';
import { serviceFacts } from '../../catalog/serviceFacts';
import { useLocale } from '../../i18n/I18nProvider';
import { type FetchRecord, failedFetch, type LoadState, okFetch, startFetch } from '../../kit/load/loadState';
import { useLoadView } from '../../kit/load/useLoadView';
import { allOf } from '../../platform/allOf';
import { namedServices } from './namedServices';

/** Several changes at once, such as those of a colleague who is ill, are read once. */
const GATHER_MS = 300;
/** Also who serves a customer without an appointment, and who gives a class. */
const TOLD: ReadonlySet<string> = new Set(['booking_changed', 'antrian_changed', 'kelas_changed']);
const NONE: BookingAttention = { rows: [], credits: [] };

export interface BookingBoard {
  /** Eight days, with what this till has written and the server doesn't know yet. */
  day: ShownDay | undefined;
  attention: readonly BookingAttentionRow[];
  /** Deposits that customers may use for another visit. */
  credits: readonly BookingCredit[];
  reload: () => void;
  state: LoadState;
  savedAt: number | null;
}

/** An outlet's appointments around a date: at once as the device remembers them, then as they change anywhere. */
export function useBookingBoard(
  outletId: string,
  { from, enabled = true }: { from?: string; enabled?: boolean } = {},
): BookingBoard {
  const today = outletDayAt(outletId, clockNow());
  const date = from ?? today;
  const [fetched, setFetched] = useState<FetchRecord>(() => startFetch({ ...okFetch(), at: null }));
  const [attention, setAttention] = useState<BookingAttention & { outletId: string }>();
  const [asked, ask] = useState(0);
  const reload = useCallback(() => ask((count) => count + 1), []);

  useEffect(() => {
    if (enabled && outletId) void loadCachedBookings(outletId);
  }, [enabled, outletId]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: `asked` is the wish to read again.
  useEffect(() => {
    if (!enabled || !outletId) return;
    let isWanted = true;
    const ifWanted =
      <T>(use: (value: T) => void) =>
      (value: T) => {
        if (isWanted) use(value);
      };
    setFetched(startFetch);
    refreshBookings(outletId, date, today).then(
      ifWanted(() => setFetched(okFetch())),
      ifWanted((error: unknown) => setFetched((before) => ({ ...failedFetch(error), at: before.at }))),
    );
    // What was to be decided before stays until the server says otherwise.
    fetchBookingAttention(outletId).then(
      ifWanted((next) => setAttention({ outletId, ...next })),
      () => undefined,
    );
    return () => {
      isWanted = false;
    };
  }, [enabled, outletId, date, today, asked]);

  const gathering = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => {
    if (!enabled) return;
    const hear = (changedAt: string) => {
      if (changedAt !== outletId) return;
      clearTimeout(gathering.current);
      gathering.current = setTimeout(reload, GATHER_MS);
    };
    const end = allOf([
      onOrderStreamSignal((changedAt, { kind, isBack }) => {
        if ((kind && TOLD.has(kind)) || isBack) hear(changedAt);
      }),
      onBookingWritten(hear),
    ]);
    return () => {
      end();
      clearTimeout(gathering.current);
    };
  }, [enabled, outletId, reload]);

  const read = () => (enabled ? peekBookings(outletId, date) : undefined);
  const known = useSyncExternalStore(subscribeBookings, read);
  const writes = usePendingWrites();
  const locale = useLocale();
  const day = useMemo(() => {
    const now = known && applyBookingOverlay(known, writes, serviceFacts);
    return now && { ...now, bookings: now.bookings.map((booking) => namedServices(booking, locale)) };
  }, [known, writes, locale]);
  const { rows, credits } = enabled && attention?.outletId === outletId ? attention : NONE;
  return {
    day,
    attention: rows,
    credits,
    reload,
    state: useLoadView(fetched, day !== undefined, false),
    savedAt: bookingsSavedAt(outletId) ?? null,
  };
}

/** The same list until one of them changes: sales go through the queue all day. */
function usePendingWrites() {
  const last = useRef(pendingBookingWrites());
  const read = () => {
    const next = pendingBookingWrites();
    const isSame =
      next.length === last.current.length && next.every(({ entry }, at) => entry === last.current[at]?.entry);
    if (!isSame) last.current = next;
    return last.current;
  };
  return useSyncExternalStore(subscribeOutbox, read);
}
