import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { DAY_MINUTES, type DaysOfPeriod } from '@meradin/domain/schedule/periodDays';
import { clockNow } from '../../../api/http/serverClock';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { newClientEventId } from '../../../api/write/clientEventId';
import { parseClock } from '../../../kit/format/clock';
import { useTyped } from '../editorStore';

export interface PeriodForm {
  label: string;
  first: string;
  /** Null until the second day is tapped. */
  last: string | null;
  /** Digits of the clock on the first and on the last day; null while whole days are meant. */
  times: { from: string; until: string } | null;
  eventId: string;
}

/** Null for hours that can't be read. Midnight at the end is that behind the last day. */
export function daysOfForm({ first, last, times }: PeriodForm): DaysOfPeriod | null {
  const days = { first, last: last ?? first };
  if (!times) return { ...days, from: 0, until: DAY_MINUTES };
  const [from, until] = [parseClock(times.from), parseClock(times.until)];
  if (!from || !until) return null;
  return { ...days, from: from.h * 60 + from.m, until: until.h * 60 + until.m || DAY_MINUTES };
}

export function usePeriodForm() {
  const [form, setForm] = useTyped<PeriodForm>('period');
  const clock = outletClock(useTillOutlet());
  const open = () => {
    const today = businessToday(clockNow(), clock);
    setForm({ label: '', first: today, last: today, times: null, eventId: newClientEventId() });
  };
  const change = (part: Partial<PeriodForm>) => form && setForm({ ...form, ...part });
  return { form, open, change, close: () => setForm(undefined), clock };
}
