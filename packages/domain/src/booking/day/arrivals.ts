import { openDayAt } from '../../schedule/openDay.ts';
import { MINUTE_MS } from '../dayWindow.ts';
import { lateMinutes } from './board.ts';
import {
  type DayBooking,
  type DayLine,
  type DayRecord,
  dpPaid,
  holdsTime,
  liveLinesOf,
  shownName,
  unpaidLinesOf,
} from './types.ts';

const startOf = ({ starts_at }: { starts_at: string }) => Date.parse(starts_at);
const byStart = (a: { starts_at: string }, b: { starts_at: string }) => startOf(a) - startOf(b);
const serves = ({ staff_id, assistant_staff_id }: DayLine, id: string) =>
  staff_id === id || assistant_staff_id === id;

const nameIn = (day: DayRecord, id: string, fallback: string | null): string => {
  const person = day.staff.find((each) => each.id === id);
  return person ? shownName(person) : (fallback ?? '');
};

const AHEAD_MIN = 15;

/** Whom to greet: the first who is expected about now, and the others with them. */
export function arrivalBanner<Booking extends DayBooking>(
  day: DayRecord<Booking>,
  {
    date,
    now,
    lookBackMin,
    windowMin = AHEAD_MIN,
  }: { date: string; now: number; lookBackMin: number; windowMin?: number },
): { booking: Booking; others: Booking[] } | null {
  const [booking, ...others] = day.bookings
    .filter(({ status, pending }) => status === 'booked' && pending !== 'failed')
    .filter((each) => {
      const start = startOf(each);
      const isNear = start >= now - lookBackMin * MINUTE_MS && start <= now + windowMin * MINUTE_MS;
      return isNear && openDayAt(day, start) === date;
    })
    .sort(byStart);
  return booking ? { booking, others } : null;
}

/** Until when somebody is taken within a stretch of time by anyone but this booking; null when they are free. */
function heldUntil(
  day: DayRecord,
  staffId: string,
  [from, until]: readonly [number, number],
  exceptId: string,
  withClasses = false,
): number | null {
  const overlaps = (start: number, end: number) => start < until && end > from;
  const ends = [
    ...day.bookings
      .filter((other) => other.id !== exceptId && holdsTime(other))
      .flatMap(liveLinesOf)
      .filter((line) => serves(line, staffId) && overlaps(startOf(line), Date.parse(line.ends_at)))
      .map(({ ends_at }) => Date.parse(ends_at)),
    ...day.busy.flatMap(({ staff_id, since, est_until }) =>
      staff_id === staffId && est_until && overlaps(since ? Date.parse(since) : from, Date.parse(est_until))
        ? Date.parse(est_until)
        : [],
    ),
    ...(withClasses ? (day.class_holds ?? []) : []).flatMap((hold) =>
      hold.staff_id === staffId && overlaps(Date.parse(hold.from), Date.parse(hold.until))
        ? Date.parse(hold.until)
        : [],
    ),
  ];
  return ends.length > 0 ? Math.max(...ends) : null;
}

/** Of a booking whose hour was promised twice: with whom, and who should serve both. */
export function clashOf(
  booking: DayBooking,
  day: DayRecord,
): { staffName: string; startMs: number; names: string[] } | null {
  if (!booking.conflicted) return null;
  const others = day.bookings.filter((other) => other.id !== booking.id && holdsTime(other));
  for (const line of liveLinesOf(booking)) {
    for (const id of [line.staff_id, line.assistant_staff_id]) {
      if (!id) continue;
      const theirs = others.filter((other) =>
        liveLinesOf(other).some(
          (taken) => serves(taken, id) && taken.starts_at < line.ends_at && taken.ends_at > line.starts_at,
        ),
      );
      if (theirs.length === 0) continue;
      const starts = theirs.flatMap((other) => liveLinesOf(other).filter((taken) => serves(taken, id)));
      return {
        staffName: nameIn(day, id, line.staff_name),
        startMs: Math.min(startOf(line), ...starts.map(startOf)),
        names: day.bookings
          .filter((each) => each.id === booking.id || theirs.includes(each))
          .map(({ contact_name }) => contact_name),
      };
    }
  }
  return null;
}

/** Whether everybody who serves them is free for it, so that they can begin at once and needn't wait for their hour. */
export const canBeginNow = (booking: DayBooking, day: DayRecord, now: number): boolean =>
  servedNow(booking, now).every(
    ({ line: { staff_id }, span }) => !staff_id || heldUntil(day, staff_id, span, booking.id, true) === null,
  );

/** Who comes well before their time while the person still serves somebody else. */
export function earlyHint(
  booking: DayBooking,
  day: DayRecord,
  now: number,
  thresholdMin: number,
): { minutes: number; staffName: string; untilMs: number } | null {
  const minutes = Math.floor((startOf(booking) - now) / MINUTE_MS);
  const [line] = liveLinesOf(booking).sort(byStart);
  if (minutes <= thresholdMin || !line?.staff_id) return null;
  const untilMs = heldUntil(day, line.staff_id, [now, startOf(booking)], booking.id);
  if (untilMs === null || untilMs <= now) return null;
  return { minutes, staffName: nameIn(day, line.staff_id, line.staff_name), untilMs };
}

export interface LateClash {
  lateMin: number;
  staffName: string;
  serviceName: string;
  projectedEndMs: number;
  nextName: string;
  nextStartMs: number;
  lineId: string;
  /** So short the last service must be for the next customer not to wait. */
  shortenToMin: number;
}

const SHORTEST_MIN = 5;

/** Who comes late would take the time of the next customer. */
export function lateClash(
  booking: DayBooking,
  day: DayRecord,
  now: number,
  graceMin: number,
): LateClash | null {
  const start = startOf(booking);
  const line = liveLinesOf(booking).sort((a, b) => Date.parse(b.ends_at) - Date.parse(a.ends_at))[0];
  if (now < start + graceMin * MINUTE_MS || !line?.staff_id) return null;
  const delay = now - start;
  const { staff_id: staffId } = line;
  const projectedEndMs = Date.parse(line.ends_at) + delay;
  const [next] = day.bookings
    .filter((other) => other.id !== booking.id && holdsTime(other))
    .flatMap((other) => liveLinesOf(other).map((taken) => ({ other, taken, at: startOf(taken) })))
    .filter(({ taken, at }) => serves(taken, staffId) && at >= startOf(line) && at < projectedEndMs)
    .sort((a, b) => a.at - b.at);
  if (!next) return null;
  const room = Math.round((next.at - (startOf(line) + delay)) / MINUTE_MS);
  return {
    lateMin: lateMinutes(booking, now),
    staffName: nameIn(day, staffId, line.staff_name),
    serviceName: line.name,
    projectedEndMs,
    nextName: next.other.contact_name,
    nextStartMs: next.at,
    lineId: line.id,
    shortenToMin: Math.max(SHORTEST_MIN, room),
  };
}

/** People plan in such steps. */
const STEP_MIN = 5;

/**
 * How short a late customer's last service would have to be, in whole steps; null where so little would be left of it
 * that nobody could do it, or would pay for it.
 */
export function worthShortening(line: DayLine, { shortenToMin }: LateClash): number | null {
  const planned = (Date.parse(line.ends_at) - startOf(line)) / MINUTE_MS;
  const minutes = Math.floor(shortenToMin / STEP_MIN) * STEP_MIN;
  return minutes < planned && minutes * 3 >= planned * 2 ? minutes : null;
}

/** Who could serve a late customer now, so that the next one of their own person needn't wait. */
export function insteadOfLate(
  booking: DayBooking,
  day: DayRecord,
  now: number,
  { lineId }: LateClash,
): OtherDayClash['free'] {
  const spans = servedNow(booking, now);
  const own = spans.find(({ line }) => line.id === lineId);
  const [found] = own ? insteadOf(own.line, own.span, { booking, day, now, spans, untilMs: now }) : [];
  return found?.free ?? [];
}

export interface OtherDayClash {
  lineId: string;
  serviceName: string;
  staffId: string;
  staffName: string;
  /** Null: they aren't here today. */
  untilMs: number | null;
  /** Who could take it now. */
  free: { id: string; name: string }[];
}

/** Of a booking for another day whose customer stands here now: which services find their person taken. */
export function otherDayClash(booking: DayBooking, day: DayRecord, now: number): OtherDayClash[] {
  const today = openDayAt(day, now);
  if (openDayAt(day, startOf(booking)) <= today) return [];
  return servedNow(booking, now).flatMap(({ line, span }, _, spans) => {
    const untilMs = line.staff_id ? heldUntil(day, line.staff_id, span, booking.id, true) : null;
    return untilMs === null || untilMs <= now
      ? []
      : insteadOf(line, span, { booking, day, now, spans, untilMs });
  });
}

/** Of a customer who comes late: which services find that their person has begun with somebody without an appointment. */
export function takenMeanwhile(
  booking: DayBooking,
  day: DayRecord,
  now: number,
  graceMin: number,
): OtherDayClash[] {
  if (now < startOf(booking) + graceMin * MINUTE_MS) return [];
  return servedNow(booking, now).flatMap(({ line, span }, _, spans) => {
    const ends = day.busy.flatMap(({ staff_id, est_until }) =>
      staff_id === line.staff_id && est_until ? Date.parse(est_until) : [],
    );
    const untilMs = Math.max(now, ...ends);
    return untilMs > now + ON_TIME_MS ? insteadOf(line, span, { booking, day, now, spans, untilMs }) : [];
  });
}

/** Until then, their hour can still go to a colleague as it is. */
const SOON_MS = 60 * MINUTE_MS;

/** Of a customer who is expected about now: which services were booked with somebody who is off, or has gone home. */
export function absentToday(booking: DayBooking, day: DayRecord, now: number): OtherDayClash[] {
  if (startOf(booking) > now + SOON_MS) return [];
  const today = openDayAt(day, now);
  return servedNow(booking, now).flatMap(({ line, span }, _, spans) => {
    const person = day.staff.find(({ id }) => id === line.staff_id);
    const isHere = !person || person.working[today] === true;
    return isHere ? [] : insteadOf(line, span, { booking, day, now, spans, untilMs: null });
  });
}

/** Nobody is called early or late for less, and the schedule stays as it was planned. */
export const ON_TIME_MS = 5 * MINUTE_MS;

/** Services as they are done when they begin at another time than planned. */
export const begunAt = <Line extends Pick<DayLine, 'starts_at' | 'ends_at' | 'block_until'>>(
  { starts_at, lines }: { starts_at: string; lines: readonly Line[] },
  at: number,
): Line[] => {
  const shift = Math.floor(at / MINUTE_MS) * MINUTE_MS - Date.parse(starts_at);
  const moved = (time: string) => new Date(Date.parse(time) + shift).toISOString();
  return lines.map((line) => ({
    ...line,
    starts_at: moved(line.starts_at),
    ends_at: moved(line.ends_at),
    block_until: moved(line.block_until ?? line.ends_at),
  }));
};

interface ServedNow {
  line: DayLine;
  span: readonly [number, number];
}

/** When each service is done if they begin at once. */
function servedNow(booking: DayBooking, now: number): ServedNow[] {
  const shift = now - startOf(booking);
  return liveLinesOf(booking).map((line) => ({
    line,
    span: [startOf(line) + shift, Date.parse(line.block_until) + shift] as const,
  }));
}

function insteadOf(
  line: DayLine,
  span: ServedNow['span'],
  about: { booking: DayBooking; day: DayRecord; now: number; spans: ServedNow[]; untilMs: number | null },
): OtherDayClash[] {
  const { booking, day, now, spans, untilMs } = about;
  const { staff_id: staffId } = line;
  if (!staffId) return [];
  const today = openDayAt(day, now);
  const there = day.staff.filter(({ id, serves: takesPart, working }) => {
    const isOther = id !== staffId && id !== line.assistant_staff_id;
    const hasOwn = spans.some(
      (own) => own.line !== line && serves(own.line, id) && own.span[0] < span[1] && own.span[1] > span[0],
    );
    const isThere = takesPart !== false && working[today] === true;
    return isOther && isThere && !hasOwn;
  });
  const free = there.filter(({ id }) => heldUntil(day, id, span, booking.id, true) === null);
  // Somebody has to do it, also on a full day.
  const offered = free.length === 0 && untilMs === null ? there : free;
  return [
    {
      lineId: line.id,
      serviceName: line.name,
      staffId,
      untilMs,
      staffName: nameIn(day, staffId, line.staff_name),
      free: offered.map((person) => ({ id: person.id, name: shownName(person) })),
    },
  ];
}

/**
 * Whether what was paid ahead comes off a bill with these of the booked lines: of guests who pay apart, it belongs to
 * the first. Who has chosen something else instead has none of them.
 */
export function takesDeposit<Line extends Pick<DayLine, 'id' | 'guest_no' | 'cancelled_at'>>(
  booking: Pick<DayBooking, 'paid_guests'> & { lines: readonly Line[] },
  isBilled: (line: Line) => boolean,
): boolean {
  const lines = unpaidLinesOf(booking);
  const billed = lines.filter(isBilled);
  const first = Math.min(...lines.map(({ guest_no }) => guest_no));
  return billed.length === 0 || billed.some(({ guest_no }) => guest_no === first);
}

interface SoldItem {
  kind: string;
  revenue_class?: string | undefined;
}

/** Sessions and memberships are bought for other visits, and nobody is served who only buys goods. */
export function isNoVisit(
  {
    booking_line_id,
    open_revenue_class,
  }: { booking_line_id?: string | null | undefined; open_revenue_class?: string | undefined },
  item: SoldItem | undefined,
): boolean {
  if (booking_line_id) return false;
  if (!item) return open_revenue_class === 'goods';
  if (item.kind === 'good') return item.revenue_class !== 'service';
  return item.kind === 'paket' || item.kind === 'member';
}

export interface GuestShare {
  no: number;
  name: string | null;
  bill: number;
  lines: DayLine[];
}

/**
 * Guests who pay apart and haven't yet: what was paid ahead counts for the first of them, and what is left over goes
 * back.
 */
export function groupSplit(
  booking: DayBooking,
  bills?: readonly number[],
): { guests: GuestShare[]; excess: number } {
  const lines = unpaidLinesOf(booking);
  const numbers = [...new Set(lines.map(({ guest_no }) => guest_no))].sort((a, b) => a - b);
  const guests = numbers.map((no, at) => {
    const own = lines.filter(({ guest_no }) => guest_no === no);
    const price = own.reduce((sum, { price_snapshot_minor }) => sum + price_snapshot_minor, 0);
    return {
      no,
      name: own.find(({ guest_name }) => guest_name)?.guest_name ?? null,
      bill: bills?.[at] ?? price,
      lines: own,
    };
  });
  const excess = guests.length > 1 ? Math.max(0, dpPaid(booking) - guests[0]!.bill) : 0;
  return { guests, excess };
}

interface Rates {
  ppn_rate?: string | undefined;
  service_charge_pct?: string | undefined;
}

/** Whether taxes have changed since the visit was booked: it costs another total than the customer has heard. */
export function ratesChanged(
  { rates_seen: seen }: { rates_seen?: Rates | null | undefined },
  { ppn_rate, default_service_charge_pct }: { ppn_rate?: string; default_service_charge_pct?: string },
): boolean {
  const differ = (one = '0', other = '0') => Number(one) !== Number(other);
  return (
    Boolean(seen) &&
    (differ(seen?.ppn_rate, ppn_rate) || differ(seen?.service_charge_pct, default_service_charge_pct))
  );
}
