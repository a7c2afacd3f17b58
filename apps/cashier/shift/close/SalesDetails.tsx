/*
 * Lists the steps from gross sales to what was paid, each as a label and an amount. Discounts and
 * refunds are turned negative here, while the other values keep the sign they arrive with. The
 * member balance rows come last, from a helper of their own.
 */
import { StyleSheet, View } from 'react-native';
import type { XReport } from '../../api/shift/shiftReports';
import { useT } from '../../i18n/I18nProvider';
import { fmtColumn } from '../../kit/format/money';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { memberBalanceRows } from '../memberBalanceLines';
import { refundedCharges } from './refundedCharges';

/** From what was sold to what the guests paid. Rows without an amount are left out. */
export function SalesDetails({ report }: { report: XReport }) {
  const t = useT();
  const theme = useThemeOnly();
  // The translation key doubles as the React key, so no two rows may share one, member balance
  // rows included. Discounts of 10,000 give -10,000; discounts of 0 give -0, which equals 0 in the
  // comparison below and is dropped as well.
  const rows: [key: string, amount: number][] = [
    ['closeShift.z.gross', report.gross_sales],
    ['closeShift.z.discounts', -report.discounts],
    ['closeShift.z.refunds', -report.refund_pretax],
    ['closeShift.z.taxes', report.taxes],
    ['closeShift.z.service', report.service_charges],
    ['closeShift.z.delivery', report.delivery_fees],
    ['closeShift.z.tips', report.tips],
    ['closeShift.z.rounding', report.rounding],
    ['closeShift.z.refundedCharges', refundedCharges(report)],
    ...memberBalanceRows(report),
  ];
  return (
    <View
      role="group"
      aria-label={t('shiftNow.details')}
      style={[styles.rows, { borderColor: theme.rowRule }]}
    >
      {rows.map(
        ([key, amount]) =>
          amount !== 0 && (
            <View key={key} style={styles.row}>
              <Text style={[styles.text, { color: theme.textSub }]}>{t(key)}</Text>
              <Text style={[styles.text, styles.amount]}>{fmtColumn(amount)}</Text>
            </View>
          ),
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  rows: { marginHorizontal: 8, paddingTop: 8, borderTopWidth: 1 },
  row: {
    minHeight: 28,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  text: { fontSize: 14, lineHeight: 19, fontWeight: '500' },
  amount: { fontWeight: '600', fontVariant: ['tabular-nums'] },
});
