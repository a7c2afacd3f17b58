import { type QueueEntry, type QueueView, queueSections } from './queue.ts';

const MINUTE_MS = 60_000;
export const DEFAULT_SERVICE_MIN = 30;
/** Nobody cuts hair in less: whoever pays sooner after the call pays before the service. */
const PAID_FIRST_MS = 5 * MINUTE_MS;

export type ServicePayTiming = 'pay_first' | 'pay_after' | null;

export const asServicePayTiming = (value: unknown): ServicePayTiming =>
  value === 'pay_first' || value === 'pay_after' ? value : null;

/** Whether they are still being served once they have paid; as the outlet has settled it, else by how soon they paid. */
export const isPaidFirst = (timing: ServicePayTiming, begunMs: number, paidMs: number): boolean =>
  timing ? timing === 'pay_first' : paidMs - begunMs < PAID_FIRST_MS;

/** What somebody who serves does at this moment. */
export interface ServingState {
  busy: boolean;
  /** The number of whom they serve. */
  withNo: number | null;
  minutesLeft: number;
  /** When they were done with the last one. */
  freeSinceMs: number | null;
  busyUntilMs: number;
}

/** When somebody who serves is expected elsewhere, with whoever expects them. */
export interface Appointment {
  staff_id: string;
  fromMs: number;
  untilMs: number;
  name: string;
}

export interface QueueTimes {
  /** Who is there, in the order in which they are listed. */
  working: readonly { id: string }[];
  view: QueueView;
  nowMs: number;
  /** How long something takes; undefined where nobody has said. */
  durationOf: (itemId: string) => number | undefined;
  /** For what has no duration, and for whoever hasn't said what they want. */
  fallbackMin: number;
  payTiming: ServicePayTiming;
  /** Of those who haven't come yet. */
  appointments?: readonly Appointment[];
}

/** Whom somebody keeps waiting who begins then and works for so long. */
export const appointmentWithin = (
  { appointments = [] }: Pick<QueueTimes, 'appointments'>,
  staffId: string,
  { startMs, minutes }: { startMs: number; minutes: number },
): Appointment | undefined =>
  appointments.find(
    ({ staff_id, fromMs, untilMs }) =>
      staff_id === staffId && fromMs < startMs + minutes * MINUTE_MS && startMs < untilMs,
  );

/** The first moment from then on at which somebody has so much time. */
export function beginsAt(
  times: Pick<QueueTimes, 'appointments'>,
  staffId: string,
  work: { startMs: number; minutes: number },
): number {
  const next = appointmentWithin(times, staffId, work);
  return next ? beginsAt(times, staffId, { ...work, startMs: next.untilMs }) : work.startMs;
}

export interface WaitEstimate {
  staffId: string;
  waitMin: number;
  /** Nobody has said how long the one before takes. */
  assumed: boolean;
  /** The one before takes longer than thought. */
  overdue: boolean;
}

export function fallbackServiceMin(
  items: readonly { duration_minutes?: number | null | undefined }[],
): number {
  const known = items.flatMap(({ duration_minutes }) => duration_minutes || []);
  const sum = known.reduce((total, minutes) => total + minutes, 0);
  return known.length ? Math.round(sum / known.length) : DEFAULT_SERVICE_MIN;
}

export function serviceMinutes(
  itemIds: readonly string[],
  { durationOf, fallbackMin }: Pick<QueueTimes, 'durationOf' | 'fallbackMin'>,
): { minutes: number; assumed: boolean } {
  if (itemIds.length === 0) return { minutes: fallbackMin, assumed: true };
  const known = itemIds.map((id) => durationOf(id) || undefined);
  return {
    minutes: known.reduce<number>((sum, minutes) => sum + (minutes ?? fallbackMin), 0),
    assumed: known.includes(undefined),
  };
}

/** When somebody is done with a customer out of the queue; null for whoever doesn't serve them. */
function doneWith({ payTiming, ...times }: QueueTimes, entry: QueueEntry, staffId: string): number | null {
  const { status, called_at, called_staff_id, ended_at, served_by } = entry;
  if (!called_at || (status !== 'called' && status !== 'served')) return null;
  const own = served_by?.find(({ staff_id }) => staff_id === staffId);
  if (served_by) return own ? Date.parse(own.until) : null;
  const sold = (entry.sold ?? []).flatMap(({ staff_id, item_id }) => (staff_id === staffId ? item_id : []));
  if (entry.sold?.length ? sold.length === 0 : called_staff_id !== staffId) return null;
  const called = Date.parse(called_at);
  const planned =
    called + serviceMinutes(sold.length > 0 ? sold : entry.wanted_item_ids, times).minutes * MINUTE_MS;
  if (status === 'called') return Math.max(planned, times.nowMs);
  const paid = Date.parse(ended_at ?? called_at);
  return isPaidFirst(payTiming, called, paid) ? planned : paid;
}

const minutesFrom = (nowMs: number, untilMs: number) => Math.max(0, Math.ceil((untilMs - nowMs) / MINUTE_MS));

export function servingStates(times: QueueTimes): Map<string, ServingState> {
  const { working, view, nowMs } = times;
  return new Map(
    working.map(({ id }) => {
      let [until, withNo, freeSince] = [0, null as number | null, null as number | null];
      // The clock may be a little older than their work.
      let from = nowMs;
      for (const entry of view.entries) {
        const end = doneWith(times, entry, id);
        if (end === null) continue;
        if (entry.status === 'served' && end <= nowMs) freeSince = Math.max(freeSince ?? 0, end);
        else if (end > until) {
          [until, withNo] = [end, entry.queue_no];
          from = Math.max(nowMs, Date.parse(entry.called_at!));
        }
      }
      const report = until ? undefined : view.busy.find(({ staff_id }) => staff_id === id);
      if (report) {
        const told = Date.parse(report.est_until ?? '');
        const since = Date.parse(report.since) || nowMs;
        until = Math.max(nowMs, told || since + times.fallbackMin * MINUTE_MS);
        from = Math.max(nowMs, since);
      }
      const busy = until > 0;
      return [
        id,
        {
          busy,
          withNo,
          busyUntilMs: busy ? until : nowMs,
          minutesLeft: busy ? minutesFrom(from, until) : 0,
          freeSinceMs: busy ? null : freeSince,
        },
      ];
    }),
  );
}

/** Whoever is about to wait, or waits already. */
type Wishes = Pick<QueueEntry, 'id' | 'wanted_staff_id' | 'wanted_item_ids'>;

/** How long each of those who wait has to wait; null where whom they want isn't there. */
export function estimateWaits(times: QueueTimes, joining?: Wishes): Map<string, WaitEstimate | null> {
  const { working, view, nowMs } = times;
  const states = servingStates(times);
  const { waiting, called } = queueSections(view);
  const next = new Map(
    working.map(({ id }) => {
      const { busy, busyUntilMs } = states.get(id)!;
      const current = called.find(({ called_staff_id }) => called_staff_id === id);
      const assumed = busy && current !== undefined && serviceMinutes(current.wanted_item_ids, times).assumed;
      return [id, { freeAt: busyUntilMs, overdue: busy && busyUntilMs <= nowMs, assumed }];
    }),
  );
  const place = (entry: Wishes): WaitEstimate | null => {
    const own = serviceMinutes(entry.wanted_item_ids, times);
    const startOf = (id: string) =>
      beginsAt(times, id, { startMs: Math.max(next.get(id)!.freeAt, nowMs), minutes: own.minutes });
    const staffId = entry.wanted_staff_id ?? earliest([...next.keys()], startOf);
    const person = staffId === null ? undefined : next.get(staffId);
    if (staffId === null || !person) return null;
    const start = startOf(staffId);
    next.set(staffId, {
      freeAt: start + own.minutes * MINUTE_MS,
      overdue: false,
      assumed: person.assumed || own.assumed,
    });
    return {
      staffId,
      waitMin: minutesFrom(nowMs, start),
      assumed: person.assumed,
      overdue: person.overdue && start <= nowMs,
    };
  };
  return new Map([...waiting, ...(joining ? [joining] : [])].map((entry) => [entry.id, place(entry)]));
}

const earliest = (ids: readonly string[], timeOf: (id: string) => number): string | null =>
  ids.reduce<string | null>((best, id) => (best !== null && timeOf(best) <= timeOf(id) ? best : id), null);

/** To whom the next one is called: whom they want, else whoever has been free for longest, else whoever is done first. */
export function suggestStaff(
  entry: Pick<QueueEntry, 'wanted_staff_id' | 'wanted_item_ids'>,
  times: QueueTimes,
): string | null {
  const states = servingStates(times);
  if (entry.wanted_staff_id) return states.has(entry.wanted_staff_id) ? entry.wanted_staff_id : null;
  const { minutes } = serviceMinutes(entry.wanted_item_ids, times);
  const startOf = (id: string) => beginsAt(times, id, { startMs: states.get(id)!.busyUntilMs, minutes });
  const all = times.working.map(({ id }) => id);
  const free = all.filter((id) => !states.get(id)!.busy && startOf(id) <= times.nowMs);
  return free.length > 0 ? earliest(free, (id) => states.get(id)!.freeSinceMs ?? 0) : earliest(all, startOf);
}

/** Nobody promises 12 minutes. */
export const roundEta = (minutes: number): number =>
  minutes <= 0 ? 0 : Math.max(5, Math.round(minutes / 5) * 5);
