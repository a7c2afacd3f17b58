/*
 * Draws a card with a one-line kicker, an amount that shrinks to fit its line, and a detail that
 * may wrap, if there is one. The tone changes nothing but the amount's colour.
 */
import { StyleSheet, View } from 'react-native';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** What is being approved, in one look. */
export function ApprovalSummary(props: {
  kicker: string;
  amount: string;
  detail?: string;
  tone?: 'neutral' | 'gold' | 'danger';
}) {
  const theme = useThemeOnly();
  // Built on each render, since the colours belong to the current theme. Without a tone the amount
  // takes the plain text colour.
  const ink = { neutral: theme.text, gold: theme.tonesGold.fg, danger: theme.tonesRose.fg };
  return (
    <View style={[styles.card, { backgroundColor: theme.chip }]}>
      <MutedText numberOfLines={1} style={styles.small}>
        {props.kicker}
      </MutedText>
      <Text
        numberOfLines={1}
        adjustsFontSizeToFit
        style={[styles.amount, { color: ink[props.tone ?? 'neutral'] }]}
      >
        {props.amount}
      </Text>
      {props.detail ? (
        // Whoever vouches for something reads all of it.
        <SubText style={styles.small}>{props.detail}</SubText>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: 18, paddingVertical: 14, paddingHorizontal: 16, gap: 2 },
  small: { fontSize: 13, lineHeight: 18 },
  amount: { fontSize: 28, lineHeight: 34, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
