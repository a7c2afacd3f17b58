import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { ChipRow } from '../../kit/controls/ChipRow';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** Choices in a row that scrolls sideways. */
export function ChipStrip({ label, children }: { label: string; children: ReactNode }) {
  const theme = useThemeOnly();
  return (
    <ChipRow inset={8} style={styles.strip}>
      <Text style={[styles.label, { color: theme.textSub }]}>{label}</Text>
      {children}
    </ChipRow>
  );
}

const styles = StyleSheet.create({
  strip: { marginBottom: 8 },
  label: { paddingHorizontal: 8, fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
