import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { isCsvTooLarge, shareCsv } from '../../api/reports/exportCsv';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { useToast } from '../../kit/toast/useToast';
import type { Column } from './columns';
import { tableFile } from './columns';
import { useCellContext } from './ReportTable';

const OUTLET = 'reports.cs.col.outlet';

/** The rows as a file, as they stand on the screen and with what it has no room for. */
export function ExportButton<Row>(props: {
  /** What the file is about, such as "November". */
  period: string;
  fileName: string;
  title: string;
  /** A list that is shown page by page fetches the rest of itself. */
  rows: readonly Row[] | (() => Promise<readonly Row[]>);
  columns: readonly Column<Row>[];
  /** Whose figures these are, unless its rows say so. */
  outlet?: string | undefined;
  style?: StyleProp<ViewStyle>;
}) {
  const t = useT();
  const toast = useToast();
  const context = useCellContext();
  const isNamed = props.columns.some(({ label }) => label === OUTLET);
  const columns: readonly Column<Row>[] =
    props.outlet && !isNamed
      ? [...props.columns, { label: OUTLET, kind: 'text', of: () => props.outlet }]
      : props.columns;
  const take = async () => {
    try {
      const rows = typeof props.rows === 'function' ? await props.rows() : props.rows;
      await shareCsv(`${props.fileName}.csv`, tableFile(rows, columns, context), props.title);
    } catch (error) {
      const key = isCsvTooLarge(error) ? 'reports.export.tooLargeNative' : 'reports.export.failed';
      toast.show(t(key), { tone: 'danger' });
    }
  };
  return (
    <PrimaryCta
      testID="report-export"
      label={t('reports.exportTpl', { period: props.period })}
      onPress={() => void take()}
      style={props.style ?? styles.button}
    />
  );
}

const styles = StyleSheet.create({ button: { flex: 1 } });
