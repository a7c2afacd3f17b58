import { daysBetween, MAX_REPORT_DAYS } from '@meradin/domain/schedule/businessDay';
import type { ReportPeriod } from '@meradin/domain/schedule/reportPeriod';
import { useRights } from '../../session/permissions/useCan';
import { requestReport } from '../../shell/reportRequest';
import { type ReportId, TILL_REPORT_CAPS } from '../load/reportIds';

/**
 * Leads from a figure to the report behind it, for the same days; nothing for who may not see that, or where
 * they are more than a report covers.
 */
export function useReportLead(period: ReportPeriod) {
  const can = useRights();
  return (id: ReportId): (() => void) | undefined =>
    can(TILL_REPORT_CAPS[id]) && daysBetween(period.from, period.to) <= MAX_REPORT_DAYS
      ? () => requestReport({ id, period })
      : undefined;
}
