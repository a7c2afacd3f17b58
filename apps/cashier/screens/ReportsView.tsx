import { ReportHub } from '../reports/hub/ReportHub';
import { requestReport } from '../shell/reportRequest';
import { useReportPanes } from './useReportPanes';

/** Where owners find all that the till can tell them. */
export function ReportsView() {
  return <ReportHub reports={useReportPanes()} onOpen={(id) => requestReport({ id })} />;
}
