import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** Choices in a row that scrolls sideways. */
export function ChipStrip({ label, children }: { label: string; children: ReactNode }) {
  const theme = useThemeOnly();
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.strip}
      contentContainerStyle={styles.chips}
    >
      <Text style={[styles.label, { color: theme.textSub }]}>{label}</Text>
      {children}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  strip: { flexGrow: 0, flexShrink: 0, marginBottom: 8 },
  chips: { gap: 8, paddingHorizontal: 8, alignItems: 'center' },
  label: { paddingHorizontal: 8, fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
