import { localDate } from '@meradin/domain/schedule/localDate';
import { clockNow } from '../../api/http/serverClock';
import { useCan } from '../../session/permissions/useCan';
import { requestReport } from '../../shell/reportRequest';
import { useShift } from '../../shift/ShiftContext';
import type { TxPeriod } from '../api/txPeriod';
import { periodOfList } from './reportOfList';

/** Leads from the listed sales to the report of their days; nothing for who may not see it. */
export function useListReport(period: TxPeriod | null, offsetMin: number): (() => void) | undefined {
  const maySee = useCan('report.sales.view');
  const openedAt = useShift().shift?.opened_at;
  if (!maySee || !period) return undefined;
  const dayOf = (at: number) => localDate(at, offsetMin);
  return () =>
    requestReport({
      id: 'salesReport',
      period: periodOfList(period, dayOf(clockNow()), openedAt ? dayOf(Date.parse(openedAt)) : null),
    });
}
