import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { serverNow } from '../../../api/http/serverClock';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { newClientEventId } from '../../../api/write/clientEventId';
import { useTyped } from '../editorStore';

export interface PeriodForm {
  label: string;
  first: string;
  /** Null until the second day is tapped. */
  last: string | null;
  eventId: string;
}

export function usePeriodForm() {
  const [form, setForm] = useTyped<PeriodForm>('period');
  const clock = outletClock(useTillOutlet());
  const open = () => {
    const today = businessToday(serverNow() ?? Date.now(), { ...clock, cutoffSeconds: 0 });
    setForm({ label: '', first: today, last: today, eventId: newClientEventId() });
  };
  const change = (part: Partial<PeriodForm>) => form && setForm({ ...form, ...part });
  return { form, open, change, close: () => setForm(undefined), utcOffsetMin: clock.utcOffsetMin };
}
