import { addDays } from '../schedule/businessDay.ts';
import { addMonths } from '../schedule/calendarMonths.ts';

/** When a course is paid, and what it costs to be late. */
export interface CourseBilling {
  /** Of one payment, which covers `months`. */
  price: number;
  months: number;
  dueDay: number;
  graceDays: number;
  lateFee: number;
  lateFeePer: 'day' | 'month';
  /** 0: none. */
  lateFeeCap: number;
}

/** Months are texts such as "2027-01". */
export interface CourseTerms extends CourseBilling {
  reminderDays: number;
  /** How it was billed until some day, the oldest first. */
  earlier?: readonly (Partial<CourseBilling> & { until: string })[];
}

export interface CoursePlace {
  firstMonth: string;
  /** Nothing was due before that. */
  joinedOn: string;
  /** The first month that isn't paid any more. */
  stopMonth: string | null;
  skipped: readonly string[];
  paid: readonly string[];
}

export interface CourseBill {
  month: string;
  months: number;
  dueDate: string;
  state: 'later' | 'upcoming' | 'due' | 'overdue';
  /** After the days of grace. */
  daysLate: number;
  price: number;
  lateFee: number;
}

const UPCOMING_DAYS = 6;
/** Older debts are settled between people, not by a till. */
const LOOKS_BACK_MONTHS = 12;

export const monthOf = (day: string): string => day.slice(0, 7);
export const monthsAfter = (month: string, by: number): string => addMonths(`${month}-01`, by).slice(0, 7);

/** The months that a payment from some month on is good for. */
export const coveredMonths = (month: string, count: number): string[] =>
  Array.from({ length: Math.max(1, Math.floor(count)) }, (_, at) => monthsAfter(month, at));

/** What somebody has settled with the family pays for no month: it may be asked for after all. */
export const paidMonths = (
  payments: readonly { month: string; is_settled?: boolean | null | undefined }[],
): string[] => payments.flatMap(({ month, is_settled }) => (is_settled ? [] : month));

export const isBilled = (
  month: string,
  { firstMonth, stopMonth, skipped }: Pick<CoursePlace, 'firstMonth' | 'stopMonth' | 'skipped'>,
): boolean => firstMonth <= month && (stopMonth === null || month < stopMonth) && !skipped.includes(month);

/** What is still to be paid, up to the next month unless somebody wants to pay further ahead. */
export function courseBills(
  place: CoursePlace,
  terms: CourseTerms,
  today: string,
  last = monthsAfter(monthOf(today), 1),
): CourseBill[] {
  const bills: CourseBill[] = [];
  let month = monthsAfter(monthOf(today), -LOOKS_BACK_MONTHS);
  while (month <= last) {
    const isOpen = isBilled(month, place) && !place.paid.includes(month);
    const bill = isOpen && billOf(month, terms, { today, joinedOn: place.joinedOn });
    if (bill) bills.push(bill);
    month = monthsAfter(month, bill ? bill.months : 1);
  }
  return bills;
}

const LOOKS_AHEAD_MONTHS = 24;

/** The month for which somebody pays ahead: the first from `from` on that isn't paid. Null once the course has ended. */
export const nextUnpaidMonth = (
  { paid, ...place }: Omit<CoursePlace, 'joinedOn'>,
  from: string,
): string | null =>
  coveredMonths(from < place.firstMonth ? place.firstMonth : from, LOOKS_AHEAD_MONTHS).find(
    (month) => isBilled(month, place) && !paid.includes(month),
  ) ?? null;

/**
 * How the fee of a month is billed: as it was when that fell due. What changes before a family has to pay is new for them,
 * but no change makes them late.
 */
export function billingOf(month: string, terms: CourseTerms, joinedOn = ''): CourseBilling {
  const versions = [
    ...(terms.earlier ?? []).map((each) => ({ ...terms, ...each })),
    { ...terms, until: '9999' },
  ];
  const fellDue = (at: number, until: string) => {
    const day = dueDateOf(month, versions[at]!.dueDay);
    return (day < joinedOn ? joinedOn : day) < until;
  };
  return versions.find(
    ({ until }, at) => fellDue(at, until) || (at + 1 < versions.length && fellDue(at + 1, until)),
  )!;
}

function billOf(
  month: string,
  all: CourseTerms,
  { today, joinedOn }: { today: string; joinedOn: string },
): CourseBill {
  const terms = { ...billingOf(month, all, joinedOn), reminderDays: all.reminderDays };
  const usual = dueDateOf(month, terms.dueDay);
  const dueDate = usual < joinedOn ? joinedOn : usual;
  // Whoever has just joined has until the next usual day.
  const lastDay = usual < joinedOn ? nextDueDate(joinedOn, terms.dueDay) : usual;
  const grace = addDays(lastDay, terms.graceDays);
  const daysLate = Math.max(0, daysFrom(grace, today));
  const state =
    daysLate > 0
      ? 'overdue'
      : today >= addDays(dueDate, -terms.reminderDays)
        ? 'due'
        : today >= addDays(dueDate, -UPCOMING_DAYS)
          ? 'upcoming'
          : 'later';
  const fee = terms.lateFeePer === 'day' ? terms.lateFee * daysLate : terms.lateFee;
  const capped = terms.lateFeeCap > 0 ? Math.min(fee, terms.lateFeeCap) : fee;
  const { months, price } = terms;
  return { month, months, dueDate, state, daysLate, price, lateFee: daysLate > 0 ? capped : 0 };
}

/** A month that has no such day is paid by its last. */
export const dueDateOf = (month: string, dueDay: number): string => {
  const last = addDays(`${monthsAfter(month, 1)}-01`, -1);
  const asked = `${month}-${String(dueDay).padStart(2, '0')}`;
  return asked < last ? asked : last;
};

const nextDueDate = (day: string, dueDay: number): string => {
  const inMonth = dueDateOf(monthOf(day), dueDay);
  return inMonth >= day ? inMonth : dueDateOf(monthsAfter(monthOf(day), 1), dueDay);
};

const daysFrom = (from: string, to: string): number => (Date.parse(to) - Date.parse(from)) / 86_400_000;

/** What somebody at the counter pays if they say nothing: all that has fallen due, or else the next month of each child. */
export function usualBills<Bill extends Pick<CourseBill, 'state' | 'month'>>(bills: readonly Bill[]): Bill[] {
  const owed = bills.filter(({ state }) => state === 'due' || state === 'overdue');
  const next = bills.map(({ month }) => month).sort()[0];
  return owed.length > 0 ? owed : bills.filter(({ month }) => month === next);
}

/** Whoever joins later in a month than that begins to pay with the next. */
export const firstMonthOf = (wanted: string, today: string, cutoffDay: number | null | undefined): string =>
  wanted === monthOf(today) && cutoffDay && Number(today.slice(8)) > cutoffDay
    ? monthsAfter(wanted, 1)
    : wanted;
