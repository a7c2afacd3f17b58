/*
 * Heads one lane of the board with its title, a badge with the count, a hint and, for refused
 * entries, a button to clear them all. The button lies over the title line instead of in it, so
 * its width is measured and kept free beside the title. Clearing itself is left to the caller.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { fmtCount } from '../kit/format/count';
import { Press } from '../kit/Press';
import { SubText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { laneTitle, laneTone } from './laneTexts';
import type { BoardLane } from './syncBoard';

/** What the entries below have in common, how many they are, and what to do. */
export function LaneHead(props: {
  lane: BoardLane;
  hint: string;
  /** Cards of lanes side by side begin on one line. */
  inRow: boolean;
  /**
   * Without it there is no clear button, whatever the lane holds.
   */
  onClear?: () => void;
}) {
  const { lane, onClear } = props;
  const t = useT();
  const theme = useThemeOnly();
  // Used twice: as the visible title and, together with the count, as the spoken label of the
  // heading.
  const title = laneTitle(lane.id, t);
  // Clearing all is offered from two refused entries up: with a count of 1 there is no button,
  // with 3 there is.
  const clears = onClear && lane.id === 'rejected' && lane.count > 1;
  // 88 is a first guess until onLayout reports the real width. That is rounded up, so 91.3 becomes
  // 92 and the title can't run under the button. The button is positioned absolutely and doesn't
  // depend on this margin, so measuring it settles and doesn't loop.
  const [clearWidth, setClearWidth] = useState(88);
  return (
    <View style={styles.head}>
      <View
        role="heading"
        aria-level={2}
        aria-label={t('sync.lane.a11yTpl', { lane: title, n: lane.count })}
        style={styles.texts}
      >
        <View style={[styles.line, clears && { marginRight: clearWidth }]}>
          <Text style={[styles.title, { color: laneTone(lane.id, theme) }]}>{title}</Text>
          <View style={[styles.badge, { backgroundColor: theme.surface }]}>
            <Text style={styles.count}>{fmtCount(lane.count)}</Text>
          </View>
        </View>
        <SubText style={[styles.hint, props.inRow && styles.twoLines]}>{props.hint}</SubText>
      </View>
      {clears && (
        <View
          onLayout={({ nativeEvent }) => setClearWidth(Math.ceil(nativeEvent.layout.width))}
          style={styles.clear}
        >
          <Press onPress={onClear} style={styles.clearButton}>
            <Text style={[styles.clearLabel, { color: theme.tonesRose.fg }]}>{t('sync.clearAll')}</Text>
          </Press>
        </View>
      )}
    </View>
  );
}

/**
 * twoLines reserves 36, two lines of 18, so that a one-line hint takes as much height as a
 * two-line one and the cards below start level.
 */
const styles = StyleSheet.create({
  head: { paddingTop: 8, paddingHorizontal: 4 },
  texts: { gap: 2 },
  title: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '700' },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  badge: {
    minWidth: 24,
    height: 22,
    borderRadius: 11,
    paddingHorizontal: 7,
    alignItems: 'center',
    justifyContent: 'center',
  },
  count: { fontSize: 13, lineHeight: 18, fontWeight: '700', fontVariant: ['tabular-nums'] },
  twoLines: { minHeight: 36 },
  hint: { fontSize: 13, lineHeight: 18 },
  /** Beside the title alone, so that the hint has the whole width. */
  clear: { position: 'absolute', top: -4, right: 0 },
  clearButton: { height: 44, justifyContent: 'center', paddingHorizontal: 4 },
  clearLabel: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
