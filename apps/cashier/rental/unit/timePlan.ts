import { rentalPackageOnSale } from '@meradin/domain/rental/price/dayWindow';
import { rentalShortenPlan } from '@meradin/domain/rental/price/shortenPlan';
import { rentalExtendAdd } from '@meradin/domain/rental/session/extendAdd';
import { packageEndAlarm } from '@meradin/domain/rental/session/packageEnd';
import { rentalSessionInput } from '@meradin/domain/rental/session/sessionInput';
import { rentalLastExtension } from '@meradin/domain/rental/session/undoneEvents';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { sessionAlarm, sessionNow } from '../board/sessionAlarm';
import { timeTotal, timeTotalWith } from '../session/timeLines';

const ADDED = [30, 60, 120];
const CUT = [15, 30, 60];
const HALF_HOUR = 1_800;

export interface TimeChoice {
  minutes: number;
  /** When it rings then. */
  end: number;
  /** What it adds to the bill; null where only the server can say it. */
  price: number | null;
  /** Other guests have booked the unit, and come before that. */
  clashes: boolean;
  /** Closing time ends the game before that, and nobody pays for what comes after it. */
  isCut: boolean;
  /** The package is bought once more. */
  extendAs?: 'package';
}

interface Again {
  name: string;
  minutes: number;
  /** At the hour at which it would begin. */
  isOnSale: boolean;
}

/** From when added time counts: the end that was agreed, or now. */
export const addsTo = (session: RentalSession, nowSec: number): number => {
  const now = sessionNow(session, nowSec);
  return Math.max(now, sessionAlarm(session, now).ringAt ?? now);
};

/** Times are asked for in whole minutes: who plays until 21.30 is gone for whoever comes then, a few seconds late. */
export const runsInto = (end: number, next: number): boolean => end >= next + 60;

/** So many minutes more: until when, and for how much. */
export function moreTime(
  session: RentalSession,
  nowSec: number,
  minutes: number,
  bookedAt: number | null,
  closing: number | null = null,
): TimeChoice {
  const from = addsTo(session, nowSec);
  const end = from + minutes * 60;
  return {
    minutes,
    end,
    price: priceOfMore(session, sessionNow(session, nowSec), from, Math.min(end, closing ?? end)),
    clashes: bookedAt !== null && runsInto(end, bookedAt),
    isCut: closing !== null && runsInto(end, closing),
  };
}

/** Half an hour, one or two more, and the next round hours until closing time ends the game. */
export function timeChoices(
  session: RentalSession,
  nowSec: number,
  bookedAt: number | null,
  closing: number | null = null,
): { added: TimeChoice[]; byClock: TimeChoice[] } {
  const from = addsTo(session, nowSec);
  const choice = (minutes: number) => moreTime(session, nowSec, minutes, bookedAt, closing);
  const offset = session.record.snapshot.utcOffsetMin * 60;
  const next = Math.ceil((from + offset + 300) / HALF_HOUR) * HALF_HOUR - offset;
  const clocks = [next, next + HALF_HOUR, next + 2 * HALF_HOUR].map((at) => Math.ceil((at - from) / 60));
  return { added: ADDED.map(choice), byClock: clocks.map(choice).filter(({ isCut }) => !isCut) };
}

/** As if nobody paused any more: guests ask what half an hour costs, not what it costs while they wait. */
function priceOfMore(session: RentalSession, now: number, from: number, to: number): number | null {
  const { record } = session;
  const events =
    session.status === 'paused'
      ? [...record.events, { type: 'resumed', at: now, deviceId: null, payload: {} }]
      : record.events;
  const playing: RentalSession = { ...session, status: 'running', record: { ...record, events } };
  try {
    return Math.max(0, timeTotal(playing, to) - timeTotal(playing, from));
  } catch {
    return null;
  }
}

/** Whether guests can add time by the hour, and which package they can buy once more. */
export function extendChoices(
  session: RentalSession,
  nowSec: number,
): { hourly: boolean; again: Again | null } {
  const { record } = session;
  const { package: sold, packageExtendMode: how, packageName: name } = record.terms;
  const isSoldAgain = record.mode === 'package' && (how === 'choose' || how === 'package');
  // Its dishes are cooked at the start.
  if (!sold || !isSoldAgain || sold.items?.length || sold.crossingMode !== 'fixed') {
    return { hourly: true, again: null };
  }
  const isOnSale = rentalPackageOnSale(sold, record.snapshot, addsTo(session, nowSec));
  // Where nothing else is sold, guests still play on after its hours.
  return { hourly: how === 'choose' || !isOnSale, again: { name, minutes: sold.durationMin, isOnSale } };
}

/** The package once more, from the end that was agreed. */
export function packageAgain(
  session: RentalSession,
  nowSec: number,
  bookedAt: number | null,
  closing: number | null = null,
): TimeChoice | null {
  const { again } = extendChoices(session, nowSec);
  if (!again) return null;
  const now = sessionNow(session, nowSec);
  const { minutes } = again;
  const { end, clashes, isCut } = moreTime(session, nowSec, minutes, bookedAt, closing);
  const after = timeTotalWith(session, now, 'extended', { minutes, add: 'package', alarm_at: end });
  const price = after === null ? null : after - timeTotal(session, now);
  return { minutes, end, clashes, isCut, price, extendAs: 'package' };
}

export interface LastAdded {
  eventId: string;
  minutes: number;
  /** When it ends without them; null for open time without an alarm. */
  end: number | null;
  /** What comes off the bill. */
  price: number;
}

/** The time that was added last, and what it means to take it back. */
export function lastAdded(session: RentalSession, nowSec: number): LastAdded | null {
  const now = sessionNow(session, nowSec);
  const { clientEventId: eventId, payload = {} } = rentalLastExtension(session.record.events) ?? {};
  const end = payload['prior_alarm_at'];
  // The server hasn't told yet when it had ended before.
  if (!eventId || (end !== null && typeof end !== 'number')) return null;
  const after = timeTotalWith(session, now, 'extend_undone', { undo_of: eventId, alarm_at: end });
  const price = after === null ? 0 : timeTotal(session, now) - after;
  return { eventId, minutes: payload.minutes ?? 0, end, price };
}

/** How an extension is written. Where added time is sold at once, the record has to say so before the server does. */
export function extension(
  { record }: RentalSession,
  choice: Pick<TimeChoice, 'minutes' | 'extendAs'>,
): Record<string, unknown> {
  const { minutes } = choice;
  const extendAs = choice.extendAs ?? 'hourly';
  const { add } = rentalExtendAdd({ mode: record.mode, extendAs, minutes, terms: record.terms });
  return { minutes, extend_as: extendAs, ...(add && { add }) };
}

/** For whoever has no time to choose: half an hour or a whole one, or the package where only that is sold. */
export function quickChoices(
  session: RentalSession,
  nowSec: number,
): Pick<TimeChoice, 'minutes' | 'extendAs'>[] {
  const { hourly, again } = extendChoices(session, nowSec);
  return hourly || !again
    ? [{ minutes: 30 }, { minutes: 60 }]
    : [{ minutes: again.minutes, extendAs: 'package' }];
}

export interface CutPlan {
  choices: { minutes: number; end: number }[];
  /** The most that can be taken off; 0 for nothing. */
  most: number;
}

/** What can be taken off the agreed end: neither what has passed nor what a package has sold. */
export function kurangiOptions(session: RentalSession, nowSec: number): CutPlan {
  const now = sessionNow(session, nowSec);
  const { ringAt } = sessionAlarm(session, now);
  if (ringAt === null) return { choices: [], most: 0 };
  const fits = (minutes: number) => minutes === 0 || cut(session, now, minutes) !== null;
  let [low, high] = [0, Math.max(0, Math.ceil((ringAt - now) / 60) - 1)];
  while (low < high) {
    const middle = Math.ceil((low + high) / 2);
    if (fits(middle)) low = middle;
    else high = middle - 1;
  }
  return {
    choices: CUT.filter((minutes) => minutes <= low).map((minutes) => ({
      minutes,
      end: ringAt - minutes * 60,
    })),
    most: low,
  };
}

/** The fields of a shortening, as the server will work them out too; null where it isn't possible. */
export function cut(session: RentalSession, nowSec: number, minutes: number): Record<string, unknown> | null {
  const now = sessionNow(session, nowSec);
  try {
    const input = rentalSessionInput(packageEndAlarm(session.record), now, true);
    const { pastFloor, alarmAt, trims } = rentalShortenPlan(input, now, minutes);
    return pastFloor || alarmAt === undefined || alarmAt <= now
      ? null
      : { minutes, trims, alarm_at: alarmAt };
  } catch {
    return null;
  }
}
