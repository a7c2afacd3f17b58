/*
 * Gives the row cards of the dashboard one frame: a head with title and unit, and the rows below
 * it. Only the head answers to onOpen; a row that can be pressed brings its own handler.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { ReportCard } from '../../reports/cards/ReportCard';
import { useCardEdge } from './useCardEdge';

interface RowsCardProps {
  testID: string;
  title: string;
  /** What the figures of its rows are. */
  unit: string;
  /** To the report behind it. */
  onOpen?: (() => void) | undefined;
  children: ReactNode;
}

/** A few rows, and what they tell. */
export function RowsCard({ testID, title, unit, onOpen, children }: RowsCardProps) {
  const theme = useThemeOnly();
  const ink = { color: theme.textSub };
  // Without onOpen the head looks the same but is disabled. useCardEdge is a hook, and may be
  // called inside the JSX because nothing returns before it.
  return (
    <ReportCard testID={testID} style={[styles.card, useCardEdge()]}>
      <Press disabled={!onOpen} onPress={onOpen} reach={8} style={styles.head}>
        <Text role="heading" style={[styles.title, ink]}>
          {title}
        </Text>
        <Text style={[styles.unit, ink]}>{unit}</Text>
      </Press>
      <View>{children}</View>
    </ReportCard>
  );
}

/**
 * 260 is the size a card starts from along its parent's main axis, before it grows or shrinks, and
 * no fixed width.
 */
const styles = StyleSheet.create({
  card: { flexGrow: 1, flexShrink: 1, flexBasis: 260, paddingBottom: 8, gap: 4 },
  head: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  title: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  unit: { fontSize: 13, lineHeight: 20, fontWeight: '500' },
});
