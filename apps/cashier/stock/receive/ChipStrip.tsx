import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { ChipRow } from '../../kit/controls/ChipRow';
import { SubText } from '../../kit/text/Text';

/** Choices in a row that scrolls sideways. */
export function ChipStrip({ label, children }: { label: string; children: ReactNode }) {
  return (
    <ChipRow inset={8} style={styles.strip}>
      <SubText style={styles.label}>{label}</SubText>
      {children}
    </ChipRow>
  );
}

const styles = StyleSheet.create({
  strip: { marginBottom: 8 },
  label: { paddingHorizontal: 8, fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
