import { addDays, businessDayStart, daysBetween, outletClock } from '@meradin/domain/schedule/businessDay';
import type { SalesSpan } from './soldWithin.ts';

const WEEK = 7;

/**
 * What a span is set beside: a Saturday beside the Saturday before, a month beside the month before. As long as the
 * span isn't over, the earlier one ends at the same hour, or every morning would look like a bad day.
 */
export function previousSpan(span: SalesSpan, now: Date, isMonth = isOfOneMonth(span)): SalesSpan {
  const days = daysBetween(span.from, span.to);
  const shift = Math.max(days, WEEK);
  const earlier = isMonth
    ? monthBefore(span)
    : { from: addDays(span.from, -shift), to: addDays(span.to, -shift) };
  const end = Math.max(
    ...span.outlets.map((outlet) => businessDayStart(addDays(span.to, 1), outletClock(outlet)).getTime()),
  );
  if (now.getTime() >= end) return { ...span, ...earlier };
  const until = new Date(now.getTime() - (daysBetween(earlier.to, span.to) - 1) * 86_400_000);
  return { ...span, ...earlier, until };
}

/** Of few days nobody can tell whether they are a week or the beginning of a month. */
const isOfOneMonth = ({ from, to }: SalesSpan) =>
  from.endsWith('-01') && from.slice(0, 7) === to.slice(0, 7) && daysBetween(from, to) > WEEK;

function monthBefore({ from, to }: SalesSpan) {
  const last = addDays(from, -1);
  const sameDay = last.slice(0, 8) + to.slice(8);
  const isWholeMonth = addDays(to, 1).endsWith('-01');
  return { from: `${last.slice(0, 8)}01`, to: isWholeMonth || sameDay > last ? last : sameDay };
}
