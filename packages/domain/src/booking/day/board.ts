/*
 * Turns the record of a day into the columns of a booking board, one per staff member, with blocks
 * for appointments, customers without one, and classes. boardColumns sorts the bookings by person
 * once, lets three helpers build the blocks, works out how full the day is and has inLanes place
 * whatever overlaps. The state is chosen once per booking, so its blocks share it. Nothing is kept
 * between calls, and the current time comes in with the query. boardWindow is separate: it takes
 * blocks and says which hours to draw.
 */
import { openDayStart } from '../../schedule/openDay.ts';
import { localMidnight, MINUTE_MS, serviceBookingDayWindow } from '../dayWindow.ts';
import { serviceBookingUtilisation, type Utilisation } from '../utilisation.ts';
import {
  type DayBooking,
  type DayRecord,
  type DayStaff,
  dpPaid,
  isExpected,
  isHoldOver,
  liveLinesOf,
  shownName,
} from './types.ts';

/**
 * What a block is drawn as: the booking's own status, or something derived from time, conflicts
 * and pending changes. blockState never returns the last two; walkinBlocks and classBlocks set
 * them.
 */
export type BlockState =
  | Exclude<DayBooking['status'], 'cancelled'>
  | 'late'
  | 'conflicted'
  | 'queued'
  | 'failed'
  | 'walkin'
  | 'class';

/** One drawn stretch of somebody's day. Times are epoch milliseconds. */
export interface BookingBlock {
  /**
   * Built from ids that tell blocks apart; for a booking these are the booking, the person, the
   * role and the first line joined into the block.
   */
  key: string;
  /** Null for classes and for customers without an appointment. */
  bookingId: string | null;
  state: BlockState;
  fromMs: number;
  untilMs: number;
  /** With what has to follow, such as cleaning up: then the next customer can come. */
  freeMs: number;
  name: string;
  services: readonly string[];
  /** They only help there. */
  assistant: boolean;
  confirmed: boolean;
  dpAmount: number | null;
  /** Of it, what has come in. */
  dpPaid: number;
  /**
   * Different guest numbers in the whole booking, not just in this block; 0 where there is no
   * booking.
   */
  guests: number;
  /**
   * Stays 0 unless the state is late.
   */
  lateMin: number;
  /** Of a customer without an appointment: the till that serves them. */
  deviceName: string;
  ownTill: boolean;
  /** Side by side where they overlap. */
  lane: number;
  /**
   * How many lanes the group of overlapping blocks needs, the same number for each block in it.
   */
  lanes: number;
}

export interface BoardColumn {
  staffId: string;
  name: string;
  /** Where a nickname is shown. */
  fullName?: string;
  color: number;
  working: boolean;
  serves: boolean;
  hasLeft: boolean;
  /**
   * The filled minutes include customers already served without an appointment, who have no block
   * any more.
   */
  utilisation: Utilisation;
  blocks: readonly BookingBlock[];
}

/**
 * A null since is drawn as starting now, a null est_until as an open end.
 */
interface OwnBusy {
  staff_id: string;
  since: string | null;
  est_until: string | null;
}

export interface BoardQuery {
  date: string;
  nowMs: number;
  /** So long after their time somebody isn't called late yet. */
  graceMin: number;
  /** Of lines without a name. */
  nameOf?: (itemId: string) => string;
  /** Whom this till serves, which it knows before the server does. */
  ownBusy: readonly OwnBusy[] | null;
  ownDeviceId: string | null;
  ownDeviceName: string;
}

const DAY_MS = 1_440 * MINUTE_MS;
/** Services so close together are one visit. */
const JOIN_MS = 15 * MINUTE_MS;
/**
 * States that count as filled time. A no-show, a failed change and a class are drawn but add
 * nothing.
 */
const FILLS: readonly BlockState[] = [
  ...(['booked', 'late', 'arrived', 'done', 'conflicted', 'pending_dp', 'queued', 'walkin'] as const),
];

/**
 * Whole minutes, rounded down, and 0 before the start: 10 minutes and 59 seconds give 10.
 */
export const lateMinutes = ({ starts_at }: Pick<DayBooking, 'starts_at'>, nowMs: number): number =>
  Math.max(0, Math.floor((nowMs - Date.parse(starts_at)) / MINUTE_MS));

/** Whether so many minutes have gone by since their time. */
export const isLateBy = (
  minutes: number,
  { starts_at }: Pick<DayBooking, 'starts_at'>,
  nowMs: number,
): boolean => nowMs >= Date.parse(starts_at) + minutes * MINUTE_MS;

/**
 * The first match wins, so the order of the checks is the rule. A pending change comes before
 * everything else, then a conflict, then the status; the clock decides between late and booked
 * only at the end.
 */
export function blockState(
  booking: Pick<DayBooking, 'status' | 'pending' | 'conflicted' | 'starts_at'> &
    Partial<Pick<DayBooking, 'ends_at' | 'paid_first'>>,
  nowMs: number,
  graceMin: number,
): BlockState {
  const { status, pending, conflicted, starts_at } = booking;
  if (pending === 'failed' || pending === 'queued') return pending;
  // A conflict shows only while isExpected holds; someone who has arrived is shown as arrived.
  if (conflicted && isExpected(booking)) return 'conflicted';
  // Who has paid on arrival sits there until they are done.
  if (status === 'done' && booking.paid_first && Date.parse(booking.ends_at ?? '') > nowMs) return 'arrived';
  // BlockState has no cancelled, so it is mapped to no_show here. boardColumns drops cancelled
  // bookings before asking.
  if (status !== 'booked') return status === 'cancelled' ? 'no_show' : status;
  return isLateBy(graceMin, { starts_at }, nowMs) ? 'late' : 'booked';
}

/** One column for everybody who serves, in their order. */
export function boardColumns(day: DayRecord, query: BoardQuery): BoardColumn[] {
  const from = openDayStart(day, query.date);
  // Both ends are exclusive: a block that ends just as the day starts isn't part of it, nor is one
  // that starts when the next day does.
  const isToday = ({ fromMs, untilMs }: Pick<BookingBlock, 'fromMs' | 'untilMs'>) =>
    fromMs < from + DAY_MS && untilMs > from;
  // Most bookings are of other days and other people.
  const bookings = new Map<string, { booking: DayBooking; state: BlockState }[]>();
  for (const booking of day.bookings) {
    if (booking.status === 'cancelled' || isHoldOver(booking, query.nowMs)) continue;
    const lines = liveLinesOf(booking);
    // One line on this day is enough to keep the booking. Its lines on other days become blocks
    // too, which is why the blocks are filtered again below.
    const isDrawn = lines.some(({ starts_at, ends_at }) =>
      isToday({ fromMs: Date.parse(starts_at), untilMs: Date.parse(ends_at) }),
    );
    if (!isDrawn) continue;
    const each = { booking, state: blockState(booking, query.nowMs, query.graceMin) };
    // The set matters: somebody with two lines in a booking would otherwise get that booking
    // twice, and with it every block twice.
    for (const id of new Set(lines.flatMap((line) => [line.staff_id, line.assistant_staff_id]))) {
      if (id !== null) bookings.set(id, [...(bookings.get(id) ?? []), each]);
    }
  }
  return day.staff.map((person) => {
    const blocks = [
      ...(bookings.get(person.id) ?? []).flatMap((each) => bookedBlocks(person.id, each, query)),
      ...walkinBlocks(day, person, query),
      ...classBlocks(day, person),
    ].filter(isToday);
    const working = person.working[query.date] === true;
    const name = shownName(person);
    // Blocks count up to untilMs, not freeMs, so cleaning up afterwards isn't filled time. Helping
    // isn't either.
    const scheduled = serviceBookingUtilisation({
      date: query.date,
      utc_offset_min: day.utc_offset_min,
      working,
      hours: day.hours.days,
      fallback: day.hours.fallback,
      busy: blocks
        .filter(({ state, assistant }) => FILLS.includes(state) && !assistant)
        .map(({ fromMs, untilMs }) => ({ from_ms: fromMs, until_ms: untilMs })),
    });
    // Added to the scheduled minutes, as these customers come from day.served and not from the
    // blocks: 60 booked and 45 served make 105.
    const servedMin = (day.served ?? [])
      .filter(({ date, staff_id }) => date === query.date && staff_id === person.id)
      .reduce((sum, { minutes }) => sum + minutes, 0);
    return {
      staffId: person.id,
      name,
      ...(name !== person.name && { fullName: person.name }),
      color: person.color,
      working,
      serves: person.serves !== false,
      hasLeft: person.has_left === true,
      utilisation: { ...scheduled, filled_min: scheduled.filled_min + servedMin },
      blocks: inLanes(blocks),
    };
  });
}

/**
 * A block before inLanes has given it a place.
 */
type Unplaced = Omit<BookingBlock, 'lane' | 'lanes'>;

/**
 * Spread first in each block, so that whatever is set after it wins.
 */
const NO_BOOKING = {
  bookingId: null,
  services: [],
  assistant: false,
  confirmed: false,
  dpAmount: null,
  dpPaid: 0,
  guests: 0,
  lateMin: 0,
  deviceName: '',
  ownTill: false,
};

/**
 * Makes the blocks of one booking for one person. The two roles are gone through apart, so a
 * service they give never joins one they only help with.
 */
function bookedBlocks(
  staffId: string,
  { booking, state }: { booking: DayBooking; state: BlockState },
  { nowMs, nameOf }: BoardQuery,
): Unplaced[] {
  const lines = liveLinesOf(booking);
  return (['main', 'assistant'] as const).flatMap((role) => {
    // Sorted by start, because the loop below compares a line with the last block only.
    const theirs = lines
      .filter((line) => (role === 'main' ? line.staff_id : line.assistant_staff_id) === staffId)
      .map((line) => ({
        line,
        fromMs: Date.parse(line.starts_at),
        untilMs: Date.parse(line.ends_at),
        freeMs: Date.parse(line.block_until),
      }))
      .sort((a, b) => a.fromMs - b.fromMs);
    const blocks: (Unplaced & { services: string[] })[] = [];
    for (const { line, fromMs, untilMs, freeMs } of theirs) {
      const name = line.name || nameOf?.(line.item_id) || '';
      const last = blocks.at(-1);
      // Measured from the end of the service, without the time blocked after it. After an end at
      // 10:30, a start at 10:45 joins and one at 10:46 opens a new block. Overlapping lines join
      // as well.
      if (last && fromMs <= last.untilMs + JOIN_MS) {
        // The larger of the two, since a line that starts later can end earlier.
        last.untilMs = Math.max(last.untilMs, untilMs);
        last.freeMs = Math.max(last.freeMs, freeMs);
        last.services.push(name);
        continue;
      }
      blocks.push({
        ...NO_BOOKING,
        key: [booking.id, staffId, role, line.id].join(':'),
        bookingId: booking.id,
        state,
        fromMs,
        untilMs,
        freeMs,
        name: booking.contact_name,
        services: [name],
        assistant: role === 'assistant',
        confirmed: booking.confirmed_at !== null,
        dpAmount: booking.dp_amount,
        dpPaid: state === 'pending_dp' || state === 'failed' ? 0 : dpPaid(booking),
        guests: new Set(booking.lines.map(({ guest_no }) => guest_no)).size,
        lateMin: state === 'late' ? lateMinutes(booking, nowMs) : 0,
      });
    }
    return blocks;
  });
}

function walkinBlocks(day: DayRecord, { id }: DayStaff, query: BoardQuery): Unplaced[] {
  const { nowMs, ownBusy, ownDeviceId, ownDeviceName } = query;
  // Once the till knows its own list, even an empty one, the day's rows for this device are
  // dropped, or its customers would show twice. With null, the day's rows are all there is.
  const others = ownBusy ? day.busy.filter(({ device_id }) => device_id !== ownDeviceId) : day.busy;
  const own = (ownBusy ?? []).map((row) => ({ ...row, device_id: ownDeviceId, device_name: ownDeviceName }));
  return [...others, ...own]
    .filter(({ staff_id }) => staff_id === id)
    .map(({ since, est_until, device_id, device_name }, index) => {
      // Without an estimate the block ends 15 minutes after now, or after its start if that is
      // later, so it grows as time passes: begun at 10:00 and looked at by 10:40, it ends at
      // 10:55.
      const fromMs = since ? Date.parse(since) : nowMs;
      const end = est_until ? Date.parse(est_until) : Math.max(fromMs, nowMs) + JOIN_MS;
      // At least one minute long, even if the estimate lies at or before the start.
      const untilMs = Math.max(end, fromMs + MINUTE_MS);
      // The index keeps keys apart when one device has several rows for the same person.
      return {
        ...NO_BOOKING,
        key: `walkin:${id}:${device_id ?? ''}:${index}`,
        state: 'walkin',
        fromMs,
        untilMs,
        freeMs: untilMs,
        name: '',
        deviceName: device_name,
        ownTill: device_id === ownDeviceId,
      };
    });
}

const classBlocks = (day: DayRecord, { id }: DayStaff): Unplaced[] =>
  (day.class_holds ?? [])
    .filter(({ staff_id }) => staff_id === id)
    .map(({ session_id, from, until, name }) => ({
      ...NO_BOOKING,
      key: `class:${session_id}`,
      state: 'class',
      name,
      fromMs: Date.parse(from),
      untilMs: Date.parse(until),
      freeMs: Date.parse(until),
    }));

/** Blocks that overlap lie beside each other, each as far to the left as there is room. */
export function inLanes<Block extends { fromMs: number; untilMs: number }>(
  blocks: readonly Block[],
): (Block & { lane: number; lanes: number })[] {
  // Lanes are given out from left to right in time, which works only in order of start; for equal
  // starts the shorter block goes first.
  const sorted = [...blocks].sort((a, b) => a.fromMs - b.fromMs || a.untilMs - b.untilMs);
  const placed: (Block & { lane: number; lanes: number })[] = [];
  let group: typeof placed = [];
  let end = Number.NEGATIVE_INFINITY;
  // Ends a group: only now is it known how many lanes it took, and each of its blocks gets that
  // number.
  const close = () => {
    const lanes = Math.max(0, ...group.map(({ lane }) => lane)) + 1;
    for (const block of group) block.lanes = lanes;
    group = [];
  };
  for (const block of sorted) {
    // Nothing placed so far reaches into this block, so a new group begins. For the very first
    // block the group is still empty and closing it changes nothing.
    if (block.fromMs >= end) close();
    // Lanes of blocks that still run at this start. One that ends exactly then leaves its lane
    // free.
    const taken = group.filter(({ untilMs }) => untilMs > block.fromMs).map(({ lane }) => lane);
    let lane = 0;
    while (taken.includes(lane)) lane++;
    // The same object goes into both lists, so the count that close writes later also shows in the
    // result. The 1 only holds the place until then.
    const next = { ...block, lane, lanes: 1 };
    group.push(next);
    placed.push(next);
    end = Math.max(end, block.untilMs);
  }
  // The last group has no block after it that would close it.
  close();
  return placed;
}

/**
 * Minutes from midnight: 0, 8:00, 21:00 and 6:00 on the next morning.
 */
const [EARLIEST, USUAL_OPEN, USUAL_CLOSE, LATEST] = [0, 480, 1_260, 1_800];

/** The whole hours that are drawn: those in which the outlet takes bookings, and whatever lies beside them. */
export function boardWindow(
  day: DayRecord,
  date: string,
  blocks: readonly Pick<BookingBlock, 'fromMs' | 'untilMs'>[],
): { fromMin: number; toMin: number } {
  const window = serviceBookingDayWindow(date, day.hours.days, day.hours.fallback);
  // With no window, or one of a whole day, there are no hours to go by, so 8 to 21 is drawn
  // instead and blocks can still widen it.
  const isUsual = !window || (window.open === 0 && window.close === 1_440);
  const midnight = localMidnight(date, day.utc_offset_min);
  const hoursDown = (minute: number) => Math.floor(minute / 60) * 60;
  const hoursUp = (minute: number) => Math.ceil(minute / 60) * 60;
  // A block from the evening before gives a negative minute here; the limits below bring it back
  // to 0.
  const starts = blocks.map(({ fromMs }) => hoursDown((fromMs - midnight) / MINUTE_MS));
  const ends = blocks.map(({ untilMs }) => hoursUp((untilMs - midnight) / MINUTE_MS));
  return {
    fromMin: Math.max(EARLIEST, Math.min(hoursDown(isUsual ? USUAL_OPEN : window.open), ...starts)),
    toMin: Math.min(LATEST, Math.max(hoursUp(isUsual ? USUAL_CLOSE : window.close), ...ends)),
  };
}
