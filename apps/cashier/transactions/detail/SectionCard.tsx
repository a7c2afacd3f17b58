import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { MutedText, SubText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** A part of the detail below its name. Space parts it from the others, not a frame. */
export function SectionCard(props: { label: string; count?: number; children: ReactNode }) {
  const theme = useThemeOnly();
  const { label, count = 0 } = props;
  return (
    <View role="group" aria-label={label} style={styles.section}>
      <View style={styles.head}>
        <MutedText style={styles.label}>{label}</MutedText>
        {count > 0 && <SubText style={[styles.count, { backgroundColor: theme.chip }]}>{count}</SubText>}
      </View>
      {props.children}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: 4 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  label: { fontSize: 13, lineHeight: 20, fontWeight: '600' },
  count: {
    minWidth: 20,
    borderRadius: 10,
    paddingHorizontal: 6,
    overflow: 'hidden',
    textAlign: 'center',
    fontSize: 12,
    lineHeight: 20,
    fontWeight: '700',
  },
});
