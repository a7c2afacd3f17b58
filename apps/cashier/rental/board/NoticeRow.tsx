/*
 * Draws one message about the board as a wrapping alert row, in gold or in plain surface colours,
 * with the caller's buttons or other children after the text.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** A word about the board as a whole, with what can be done about it. */
export function NoticeRow({ text, gold, children }: { text: string; gold?: boolean; children?: ReactNode }) {
  const theme = useThemeOnly();
  // Background and ink are picked as a pair, so the text colour belongs to the ground it stands
  // on.
  const [bg, ink] = gold ? [theme.tonesGold.bg, theme.tonesGold.fg] : [theme.surface, theme.text];
  return (
    <View role="alert" style={[styles.row, { backgroundColor: bg }]}>
      <Text style={[styles.text, { color: ink }]}>{text}</Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    gap: 8,
    minHeight: 52,
    paddingVertical: 4,
    paddingLeft: 16,
    paddingRight: 8,
    borderRadius: 14,
  },
  text: { flexGrow: 1, flexBasis: 170, maxWidth: '100%', fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
