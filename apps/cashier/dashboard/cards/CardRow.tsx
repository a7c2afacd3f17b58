import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { Comparison, type ComparisonLine } from '../../reports/cards/Comparison';

interface CardRowProps {
  name: string;
  value: string;
  /** Of the figure. */
  ink?: string;
  /** Below the name, in small. */
  more?: string;
  /** Below the figure: how it stands beside the days before. */
  change?: ComparisonLine | null;
  /** Worth a second look. */
  isMarked?: boolean;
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
export function CardRow(props: CardRowProps) {
  const { name, value, ink, more, change, isMarked, isFirst, isOpen, children, ...press } = props;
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
          <View style={styles.named}>
            <Text numberOfLines={1} style={[styles.text, styles.name]}>
              {name}
            </Text>
            {isMarked && <View style={[styles.mark, { backgroundColor: theme.tonesGold.fg }]} />}
          </View>
          {more && (
            <MutedText numberOfLines={1} style={styles.more}>
              {more}
            </MutedText>
          )}
        </View>
        <View style={styles.figure}>
          <Text style={[styles.text, ink ? { color: ink } : null]}>{value}</Text>
          {change && <Comparison line={change} />}
        </View>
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
  named: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1, fontWeight: '600' },
  mark: { width: 8, height: 8, borderRadius: 4 },
  figure: { alignItems: 'flex-end' },
  more: { fontSize: 12.5, lineHeight: 17 },
});
