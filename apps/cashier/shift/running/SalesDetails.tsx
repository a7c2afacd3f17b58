/*
 * Turns the report of a shift into labelled rows, from gross sales through discounts, taxes and
 * charges, followed by blocks for rentals, sessions and staff. The main rows stay numbers until
 * the zeros are out and are formatted after that, while the rental and session helpers deliver
 * rows that are already text. Rows draws one such block.
 */
import { StyleSheet, View } from 'react-native';
import type { XReport } from '../../api/shift/shiftReports';
import { useT } from '../../i18n/I18nProvider';
import { taxCodeLabel } from '../../i18n/taxLabels';
import { fmtColumn } from '../../kit/format/money';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { besideSalesRows } from '../sections/besideSales';
import { memberBalanceRows } from '../sections/memberBalanceLines';
import { rentalSummaryRows } from '../sections/rentalSummaryRows';
import { sessionBlocks } from '../sections/sessionBlocks';
import { taxCodeRows } from '../sections/taxCodeRows';
import { StaffRekap } from '../staff/StaffRekap';
import { refundedCharges, tipsKept } from './refundedCharges';

/** From what was sold to what the guests paid. Rows without an amount are left out. */
export function SalesDetails({ report }: { report: XReport }) {
  const t = useT();
  const taxes = taxCodeRows(report.taxes, report.tax_by_code);
  // Discounts and refunds change their sign here, so a discount of 5 000 in the report stands as
  // -5 000 in the list. refundedCharges brings a finished pair of label and amount, whereas the
  // member and beside rows bring translation keys that still go through t.
  const rows: [label: string, amount: number][] = [
    [t('closeShift.z.gross'), report.gross_sales],
    [t('closeShift.z.discounts'), -report.discounts],
    [t('closeShift.z.refunds'), -report.refund_pretax],
    ...taxes.map(({ code, amount }): [string, number] => [
      code ? taxCodeLabel(code, t) : t('closeShift.z.taxes'),
      amount,
    ]),
    [t('closeShift.z.service'), report.service_charges],
    [t('closeShift.z.delivery'), report.delivery_fees],
    [t('closeShift.z.tips'), tipsKept(report)],
    [t('closeShift.z.rounding'), report.rounding],
    refundedCharges(report, t),
    ...[...memberBalanceRows(report), ...besideSalesRows(report)].map(([key, amount]): [string, number] => [
      t(key),
      amount,
    ]),
  ];
  // An empty array adds nothing in flatMap, which drops the row; the outer brackets keep a pair
  // whole, since one level is flattened. A discount of 0 has become -0 above and is dropped as
  // well.
  const shown = rows.flatMap(([label, amount]) =>
    amount !== 0 ? [[label, fmtColumn(amount)] as const] : [],
  );
  return (
    <>
      <Rows label={t('shiftNow.details')} rows={shown} />
      <Rows label={t('rental.z.title')} rows={rentalSummaryRows(report, t)} hasTitle />
      {sessionBlocks(report, t).map(({ title, rows }) => (
        <Rows key={title} label={t(title)} rows={rows} hasTitle />
      ))}
      <StaffRekap summary={report.staff_summary} />
    </>
  );
}

/**
 * The label names the group for screen readers in any case and is printed only with hasTitle. Row
 * labels double as React keys, so they must differ within a block.
 */
function Rows(props: { label: string; rows: readonly (readonly [string, string])[]; hasTitle?: boolean }) {
  const theme = useThemeOnly();
  // Without this an empty block would still draw its top rule.
  if (props.rows.length === 0) return null;
  return (
    <View role="group" aria-label={props.label} style={[styles.rows, { borderColor: theme.rowRule }]}>
      {props.hasTitle && <Text style={styles.title}>{props.label}</Text>}
      {props.rows.map(([label, value]) => (
        <View key={label} style={styles.row}>
          <SubText style={styles.text}>{label}</SubText>
          <Text style={[styles.text, styles.amount]}>{value}</Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  rows: { marginHorizontal: 8, paddingTop: 8, borderTopWidth: 1 },
  title: { fontSize: 14, lineHeight: 24, fontWeight: '700' },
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
