import type { ZReportSummary } from '../../api/shift/shiftReports';
import { rekapLines } from '../staff/rekapLines';
import { rekapTitleKey } from '../staff/rekapRows';
import type { SectionPrint } from './sectionPrint';

/** What everybody who serves did, and what they earned by it. */
export const staffLines = (
  { staff_summary: summary }: Pick<ZReportSummary, 'staff_summary'>,
  { t }: SectionPrint,
): string => {
  const lines = summary ? rekapLines(summary, t) : '';
  return summary && lines ? `${t(rekapTitleKey(summary))}\n${lines}` : '';
};
