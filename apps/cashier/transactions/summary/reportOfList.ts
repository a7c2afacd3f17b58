import { periodOf, type ReportPeriod } from '@meradin/domain/schedule/reportPeriod';
import type { TxPeriod } from '../api/txPeriod';

const PRESETS = { today: 'today', yesterday: 'yesterday', '7d': '7', '30d': '30' } as const;

/** The days of a report that tells about the listed sales. A shift may have begun on an earlier day. */
export function periodOfList(list: TxPeriod, today: string, shiftDay: string | null): ReportPeriod {
  if (list !== 'shift') return periodOf(PRESETS[list], today)!;
  return shiftDay && shiftDay < today
    ? { preset: 'custom', from: shiftDay, to: today }
    : periodOf('today', today)!;
}
