/*
 * Offers a sales report to take away: its sums on paper, an Excel file, or single tables as CSV.
 * Each file row goes through `take`, which closes the sheet, shows a waiting toast and turns a
 * failure into a readable one. The files are fetched with `params` when their row is pressed, so
 * they need a connection, whereas printing uses the `report` handed in. The Excel row appears only
 * where a blob can be saved; elsewhere a note at the end takes its place.
 */
import type { SalesReport } from '@meradin/wire/reports/salesReports';
import { StyleSheet, View } from 'react-native';
import { apiErrorCodeOf } from '../../api/http/errors';
import { translateApiError } from '../../api/http/translateApiError';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { isCsvTooLarge, shareCsv } from '../../api/reports/exportCsv';
import {
  fetchSalesReportCsv,
  fetchSalesReportXlsx,
  type SalesReportParams,
  type SalesTable,
} from '../../api/reports/salesReports';
import { useLocale, useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Press } from '../../kit/Press';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { canSaveBlob, saveBlob } from '../../platform/media/saveBlob';
import { usePrintSales } from './usePrintSales';

/**
 * A table's name does three jobs: it is sent with the request, it names the file, and it picks the
 * label under `reports.export.table.`, so a table added here needs a translation too. The title
 * key also serves as the React key of its group.
 */
const GROUPS: [titleKey: string, tables: SalesTable[]][] = [
  [
    'reports.export.groupSalesCsv',
    ['summary', 'transactions', 'transaction_lines', 'by_day', 'top_items', 'by_category', 'by_cashier'],
  ],
  ['reports.export.groupPaymentsCsv', ['by_payment_method', 'by_method_name', 'mdr']],
  ['reports.export.groupOtherCsv', ['by_hour', 'by_waitress', 'by_outlet']],
];

/** As long as a report may take. */
const PATIENCE_MS = 35_000;

/** Tables of the period, to open in a spreadsheet or to send on. */
export function ExportSheet(props: {
  open: boolean;
  onClose: () => void;
  params: SalesReportParams;
  /**
   * Null hides the print row; the file rows don't depend on it.
   */
  report: SalesReport | null;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const locale = useLocale();
  const isOffline = useOnlineStatus() !== 'online';
  const { params, report } = props;
  const print = usePrintSales(params);

  /** A long table takes a while, in which people go on with something else. */
  const take = async (make: () => Promise<void>) => {
    // The sheet closes before the work starts, so from here on the toast alone tells how it goes.
    props.onClose();
    toast.show(t('reports.export.preparing'), { ms: PATIENCE_MS });
    try {
      await make();
      // Takes the same text that was shown above, so both calls have to use the same key.
      toast.clear(t('reports.export.preparing'));
    } catch (error) {
      toast.show(exportErrorText(error, t), { tone: 'danger' });
    }
  };
  // If the period runs from 2026-11-01 to 2026-11-30, `by_day` is shared as
  // `by-day-2026-11-01-2026-11-30.csv`.
  const days = `${params.from}-${params.to}`;
  const takeTable = async (table: SalesTable) => {
    const csv = await fetchSalesReportCsv(params, table, locale);
    await shareCsv(`${table.replaceAll('_', '-')}-${days}.csv`, csv, t('reports.item.salesReport'));
  };
  // The fetch is awaited before `saveBlob` is called, so a failed one saves nothing and its error
  // reaches `take`.
  const takeAll = async () => saveBlob(`penjualan-${days}.xlsx`, await fetchSalesReportXlsx(params, locale));

  return (
    <ModalSheet open={props.open} onClose={props.onClose} title={t('reports.export.title')} width={460}>
      {report && (
        <Press
          onPress={() => {
            // This row bypasses `take`: the report is already loaded, so there is nothing to wait
            // for, and the row stays enabled offline.
            props.onClose();
            print(report);
          }}
          style={styles.row}
        >
          <Text style={styles.name}>{t('tx.more.printSummary')}</Text>
          <I.Print size={18} color={theme.textSub} />
        </Press>
      )}
      {isOffline && <SubText style={styles.offline}>{t('reports.export.offline')}</SubText>}
      {canSaveBlob() ? (
        <Press
          disabled={isOffline}
          onPress={() => void take(takeAll)}
          style={[styles.row, isOffline && styles.off]}
        >
          <Text style={styles.name}>{t('reports.export.excelFile')}</Text>
          <I.Upload size={18} color={theme.textSub} />
        </Press>
      ) : null}
      {GROUPS.map(([title, tables]) => (
        <View key={title} role="group" aria-label={t(title)} style={styles.group}>
          <MutedText style={styles.title}>{t(title)}</MutedText>
          {tables.map((table) => (
            <Press
              key={table}
              disabled={isOffline}
              onPress={() => void take(() => takeTable(table))}
              style={[styles.row, isOffline && styles.off]}
            >
              <Text style={styles.name}>{t(`reports.export.table.${table}`)}</Text>
              <I.Upload size={18} color={theme.textSub} />
            </Press>
          ))}
        </View>
      ))}
      {!canSaveBlob() && <SubText style={styles.offline}>{t('reports.export.xlsxNative')}</SubText>}
    </ModalSheet>
  );
}

/**
 * Goes from the particular to the general: a file too large to share, then the error code for too
 * long a period, then `translateApiError` with the general export failure as its fallback key.
 */
function exportErrorText(error: unknown, t: Translate): string {
  if (isCsvTooLarge(error)) return t('reports.export.tooLargeNative');
  if (apiErrorCodeOf(error) === 'window_too_large') return t('reports.export.windowTooLarge');
  return translateApiError(error, t, 'reports.export.failed');
}

const styles = StyleSheet.create({
  offline: { fontSize: 14, lineHeight: 20, marginBottom: 8 },
  group: { marginBottom: 12 },
  title: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: 44,
    gap: 12,
  },
  off: { opacity: 0.5 },
  name: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
});
