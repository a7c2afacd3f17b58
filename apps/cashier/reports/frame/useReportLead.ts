import { daysBetween, MAX_REPORT_DAYS } from '@meradin/domain/schedule/businessDay';
import { useRights } from '../../session/permissions/useCan';
import { requestReport } from '../../shell/reportRequest';
import { type ReportId, TILL_REPORT_CAPS } from '../load/reportIds';

/**
 * Leads from a figure to the report behind it, for the same days; nothing for who may not see that, or where
 * they are more than a report covers.
 */
export function useReportLead(from: string, to: string) {
  const can = useRights();
  return (id: ReportId): (() => void) | undefined =>
    can(TILL_REPORT_CAPS[id]) && daysBetween(from, to) <= MAX_REPORT_DAYS
      ? () => requestReport({ id, period: { preset: 'custom', from, to } })
      : undefined;
}
