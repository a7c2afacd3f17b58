import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

interface CardRowProps {
  name: string;
  value: string;
  /** The first one has no line above it. */
  isFirst: boolean;
  testID?: string;
  /** Undefined for a row that has no more to tell. */
  onPress?: (() => void) | undefined;
  /** Whether it does. */
  isOpen?: boolean;
  children?: ReactNode;
}

/** A name and its figure; a tap may unfold more. */
export function CardRow({ name, value, isFirst, isOpen, children, ...press }: CardRowProps) {
  const theme = useThemeOnly();
  return (
    <View style={!isFirst && [styles.next, { borderTopColor: theme.rowRule }]}>
      <Press
        testID={press.testID}
        disabled={!press.onPress}
        onPress={press.onPress}
        expanded={isOpen}
        style={styles.row}
      >
        <Text numberOfLines={1} style={[styles.text, styles.name]}>
          {name}
        </Text>
        <Text style={styles.text}>{value}</Text>
      </Press>
      {isOpen && children}
    </View>
  );
}

const styles = StyleSheet.create({
  next: { borderTopWidth: 1 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    minHeight: 44,
  },
  text: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  name: { flexShrink: 1, fontWeight: '600' },
});
