/*
 * Sets a label and an amount of rupiah at the two ends of a row. A total differs by its looks
 * alone: a rule above it, a stronger ink and a bolder weight. Nothing is added up here, so the
 * caller must pass a total that fits the rows before it.
 */
import { StyleSheet, View } from 'react-native';
import { Rupiah } from '../../kit/text/Rupiah';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** One line of a sum; the last one, which all others come to, is loud. */
export function SumRow({ label, amount, isTotal }: { label: string; amount: number; isTotal?: boolean }) {
  const theme = useThemeOnly();
  return (
    <View style={[styles.row, isTotal && [styles.total, { borderTopColor: theme.rowRule }]]}>
      <Text style={[styles.label, { color: isTotal ? theme.text : theme.textSub }, isTotal && styles.loud]}>
        {label}
      </Text>
      <Rupiah amount={amount} style={[styles.amount, isTotal && styles.loud]} />
    </View>
  );
}

/**
 * The loud style has to follow label and amount in the style lists, since the later font weight
 * wins.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: 12, minHeight: 24 },
  total: { borderTopWidth: 1, paddingTop: 10, marginTop: 4 },
  label: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: '500' },
  amount: { fontSize: 14, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
  loud: { fontWeight: '700' },
});
