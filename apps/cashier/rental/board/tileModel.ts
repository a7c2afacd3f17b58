/*
 * Works out what the tile of one rental unit shows: its state, a clock line, a figure, and
 * whatever else staff must see to there. The sessions are first brought up to the given second,
 * then a live or an idle tile is chosen, and further steps add automatic changes, the sum of a
 * shared bill and guests left over from before. Steps return new tiles and keep nothing between
 * calls. In the live and idle branches the first match wins, so their order decides which state is
 * shown.
 */
import { rentalBusinessDay } from '@meradin/domain/rental/clock/businessDay';
import type { RentalOutletHours } from '@meradin/domain/rental/config';
import { prepaidRanOutAt } from '@meradin/domain/rental/prepaid/ranOutAt';
import { autoResumeAt, closesAt, mirrorAll } from '@meradin/domain/rental/session/autoChanges';
import { BOOKING_AHEAD_SEC } from '@meradin/domain/rental/session/bookingAhead';
import { alarmAndChosenEnd } from '@meradin/domain/rental/session/chosenEnd';
import type { RentalUnitStatus } from '@meradin/domain/rental/session/unitState';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { playedTotal, stoppedTotal } from '../bill/minimum';
import type { LeftBill, UnitBooking } from '../session/mergeBoard';
import { isOpenTable, isPlayingStill, openTableSummary } from '../session/openTable';
import { isLive, priceInPlay, priceNow } from '../session/reading';
import type { BillDue } from './billDue';
import { dueOfPlayers } from './dueOfPlayers';
import { checkReasonOf, sessionAlarm, sessionNow } from './sessionAlarm';
import type { Uncleaned } from './uncleaned';

/** The clock of a tile. Seconds count as the board's second goes on; `at` stands still. */
export type TileClock =
  | { kind: 'clock_up' | 'remaining' | 'over' | 'paused' | 'waiting' | 'played'; seconds: number }
  | { kind: 'free_until'; at: number; perHour: number }
  | { kind: 'players'; n: number }
  | { kind: 'note'; text: string }
  | { kind: 'rate'; perHour: number }
  | { kind: 'seated'; at: number; seconds: number; name: string }
  | { kind: 'late'; seconds: number; name: string }
  | { kind: 'booking_at'; at: number; name: string };

/**
 * The kinds without a sum differ: unknown is an amount that can't be worked out, none means there
 * is nothing to show, and start belongs to a unit that is free.
 */
export type TileFigure =
  /** "back" is what guests have paid too much. */
  | { kind: 'money' | 'dp' | 'back'; minor: number }
  | { kind: 'count'; n: number }
  | { kind: 'unknown' | 'none' | 'start' };

export interface RentalTileInput {
  tableId: string;
  sessions: readonly RentalSession[];
  /**
   * Sessions of the whole board, needed to find other units on the same bill. Without them a
   * shared bill shows this unit's part alone.
   */
  boardSessions?: readonly RentalSession[];
  nowSec: number;
  /** Null while the unit is in service. */
  maintenanceNote: string | null;
  tabDue: BillDue;
  /**
   * Null is shown as a rate of 0.
   */
  ratePerHourNow: number | null;
  nextBooking: UnitBooking | null;
  leftBill?: LeftBill | undefined;
  /** Of guests who sit there and don't play. */
  seatedBill?: SeatedBill | undefined;
  /** Who has stopped, and pays together with others. */
  collectedElsewhere?: ReadonlySet<string>;
  uncleaned?: Uncleaned | null;
  cleaningBufferMin?: number;
  hours: readonly RentalOutletHours[] | null;
}

export interface SeatedBill extends LeftBill {
  name: string | null | undefined;
}

/** Of guests who played on the unit before. */
export interface UnpaidBill {
  orderId: string;
  /** Null where their time was voided. */
  session: RentalSession | null;
  since: number;
  minor: number;
}

/** What guests have played until closing time ended it, which stands on no bill. */
export interface UnbilledTime {
  session: RentalSession;
  /** Null where it can't be worked out. */
  minor: number | null;
}

export interface RentalTileModel {
  tableId: string;
  state: RentalUnitStatus;
  line3: TileClock;
  right: TileFigure;
  ringAt: number | null;
  dueAt: number | null;
  /** Something about the session can't be read. */
  check: boolean;
  session: RentalSession | null;
  /**
   * Set when the booking itself matters now: it is near, late or seated, or the unit is out of
   * order shortly before it. A tile that is free until a booking doesn't carry it.
   */
  booking?: UnitBooking;
  /** Who has booked the unit and is here, while others still play on it. */
  waits?: UnitBooking;
  /** Others play there already. */
  alsoUnpaid?: UnpaidBill[];
  /** Others play there already, and what closing time has ended stands on no bill. */
  alsoUnbilled?: UnbilledTime[];
  /** What is still to be paid, though nobody's time is on it. */
  leftBill?: LeftBill;
  seatedBill?: SeatedBill;
  /** Nobody plays there, and nobody should yet. */
  uncleaned?: Uncleaned;
  /** Several units are on the bill of this one. */
  billMerged?: { order: string; units: number };
  autoAt?: { kind: 'resume' | 'stop'; at: number };
  /** Of an open table: whose tickets ran out longest ago. */
  ticketsOver?: { lead: string; leadOverSec: number; others: number };
}

/**
 * A booking takes over a free unit's tile this long before it starts, and is shown on one out of
 * order from the same moment: for 20:00, from 19:30.
 */
const BOOKING_LEAD_MINUTES = 30;
/**
 * Null is in the set, so a stopped session without an order status counts as unpaid too.
 */
const OPEN_BILLS: ReadonlySet<string | null> = new Set([null, 'open', 'sent', 'partial_paid']);

/** What a unit's tile says. It never fails: what can't be worked out asks for somebody's eyes. */
export function rentalTileModel(input: RentalTileInput): RentalTileModel {
  try {
    const mirrored = (sessions: readonly RentalSession[]) => mirrorAll(sessions, input.nowSec, input.hours);
    // The board's sessions are brought up to date as well, or units on one bill would be read at
    // different stages.
    const current = {
      ...input,
      sessions: mirrored(input.sessions),
      boardSessions: input.boardSessions && mirrored(input.boardSessions),
    };
    // tileOf goes first because the other steps look at the session or bill it chose.
    return withOthers(current, withSharedBill(current, withAutoAt(current, tileOf(current))));
  } catch {
    // Gets the input as it came, since bringing the sessions up to date may be the very step that
    // failed.
    return unreadable(input);
  }
}

/** Whoever is to be seen to beside those of whom the tile speaks. */
function withOthers(input: RentalTileInput, tile: RentalTileModel): RentalTileModel {
  const { nextBooking } = input;
  const waits = nextBooking?.seated && tile.session && isLive(tile.session) ? nextBooking : undefined;
  const alsoUnpaid = unpaidBeside(input, tile);
  // The session that the tile itself speaks of is left out, or its time would be listed twice.
  const alsoUnbilled = unbilledTime(input).filter(({ session }) => session.id !== tile.session?.id);
  return {
    ...tile,
    ...(waits && { waits }),
    ...(alsoUnpaid.length > 0 && { alsoUnpaid }),
    ...(alsoUnbilled.length > 0 && { alsoUnbilled }),
  };
}

type Tile = Omit<RentalTileModel, 'tableId'>;

function tileOf(input: RentalTileInput): RentalTileModel {
  const { tableId } = input;
  const live = input.sessions.filter(isLive);
  // A single conflicted session is enough for this state, and the count is then 1.
  if (live.length > 1 || live.some(({ status }) => status === 'conflicted')) {
    // The clock follows a session that isn't in conflict if there is one. The condition above
    // needs a live session, so the first always exists.
    const session = live.find(({ status }) => status !== 'conflicted') ?? live[0]!;
    const seconds = playedSeconds(session, sessionNow(session, input.nowSec));
    return {
      tableId,
      ...QUIET,
      state: 'dobel_mulai',
      session,
      line3: { kind: 'clock_up', seconds },
      right: { kind: 'count', n: live.length },
    };
  }
  const [session] = live;
  if (session) return { tableId, ...liveTile(input, session) };
  return { tableId, ...idleTile(input), ...(input.uncleaned && { uncleaned: input.uncleaned }) };
}

/**
 * Spread before the fields of a tile, so whatever a branch sets afterwards replaces these values.
 */
const QUIET = { ringAt: null, dueAt: null, check: false, session: null };

/**
 * Pass false for a session that has stopped: it is then priced as it stands, not as one in play.
 */
const playedSeconds = (session: RentalSession, now: number, live = true) =>
  (live ? priceInPlay(session, now) : priceNow(session, now, false)).activeSeconds;

/**
 * Ringing comes first, except during a pause, in which an alarm waits. Long play is checked before
 * the pause, so a paused session can ask for a check as well. An open table has tickets for its
 * players and no single clock, so it leaves early.
 */
function liveTile(input: RentalTileInput, session: RentalSession): Tile {
  const now = sessionNow(session, input.nowSec);
  if (isOpenTable(session)) return openTableTile(input, session, now);
  const right = liveAmount(input, session, now);
  const alarm = sessionAlarm(session, now);
  const tile = { session, right, ringAt: alarm.ringAt, dueAt: alarm.dueAt, check: alarm.error };
  // Counts from when the time was up, not from the latest ring: with an alarm for 20:00 and guests
  // asked at 20:02, the tile says 360 seconds at 20:06.
  const overSince = {
    kind: 'over' as const,
    seconds: Math.max(0, now - (alarm.dueAt ?? alarm.ringAt ?? now)),
  };
  const isPaused = session.status === 'paused';
  if (alarm.ringing && !isPaused) return { ...tile, state: 'waktu_habis', line3: overSince };
  // A function, so that the time is priced just in the branches that show it.
  const played = (): TileClock => ({ kind: 'clock_up', seconds: playedSeconds(session, now) });
  if (checkReasonOf(session, now)) return { ...tile, state: 'perlu_dicek', line3: played() };
  if (isPaused) {
    const pausedAt = session.record.events.findLast(({ type }) => type === 'paused')?.at ?? now;
    const seconds = Math.max(0, now - pausedAt);
    // The alarm's times are dropped here, because they would run on while the game stands still.
    return { ...QUIET, session, right, state: 'dijeda', line3: { kind: 'paused', seconds } };
  }
  if (alarm.snoozed) return { ...tile, state: 'ditanyakan', line3: overSince };
  const isForOthers = isForNextDay(input, session, now);
  // Closing time may end the game before its alarm rings.
  const closing = isForOthers ? null : closesAt(session, input.hours);
  // With an alarm at 22:35 and closing at 22:00, 3,600 seconds are left at 21:00. Without an alarm
  // it stays null even if closing time will end the game, and the tile counts up.
  const left = alarm.ringAt === null ? null : Math.min(alarm.ringAt, closing ?? alarm.ringAt) - now;
  // This also holds for an alarm set for the next day's guests: once it is near, those who play
  // have to be told.
  if (left !== null && isSoon(session, left)) {
    return { ...tile, state: 'hampir_habis', line3: { kind: 'remaining', seconds: left } };
  }
  // Asked just of sessions with a kuota, and after the warning, so an end that is near is shown
  // rather than a kuota that has run out.
  const ranOutAt = session.record.kuota ? prepaidRanOutAt(priceInPlay(session, now), now) : null;
  if (ranOutAt !== null) {
    return { ...tile, state: 'kuota_habis', line3: played() };
  }
  const isEndless = left === null || isForOthers;
  return { ...tile, state: 'main', line3: isEndless ? played() : { kind: 'remaining', seconds: left } };
}

/** Whoever plays without an end isn't told how long it is until others come tomorrow. */
function isForNextDay({ hours }: RentalTileInput, { record }: RentalSession, now: number): boolean {
  const { startedAt, snapshot } = record;
  const dayOf = (at: number) =>
    rentalBusinessDay(hours ?? [], snapshot.dayCutoffMin, at, snapshot.utcOffsetMin);
  const alarm = alarmAndChosenEnd(record, now);
  // Without an alarm the chosen end is undefined and not null, so the answer is no. A game from
  // 19:00 with an alarm for guests at 21:00 stays within the day and counts down; one for 10:00
  // the next morning counts up.
  return alarm?.chosen === null && alarm.ringAt !== null && dayOf(alarm.ringAt) !== dayOf(startedAt);
}

const isSoon = ({ record }: RentalSession, left: number): boolean => {
  // No warning, or one of 0, turns the state off. With 10 minutes it starts at 600 seconds left.
  const warning = (record.terms.warningMinutes ?? 0) * 60;
  return warning > 0 && left <= warning;
};

function openTableTile({ tabDue }: RentalTileInput, session: RentalSession, now: number): Tile {
  const { playing, ringAt, overdue } = openTableSummary(session, now);
  const players = session.players.filter(({ status }) => status === 'playing');
  const minor = dueOfPlayers(session, players, now, tabDue);
  const isPaused = session.status === 'paused';
  const soon = ringAt !== null && isSoon(session, ringAt - now);
  // A pause hides tickets that are over, and one ticket over outweighs others that are about to
  // end.
  const state = isPaused ? 'dijeda' : overdue > 0 ? 'waktu_habis' : soon ? 'hampir_habis' : 'main';
  return {
    state,
    session,
    check: false,
    line3: { kind: 'players', n: playing },
    right: { kind: 'money', minor },
    ringAt,
    dueAt: ringAt,
    ...(state === 'waktu_habis' && { ticketsOver: ticketsOver(session, now) }),
  };
}

function ticketsOver({ players }: RentalSession, now: number): RentalTileModel['ticketsOver'] {
  // Players who have left are out even if their ticket ran out first. The filter ensures a
  // ring_at, so there is a time to count from when ticket_end_at is null.
  const over = players
    .filter((player) => isPlayingStill(player) && player.ring_at !== null && player.ring_at <= now)
    .map(({ label, ticket_end_at, ring_at }) => ({
      label,
      by: Math.max(0, now - (ticket_end_at ?? ring_at!)),
    }));
  const [first, ...rest] = over;
  if (!first) return undefined;
  // With 600 and 1,200 seconds over, the second leads and others is 1. On a tie the earlier in the
  // list stays.
  const lead = rest.reduce((longest, each) => (each.by > longest.by ? each : longest), first);
  return { lead: lead.label, leadOverSec: lead.by, others: rest.length };
}

function liveAmount({ tabDue }: RentalTileInput, session: RentalSession, now: number): TileFigure {
  const time = playedTotal([session], now);
  return time === null
    ? { kind: 'unknown' }
    : { kind: 'money', minor: dueWithTime(tabDue, session.order_id, time) };
}

/**
 * Without a bill there is nothing but the time to pay.
 */
const dueWithTime = (tabDue: BillDue, orderId: string | null, time: number): number =>
  orderId ? tabDue.withTime(orderId, time) : time;

/**
 * Filtering makes a new array, so the sort leaves the caller's list alone. A session without a
 * stop time goes last.
 */
const lastStopFirst = (sessions: readonly RentalSession[]) =>
  sessions
    .filter(({ status }) => status === 'stopped')
    .sort((a, b) => (b.stopped_at ?? 0) - (a.stopped_at ?? 0));

/**
 * Unbilled time is handled apart, as it has to be put on a bill before anybody can pay it.
 */
const unpaidSessions = ({ sessions, collectedElsewhere }: RentalTileInput) =>
  lastStopFirst(sessions).filter(
    (session) =>
      !session.unbilled &&
      !isOpenTable(session) &&
      OPEN_BILLS.has(session.order_status) &&
      !collectedElsewhere?.has(session.id),
  );

/**
 * A price that can't be worked out stays null instead of dropping the session, so the time is
 * still listed.
 */
function unbilledTime({ sessions, tabDue }: RentalTileInput): UnbilledTime[] {
  return lastStopFirst(sessions).flatMap((session) => {
    if (!session.unbilled || session.stopped_at === null) return [];
    const time = stoppedTotal(session, session.stopped_at);
    return { session, minor: time === null ? null : dueWithTime(tabDue, session.order_id, time) };
  });
}

function dueAfterStop({ tabDue, nowSec }: RentalTileInput, session: RentalSession): number {
  // Time that already has lines on the bill adds 0 here, or guests would be asked for it twice.
  const isBilled = session.time_line_ids.length > 0;
  const time = isBilled ? 0 : (stoppedTotal(session, session.stopped_at ?? nowSec) ?? 0);
  return dueWithTime(tabDue, session.order_id, time);
}

/** Where nothing is left to pay, there may be something to return. */
function dueOrBack(tabDue: BillDue, orderId: string | null, due: number) {
  // Looked up just when nothing is due, so a tile doesn't ask for money and offer some back at
  // once.
  const back = orderId && due === 0 ? tabDue.back(orderId) : 0;
  return back > 0 ? { kind: 'back' as const, minor: back } : { kind: 'money' as const, minor: due };
}

/** One for each bill, without the one that the tile itself speaks of. */
function unpaidBeside(input: RentalTileInput, { session, leftBill }: RentalTileModel): UnpaidBill[] {
  const { nowSec, tabDue, leftBill: left } = input;
  // Holds bills and not sessions: another session on the bill that the tile already shows adds no
  // entry.
  const said = new Set([session?.order_id, leftBill?.orderId]);
  const bills = [
    ...unpaidSessions(input).map((each) => ({
      orderId: each.order_id,
      session: each,
      since: each.stopped_at ?? nowSec,
      minor: dueAfterStop(input, each),
    })),
    ...(left ? [{ ...left, session: null, minor: tabDue(left.orderId) }] : []),
  ];
  return bills.flatMap((bill) => {
    const { orderId } = bill;
    // Sessions come with the latest stop first and the left bill last, so of several entries for
    // one bill the latest stop stands. Those without a bill or a sum to pay are dropped.
    if (!orderId || said.has(orderId) || bill.minor <= 0) return [];
    said.add(orderId);
    return { ...bill, orderId };
  });
}

/**
 * Money comes before the unit's condition: one that is out of order with an unpaid bill shows the
 * bill. Then come guests who sit there, the maintenance note, and last the booking or the rate.
 */
function idleTile(input: RentalTileInput): Tile {
  const { nowSec, tabDue, nextBooking: booking, maintenanceNote, ratePerHourNow } = input;
  // The latest stop gets the tile; earlier bills are added beside it by unpaidBeside.
  const [unpaid] = unpaidSessions(input);
  if (unpaid) {
    const at = unpaid.stopped_at ?? nowSec;
    return {
      ...QUIET,
      state: 'belum_bayar',
      session: unpaid,
      line3: { kind: 'waiting', seconds: Math.max(0, nowSec - at) },
      right: dueOrBack(tabDue, unpaid.order_id, dueAfterStop(input, unpaid)),
    };
  }
  const [unbilled] = unbilledTime(input);
  if (unbilled) {
    const { session, minor } = unbilled;
    return {
      ...QUIET,
      state: 'belum_ditagih',
      session,
      line3: { kind: 'played', seconds: playedSeconds(session, session.stopped_at ?? nowSec, false) },
      right: minor === null ? { kind: 'unknown' } : { kind: 'money', minor },
    };
  }
  const { leftBill } = input;
  const left = leftBill && dueOrBack(tabDue, leftBill.orderId, tabDue(leftBill.orderId));
  // Holds for a sum to pay as well as one to return. A bill that comes to 0 falls through, and the
  // unit may be free.
  if (leftBill && left && left.minor > 0) {
    return {
      ...QUIET,
      state: 'belum_bayar',
      leftBill,
      line3: { kind: 'waiting', seconds: Math.max(0, nowSec - leftBill.since) },
      right: left,
    };
  }
  const { seatedBill } = input;
  // Guests with a booking who are already seated get the countdown to their start instead of a
  // wait that counts up.
  if (seatedBill && !booking?.seated) {
    return {
      ...QUIET,
      state: 'menunggu',
      seatedBill,
      line3: { kind: 'waiting', seconds: Math.max(0, nowSec - seatedBill.since) },
      right: { kind: 'money', minor: tabDue(seatedBill.orderId) },
    };
  }
  // Compared with null, so an empty note still keeps the unit out of service.
  if (maintenanceNote !== null) {
    return {
      ...QUIET,
      state: 'rusak',
      line3: { kind: 'note', text: maintenanceNote },
      right: { kind: 'none' },
      // They have to be told, and want another unit.
      ...(booking && booking.at - BOOKING_LEAD_MINUTES * 60 <= nowSec && { booking }),
    };
  }
  const perHour = ratePerHourNow ?? 0;
  // A booking further off than this is left out, and the tile shows the plain rate with no end to
  // the free time.
  if (!booking || booking.at - nowSec > BOOKING_AHEAD_SEC) {
    const line3 = { kind: 'rate' as const, perHour };
    return { ...QUIET, state: 'tersedia', line3, right: { kind: 'start' } };
  }
  return bookedTile(booking, { nowSec, bufferMin: input.cleaningBufferMin ?? 0, perHour });
}

/**
 * For 19:00 with a buffer of 15 minutes: before 18:30 the unit is free until 18:45, from 18:30 it
 * is booked, and from 19:00 the guests are late. Being seated comes before these, so guests who
 * are there aren't called late.
 */
function bookedTile(
  booking: UnitBooking,
  { nowSec: now, bufferMin, perHour }: { nowSec: number; bufferMin: number; perHour: number },
): Tile {
  const { at, name, seated, startAt, dp } = booking;
  const right: TileFigure = dp > 0 ? { kind: 'dp', minor: dp } : { kind: 'none' };
  if (seated) {
    // An agreed start replaces the booked time. Once it has passed, the countdown stays at 0.
    const from = startAt ?? at;
    const line3 = { kind: 'seated' as const, at: from, seconds: Math.max(0, from - now), name };
    return { ...QUIET, state: 'menunggu', line3, right: { kind: 'none' }, booking };
  }
  if (now >= at) {
    return { ...QUIET, state: 'terlambat', line3: { kind: 'late', seconds: now - at, name }, right, booking };
  }
  if (at - BOOKING_LEAD_MINUTES * 60 <= now) {
    return { ...QUIET, state: 'booking', line3: { kind: 'booking_at', at, name }, right, booking };
  }
  // A negative buffer counts as 0, so the free time can't reach into the booking.
  const until = at - Math.max(0, bufferMin) * 60;
  return {
    ...QUIET,
    state: 'tersedia',
    line3: { kind: 'free_until', at: until, perHour },
    right: { kind: 'start' },
  };
}

function withAutoAt({ hours }: RentalTileInput, tile: RentalTileModel): RentalTileModel {
  const { session } = tile;
  // Tiles without a session end here too, as their status is undefined.
  if (session?.status !== 'running' && session?.status !== 'paused') return tile;
  const resumeAt = autoResumeAt(session);
  // A pause that will end by itself is told before closing time, and a tile names one of the two.
  if (resumeAt !== null) return { ...tile, autoAt: { kind: 'resume', at: resumeAt } };
  const stopAt = closesAt(session, hours);
  return stopAt === null ? tile : { ...tile, autoAt: { kind: 'stop', at: stopAt } };
}

/** Units on one bill all name what the whole bill comes to. */
function withSharedBill(input: RentalTileInput, tile: RentalTileModel): RentalTileModel {
  const { session, right } = tile;
  if (!session?.order_id || !isLive(session) || isOpenTable(session)) return tile;
  const others = (input.boardSessions ?? []).filter(
    (other) =>
      other.id !== session.id && other.order_id === session.order_id && isLive(other) && !isOpenTable(other),
  );
  if (others.length === 0) return tile;
  const order = session.order_number;
  // Without an order number there is nothing to name the bill by, but the sum below still covers
  // its units.
  const merged = order ? { ...tile, billMerged: { order, units: others.length + 1 } } : tile;
  // The time of these units is priced together and added to the bill once. Adding up the tiles'
  // own figures would count whatever else is on the bill for each unit.
  const time = playedTotal([session, ...others], input.nowSec);
  // A count of double starts or an unknown amount stays as it is.
  if (right.kind !== 'money' || time === null) return merged;
  return { ...merged, right: { kind: 'money', minor: dueWithTime(input.tabDue, session.order_id, time) } };
}

/**
 * Uses nothing but statuses and the start time, so it doesn't run again into the rules that
 * failed. The seconds are those since the start, pauses included, and the check flag is set even
 * where the unit has no session.
 */
function unreadable({ tableId, sessions, nowSec }: RentalTileInput): RentalTileModel {
  const live = sessions.filter(isLive);
  // A live session is preferred; a stopped one is still better than showing the unit as free.
  const session = live[0] ?? sessions[0] ?? null;
  const state = !session
    ? 'tersedia'
    : live.length > 1
      ? 'dobel_mulai'
      : session.status === 'paused'
        ? 'dijeda'
        : session.status === 'stopped'
          ? 'belum_bayar'
          : 'main';
  const seconds = Math.max(0, nowSec - (session?.record.startedAt ?? nowSec));
  return {
    tableId,
    ...QUIET,
    state,
    session,
    line3: { kind: 'clock_up', seconds },
    right: { kind: 'unknown' },
    check: true,
  };
}
