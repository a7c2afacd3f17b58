import { rentalShortenPlan } from '@meradin/domain/rental/price/shortenPlan';
import { rentalExtendAdd } from '@meradin/domain/rental/session/extendAdd';
import { rentalSessionInput } from '@meradin/domain/rental/session/sessionInput';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { packageEndAlarm, sessionAlarm, sessionNow } from '../board/sessionAlarm';
import { timeTotal } from '../session/timeLines';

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
}

/** From when added time counts: the end that was agreed, or now. */
export const addsTo = (session: RentalSession, nowSec: number): number => {
  const now = sessionNow(session, nowSec);
  return Math.max(now, sessionAlarm(session, now).ringAt ?? now);
};

/** Half an hour, one or two more, and the next round hours. */
export function timeChoices(
  session: RentalSession,
  nowSec: number,
  bookedAt: number | null,
): { added: TimeChoice[]; byClock: TimeChoice[] } {
  const from = addsTo(session, nowSec);
  const choice = (minutes: number): TimeChoice => {
    const end = from + minutes * 60;
    return {
      minutes,
      end,
      price: priceOfMore(session, sessionNow(session, nowSec), from, end),
      clashes: bookedAt !== null && end > bookedAt,
    };
  };
  const offset = session.record.snapshot.utcOffsetMin * 60;
  const next = Math.ceil((from + offset + 300) / HALF_HOUR) * HALF_HOUR - offset;
  const clocks = [next, next + HALF_HOUR, next + 2 * HALF_HOUR].map((at) => Math.ceil((at - from) / 60));
  return { added: ADDED.map(choice), byClock: clocks.map(choice) };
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

/** How an extension is written. Where added time is sold at once, the record has to say so before the server does. */
export function extension(session: RentalSession, minutes: number): Record<string, unknown> {
  const { record } = session;
  const { add } = rentalExtendAdd({ mode: record.mode, extendAs: 'hourly', minutes, terms: record.terms });
  return { minutes, extend_as: 'hourly', ...(add && { add }) };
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
