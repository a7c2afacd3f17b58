import { dayInMonth, dayOfISO, isoOfDay, monthOfDay } from '../schedule/calendarDay.ts';

/** Visits are counted anew each month, on the date on which the membership began. */
export function visitCycleStart(startsOn: string, day: string): string {
  if (day <= startsOn) return startsOn;
  const date = Number(startsOn.slice(8));
  const today = dayOfISO(day)!;
  const month = monthOfDay(today);
  const inThisMonth = dayInMonth(month, date);
  return isoOfDay(inThisMonth <= today ? inThisMonth : dayInMonth(month - 1, date));
}

/** Whoever passes the door again within some minutes has come once. Times are ISO texts, in their order. */
export function countVisits(times: readonly string[], duplicateWindowMin: number): number {
  let visits = 0;
  let last = Number.NEGATIVE_INFINITY;
  for (const time of times) {
    const at = Date.parse(time);
    if (at - last >= duplicateWindowMin * 60_000) {
      visits++;
      last = at;
    }
  }
  return visits;
}
