import { wholeMinutesBetween } from '@meradin/domain/schedule/attendancePairings';
import { addDays } from '@meradin/domain/schedule/businessDay';
import { localDate } from '@meradin/domain/schedule/localDate';
import {
  isLastEnd,
  type PunchTimeProblem,
  type PunchToSet,
  punchTimeProblem,
} from '@meradin/domain/schedule/punchTime';
import type { ReviewItem } from '@meradin/wire/hr/hours';
import { missingEnd } from './reviewTexts';

/** A punch whose time somebody types. */
export interface TimeToSet extends PunchToSet {
  /** The day that it is about. */
  ownDate: string;
  /** Of the outlet where it was. */
  offsetMin: number;
}

/** Which punch a question asks the time of, and between which others it lies. */
export function punchAsked(item: ReviewItem, kind: PunchToSet['kind']): PunchToSet {
  if (item.kind === 'forgot_out') return { kind: 'out', other: item.in };
  if (item.kind === 'out_without_in') return { kind: 'in', other: item.out };
  if (item.kind === 'half_break') return { kind: missingEnd(item), other: item.at, work: item };
  if (item.kind === 'report') return { kind };
  if (kind === 'in') return { kind, other: item.out };
  if (kind === 'out') return { kind, other: item.in };
  return { kind, work: item };
}

const MINUTE_MS = 60_000;

export const dateAt = (at: string | number, offsetMin: number): string =>
  localDate(new Date(at).getTime(), offsetMin);

/** As somebody would type it. */
export const digitsAt = (at: string, offsetMin: number): string =>
  new Date(Date.parse(at) + offsetMin * MINUTE_MS).toISOString().slice(11, 16).replace(':', '');

/** "7" is 07.00, "1945" is 19.45. Null for what is no time. */
export function typedAt(date: string, digits: string, offsetMin: number): string | null {
  if (!/^\d{1,4}$/.test(digits)) return null;
  const [hour, minute] =
    digits.length < 3 ? [Number(digits), 0] : [Number(digits.slice(0, -2)), Number(digits.slice(-2))];
  if (hour > 23 || minute > 59) return null;
  const wall = Date.parse(`${date}T00:00:00Z`) + (hour * 60 + minute) * MINUTE_MS;
  return new Date(wall - offsetMin * MINUTE_MS).toISOString();
}

/** The days on which it may have been. */
export function datesFor({ kind, other, work, ownDate, offsetMin }: TimeToSet): string[] {
  if (work?.in) {
    const first = dateAt(work.in, offsetMin);
    return [...new Set([first, work.out ? dateAt(work.out, offsetMin) : addDays(first, 1)])];
  }
  if (!other) return [addDays(ownDate, -1), ownDate, addDays(ownDate, 1)];
  const day = dateAt(other, offsetMin);
  return isLastEnd(kind) ? [day, addDays(day, 1)] : [addDays(day, -1), day];
}

/** The day that goes with what is typed: somebody who came at ten at night left the next morning. */
export function likelyDate(set: TimeToSet, digits: string): string {
  if (!set.other && !set.work?.in) return set.ownDate;
  const dates = datesFor(set);
  const isLater = isLastEnd(set.kind) || set.work != null;
  const fits = (date: string) => {
    const at = typedAt(date, digits, set.offsetMin);
    return at !== null && punchTimeProblem(set, at, at) === null;
  };
  return (isLater ? dates.find(fits) : dates.findLast(fits)) ?? (isLater ? dates[0]! : dates.at(-1)!);
}

export type CheckedTime =
  { at: string; minutes: number | null } | { at: null; problem: PunchTimeProblem | 'no_time' | null };

/** Whether it can have been then; with both ends known, also how long the work or the break was. */
export function checkTime(set: TimeToSet, date: string, digits: string, now: number): CheckedTime {
  const at = typedAt(date, digits, set.offsetMin);
  if (!at) return { at: null, problem: digits ? 'no_time' : null };
  const problem = punchTimeProblem(set, at, now);
  if (problem) return { at: null, problem };
  const minutes = set.other ? Math.abs(wholeMinutesBetween(at, set.other)) : null;
  return { at, minutes };
}
