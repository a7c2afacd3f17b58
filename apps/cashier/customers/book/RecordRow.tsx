/*
 * Draws one line of a member's record: an optional mark, a title above its details, the amount,
 * and whatever the caller puts behind it.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Rupiah } from '../../kit/text/Rupiah';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** One sale in the record of a member. */
export function RecordRow(props: {
  title: string;
  /**
   * Callers may write conditions straight into the list: empty and false parts are dropped before
   * joining, so `['A', false, 'B']` becomes `A · B` without a stray dot.
   */
  sub: readonly (string | false | null | undefined)[];
  /** Rupiah, or a text of its own. */
  amount: number | string;
  mark?: ReactNode;
  /** Stands behind the amount. */
  after?: ReactNode;
}) {
  // The type of `amount` decides how it is drawn, not its value: the number 0 is still shown as
  // money, while a string appears unchanged.
  const theme = useThemeOnly();
  return (
    <View style={[styles.row, { borderColor: theme.rowRule }]}>
      {props.mark}
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.title}>
          {props.title}
        </Text>
        <MutedText numberOfLines={2} style={styles.sub}>
          {props.sub.filter(Boolean).join(' · ')}
        </MutedText>
      </View>
      {typeof props.amount === 'number' ? (
        <Rupiah amount={props.amount} style={styles.amount} />
      ) : (
        <Text style={styles.amount}>{props.amount}</Text>
      )}
      {props.after}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 14, borderBottomWidth: 1 },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  sub: { fontSize: 13, lineHeight: 18, fontVariant: ['tabular-nums'] },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
