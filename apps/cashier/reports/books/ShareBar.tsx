/*
 * Draws a thin track filled to the percentage that a part makes of its whole.
 */
import { StyleSheet, View } from 'react-native';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** One part of a whole. */
export function ShareBar({ part, whole, danger }: { part: number; whole: number; danger?: boolean }) {
  const theme = useThemeOnly();
  // 30 of 120 fills 25%. The clamp keeps 150 of 120 at 100% and a negative part at 0%, and a whole
  // of 0 or less gives 0 without dividing.
  const share = whole > 0 ? Math.min(100, Math.max(0, (part / whole) * 100)) : 0;
  return (
    <View style={[styles.track, { backgroundColor: theme.surfaceBorder }]}>
      <View
        style={[
          styles.fill,
          { width: `${share}%`, backgroundColor: danger ? theme.tonesRose.fg : theme.textMuted },
        ]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  track: { height: 6, marginTop: 4, borderRadius: 3, overflow: 'hidden' },
  fill: { height: 6, borderRadius: 3 },
});
