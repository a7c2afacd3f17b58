/*
 * Keeps the day's queue current and gathers what the wait estimates need. `useQueue` lays this
 * till's unsent writes over the cached server view, and the caller hands the result to
 * `useQueueTimes`, which adds working staff, service lengths and people with bookings. Both give
 * null while there is no view. Results are memoised, so they change only when one of their inputs
 * does, the minute included.
 */
import { expectedOn } from '@meradin/domain/booking/day/expected';
import { seatedVisits } from '@meradin/domain/booking/day/seated';
import { openDayAt, openDaysOf } from '@meradin/domain/schedule/openDay';
import { type BusyStaff, type QueueView, queueToday } from '@meradin/domain/service/queue';
import {
  type Appointment,
  asServicePayTiming,
  fallbackServiceMin,
  type QueueTimes,
} from '@meradin/domain/service/queueTimes';
import { wishMinutes } from '@meradin/domain/service/wishMinutes';
import { useEffect, useMemo, useSyncExternalStore } from 'react';
import { peekBookings, subscribeBookings } from '../../api/booking/bookings';
import { useOutboxValue } from '../../api/outbox/useOutboxValue';
import { outletDayAt } from '../../api/outlet/outlets';
import { getTillOutlet, useTillOutlet } from '../../api/outlet/useTillOutlet';
import {
  followServiceQueue,
  peekCachedServiceQueue,
  queueWritesOf,
  refreshServiceQueueCache,
  subscribeServiceQueueCache,
} from '../../api/service/serviceQueue';
import { useCatalog } from '../../catalog/useCatalog';
import { useMinuteNow } from '../../sync/useMinuteNow';
import { useServiceStaff } from '../people/useServiceStaff';

const MINUTE_MS = 60_000;
/**
 * Kept at module level so that it is the same object on every render. Its two parts are memo
 * dependencies in `useQueue`, and a fresh empty pair each time would rebuild the queue on every
 * render.
 */
const none: ReturnType<typeof queueWritesOf> = { writes: [], servedBySale: new Map() };
/**
 * Looks the outlet up when it runs instead of closing over it, so one stable function serves
 * whichever outlet the till has.
 */
const readWrites = async () => queueWritesOf(getTillOutlet()?.id ?? '');

/** The queue of the day with what this till has done since; null until anything is known of it. */
export function useQueue(isOn: boolean): QueueView | null {
  const outletId = useTillOutlet()?.id ?? '';
  // What `followServiceQueue` returns serves as the effect's cleanup, so switching the queue off
  // or changing outlets ends the former following.
  useEffect(() => (isOn && outletId ? followServiceQueue(outletId) : undefined), [isOn, outletId]);
  // React compares snapshots by identity, so the cache has to hand out the same object until it
  // really changes; a new one on each read would render without end.
  const view = useSyncExternalStore(subscribeServiceQueueCache, () => peekCachedServiceQueue(outletId));
  const { writes, servedBySale } = useOutboxValue(readWrites, none);
  // Queue writes and sales that serve somebody count together: 2 writes and 1 sale make 3, and
  // when one of them is sent the drop to 2 triggers the refresh below. The effect also runs on
  // mount and when the number grows.
  const unsent = writes.length + servedBySale.size;
  // biome-ignore lint/correctness/useExhaustiveDependencies: whenever something was sent, the server knows more.
  useEffect(() => {
    if (isOn && outletId) void refreshServiceQueueCache(outletId);
  }, [unsent]);
  const { today } = useServiceStaff();
  return useMemo(() => {
    // Switched off, the queue is null even if a view is still cached.
    if (!view || !isOn) return null;
    const dayOf = (at: string) => openDayAt(openDaysOf(getTillOutlet()), Date.parse(at));
    return queueToday(view, { writes, servedBySale }, { today, dayOf });
  }, [view, isOn, writes, servedBySale, today]);
}

/** What the waits are worked out from, told anew every minute. */
export function useQueueTimes(view: QueueView | null): QueueTimes | null {
  const { working } = useServiceStaff();
  const { knownItemsById } = useCatalog();
  const payTiming = asServicePayTiming(useTillOutlet()?.service_pay_timing);
  // The minute is asked for only while there is a view to estimate for.
  const nowMs = useMinuteNow(view !== null);
  const { seated, appointments } = useBooked(nowMs);
  const fallbackMin = useMemo(() => fallbackServiceMin([...knownItemsById.values()]), [knownItemsById]);
  // People busy with appointments are added to a copy of the view, so the object that came in,
  // which other readers may share, stays as it was.
  return useMemo(
    () =>
      view && {
        working,
        nowMs,
        fallbackMin,
        payTiming,
        appointments,
        view: { ...view, busy: [...view.busy, ...seated] },
        durationOf: (itemId) => {
          const item = knownItemsById.get(itemId);
          // An unknown item, or one without a known length, ends up as undefined, never null. The
          // lookup is passed along so that `wishMinutes` can reach other items too.
          return (item && wishMinutes(item, (id) => knownItemsById.get(id))) ?? undefined;
        },
      },
    [working, view, seated, appointments, nowMs, fallbackMin, payTiming, knownItemsById],
  );
}

/** Who serves somebody by appointment, or is about to: they aren't free for whoever waits. */
function useBooked(nowMs: number): { seated: readonly BusyStaff[]; appointments: readonly Appointment[] } {
  const outletId = useTillOutlet()?.id ?? '';
  // The day follows from `nowMs`, so once the minute passes into the outlet's next day, that day's
  // bookings are read without further help.
  const read = () => peekBookings(outletId, outletDayAt(outletId, nowMs));
  const day = useSyncExternalStore(subscribeBookings, read);
  return useMemo(() => {
    // Visits that begin more than a minute after `nowMs` are dropped: with `nowMs` at 10:00:00,
    // one tapped at 10:00:40 stays and one starting at 10:01:30 doesn't. Without a booking day
    // nobody is seated.
    const seated = (day ? seatedVisits(day, nowMs, { withPaid: true }) : [])
      // The minute that is told may be a little older than the tap.
      .filter(({ sinceMs }) => sinceMs <= nowMs + MINUTE_MS)
      .map(({ staffId, sinceMs, untilMs }) => ({
        staff_id: staffId,
        since: new Date(sinceMs).toISOString(),
        est_until: new Date(untilMs).toISOString(),
      }));
    return { seated, appointments: day ? expectedOn(day, nowMs) : [] };
  }, [day, nowMs]);
}
