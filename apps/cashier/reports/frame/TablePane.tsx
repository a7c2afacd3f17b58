import type { ReactNode } from 'react';
import { useT } from '../../i18n/I18nProvider';
import type { ReportId } from '../load/reportIds';
import type { ReportLoad } from '../load/useReport';
import { ExportButton } from './ExportButton';
import { ReportFrame } from './ReportFrame';
import { ReportTable, type ReportTableProps } from './ReportTable';

/** A report is a question to the server, one sum, and the columns of its rows. */
export function TablePane<Row>({
  id,
  load,
  tools,
  views,
  filters,
  sum,
  empty,
  file,
  moreFiles,
  ...table
}: ReportTableProps<Row> & {
  id: ReportId;
  load: Pick<ReportLoad<unknown>, 'savedAt' | 'state' | 'refresh' | 'emptyLead'>;
  tools?: ReactNode;
  views?: ReactNode;
  filters?: ReactNode;
  sum: ReactNode;
  empty: string;
  /** Its days, as people and as the file's name say them. `rows` are those that it has, where the screen shows others. */
  file?: {
    period: string;
    days: string;
    outlet?: string | undefined;
    rows?: readonly Row[] | (() => Promise<readonly Row[]>);
  };
  /** Beside the export of what is shown. */
  moreFiles?: ReactNode;
}) {
  const t = useT();
  return (
    <ReportFrame
      id={id}
      load={load}
      tools={tools}
      views={views}
      filters={filters}
      empty={empty}
      sum={sum}
      actions={
        file && (
          <>
            {moreFiles}
            <ExportButton
              period={file.period}
              fileName={`${FILE_NAMES[id] ?? id}-${file.days}`}
              title={t(`reports.item.${id}`)}
              rows={file.rows ?? table.rows}
              columns={table.columns}
              outlet={file.outlet}
            />
          </>
        )
      }
    >
      {(space) => <ReportTable {...space} {...table} />}
    </ReportFrame>
  );
}

/** Where accountants know the file by another name than the program knows the report. */
const FILE_NAMES: Partial<Record<ReportId, string>> = {
  taxPayable: 'pajak',
  petugas: 'rekap-petugas',
  kelas: 'laporan-kelas',
  cashStatement: 'cash-statement',
};
