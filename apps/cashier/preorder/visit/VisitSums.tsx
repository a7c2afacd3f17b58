import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Rupiah } from '../../kit/text/Rupiah';
import { SubText } from '../../kit/text/Text';
import type { Visit } from './visitOf';

/** Above the sum that is paid now: what all of it costs, and what is left for the day of the pickup. */
export function VisitSums({ visit }: { visit: Visit }) {
  const t = useT();
  const { paidNow, rest } = visit.figures;
  const rows = [
    { label: t('preorderCart.total'), amount: paidNow + rest },
    { label: t('preorderCart.later', { n: visit.ahead.length }), amount: rest },
  ];
  return (
    <View testID="preorder-cart-rows" style={styles.rows}>
      {rows.map(({ label, amount }) => (
        <View key={label} style={styles.row}>
          <SubText numberOfLines={1} style={styles.label}>
            {label}
          </SubText>
          <Rupiah amount={amount} style={styles.amount} />
        </View>
      ))}
    </View>
  );
}

// As high as the sums of an order without any.
const styles = StyleSheet.create({
  rows: { height: 72, justifyContent: 'flex-end' },
  row: { height: 24, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  label: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: '500' },
  amount: { fontSize: 14, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
});
