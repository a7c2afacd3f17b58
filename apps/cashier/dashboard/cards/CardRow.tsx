import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

interface CardRowProps {
  name: string;
  value: string;
  /** Of the figure. */
  ink?: string;
  /** Below the name, in small. */
  more?: string;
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
export function CardRow({ name, value, ink, more, isFirst, isOpen, children, ...press }: CardRowProps) {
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
        <View style={styles.about}>
          <Text numberOfLines={1} style={[styles.text, styles.name]}>
            {name}
          </Text>
          {more && (
            <Text numberOfLines={1} style={[styles.more, { color: theme.textMuted }]}>
              {more}
            </Text>
          )}
        </View>
        <Text style={[styles.text, ink ? { color: ink } : null]}>{value}</Text>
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
  about: { flexShrink: 1, paddingVertical: 6 },
  name: { fontWeight: '600' },
  more: { fontSize: 12.5, lineHeight: 17 },
});
