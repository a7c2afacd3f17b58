/*
 * Lays out name-and-figure rows for an order's sums. ChargesRow works out the one figure that
 * isn't listed anywhere, the gap between the listed prices and the total, chooses its name from
 * the bill, and hands both to SumRow for drawing.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Rupiah } from '../../kit/text/Rupiah';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { Goods } from '../board/goods';

/** A figure at the right of its name; behind the one that it takes the place of. */
export function SumRow(props: {
  label: string;
  amount: number;
  /**
   * Struck through before the amount when it differs; left out, it falls back to the amount and
   * nothing is struck.
   */
  was?: number;
  isTotal?: boolean;
  children?: ReactNode;
}) {
  const theme = useThemeOnly();
  const { label, amount, was = amount, isTotal } = props;
  return (
    <View style={[styles.row, isTotal && [styles.total, { borderColor: theme.rowRule }]]}>
      <Text style={[styles.label, isTotal ? styles.strong : { color: theme.textSub }]}>{label}</Text>
      {was !== amount && <Rupiah amount={was} style={[styles.was, { color: theme.textMuted }]} />}
      <Rupiah amount={amount} style={isTotal ? styles.sum : styles.amount} />
      {props.children}
    </View>
  );
}

/** What lies between the prices and the total, before the server has worked it out to the rupiah. */
export function ChargesRow({ goods, listed, total }: { goods: Goods; listed: number; total: number }) {
  const t = useT();
  // No gap, no row, so a figure of 0 is never shown.
  if (total === listed) return null;
  const { prices_hold_tax, bill } = goods;
  // Tax that the prices hold already adds nothing to the gap, so without a service charge only
  // rounding can be left.
  const isOnlyRounded = bill.service_charge_total === 0 && (prices_hold_tax || bill.tax_total === 0);
  // A discount is asked about first. With prices that hold tax, 50.000 listed and 45.000 in total
  // gives "off" and -5.000; with no discount, service charge or tax, 72.800 and 73.000 gives
  // "rounding" and 200.
  const label =
    bill.discount_total > 0
      ? prices_hold_tax
        ? 'titipanHandover.off'
        : 'titipanEstimate.offAndCharges'
      : isOnlyRounded
        ? 'totals.rounding'
        : 'titipanEstimate.charges';
  return <SumRow label={t(label)} amount={total - listed} />;
}

const styles = StyleSheet.create({
  row: { minHeight: 32, flexDirection: 'row', alignItems: 'center', gap: 10 },
  total: { minHeight: 48, marginTop: 4, borderTopWidth: 1 },
  label: { flex: 1, fontSize: 15, lineHeight: 20 },
  strong: { fontWeight: '700' },
  was: { fontSize: 15, lineHeight: 20, textDecorationLine: 'line-through' },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  sum: { fontSize: 22, lineHeight: 28, fontWeight: '700' },
});
