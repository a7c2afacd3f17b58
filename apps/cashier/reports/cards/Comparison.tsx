import { StyleSheet } from 'react-native';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

export interface ComparisonLine {
  text: string;
  /** Good news, bad news, or none. */
  tone: 'up' | 'down' | 'flat';
}

/** How a figure stands beside the period before. */
export function Comparison({ line }: { line: ComparisonLine | null }) {
  const theme = useThemeOnly();
  if (!line) return null;
  const inks = { up: theme.tonesGreen.fg, down: theme.tonesRose.fg, flat: theme.textMuted };
  return <Text style={[styles.line, { color: inks[line.tone] }]}>{line.text}</Text>;
}

const styles = StyleSheet.create({
  line: { fontSize: 12.5, lineHeight: 16, fontWeight: '600', fontVariant: ['tabular-nums'] },
});
