import { recurringValid } from '@meradin/domain/schedule/recurring';
import type { RecurringExpense } from '@meradin/wire/shift/recurringExpenses';
import { useState } from 'react';

type Schedule = RecurringExpense['schedules'][number];

/** On which days something falls due: what is typed about it, and what the server is told. */
export function useSchedule(before: Schedule | undefined, today: string) {
  // What begins later still does, whatever else about it changes.
  const begins = before && before.starts_on > today ? before.starts_on : today;
  const [fields, setFields] = useState({
    freq: before?.freq ?? 'monthly',
    dayOfMonth: `${before?.day_of_month ?? 1}`,
    weekday: before?.weekday ?? 0,
    everyDays: `${before?.every_n_days ?? 14}`,
    since: begins,
    until: before?.ends_on ?? '',
  });
  const { freq, since, until } = fields;
  const rhythm = {
    freq,
    ...(freq === 'monthly' && { day_of_month: Number(fields.dayOfMonth) }),
    ...(freq === 'weekly' && { weekday: fields.weekday }),
    ...(freq === 'every_n_days' && { every_n_days: Number(fields.everyDays) }),
  };
  const isSameRhythm =
    before !== undefined &&
    since === begins &&
    Object.entries(rhythm).every(([field, value]) => before[field as keyof Schedule] === value);
  const fromThen: Schedule = { ...rhythm, starts_on: since, effective_from: since, ends_on: until || null };
  // Another end leaves the days on which it falls due. What had ended begins anew.
  const schedule =
    isSameRhythm && (before.ends_on ?? today) >= today
      ? { ...fromThen, starts_on: before.starts_on }
      : fromThen;
  return {
    fields,
    change: (next: Partial<typeof fields>) => setFields((typed) => ({ ...typed, ...next })),
    schedule,
    isChanged: !isSameRhythm || (before.ends_on ?? '') !== until,
    isValid: recurringValid(fromThen),
  };
}

export type ScheduleForm = ReturnType<typeof useSchedule>;
