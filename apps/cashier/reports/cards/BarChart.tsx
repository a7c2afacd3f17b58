import { useState } from 'react';
import { type GestureResponderEvent, StyleSheet, type TextStyle, View } from 'react-native';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

export interface Bar {
  key: string;
  /** Below the bar. */
  short: string;
  value: number;
  /** The same day before; drawn as a mark across the bar. */
  before?: number;
}

const HEIGHT = 148;
/** Room for "23" and "08" with some air. */
const LABEL_ROOM = 30;

/** Bars that a finger can run along. One is always chosen, which tells its figures elsewhere. */
export function BarChart(props: {
  bars: readonly Bar[];
  chosen: number;
  onChoose: (index: number) => void;
  /** Says in words what the eye sees. */
  label: string;
  /** Stands above the chosen bar. */
  sum?: string | undefined;
  height?: number | undefined;
}) {
  const { bars, chosen, sum, height = HEIGHT } = props;
  const theme = useThemeOnly();
  const [width, setWidth] = useState(0);
  const all = bars.flatMap(({ value, before = 0 }) => [value, before]);
  const most = Math.max(1, ...all);
  // Where more went back than came in, the bar hangs below the line on which the others stand.
  const least = Math.min(0, ...all);
  const heightOf = (value: number) => Math.round((height * Math.abs(value)) / (most - least));
  const zero = heightOf(least);
  const top = zero + heightOf(Math.max(0, bars[chosen]?.value ?? 0));
  const step = width ? Math.max(1, Math.ceil((bars.length * LABEL_ROOM) / width)) : bars.length;
  const gap = bars.length > 45 ? 1 : bars.length > 14 ? 3 : 6;
  const sides = { left: gap / 2, right: gap / 2 };
  const choose = ({ nativeEvent }: GestureResponderEvent) => {
    const index = Math.floor((nativeEvent.locationX / width) * bars.length);
    props.onChoose(Math.min(bars.length - 1, Math.max(0, index)));
  };
  return (
    <View role="img" aria-label={props.label} style={sum !== undefined && styles.withSum}>
      <View style={[styles.bars, { height }]}>
        {zero > 0 && <View style={[styles.zero, { bottom: zero, backgroundColor: theme.chipBorder }]} />}
        {bars.map(({ key, value, before }, index) => (
          <View key={key} style={styles.column}>
            <View
              style={[
                styles.bar,
                sides,
                value < 0 ? styles.hanging : styles.standing,
                {
                  height: Math.max(2, heightOf(value)),
                  bottom: value < 0 ? zero - heightOf(value) : zero,
                  backgroundColor: index === chosen ? theme.text : theme.chipBorder,
                },
              ]}
            />
            {before !== undefined && before > 0 && (
              <View
                style={[
                  styles.before,
                  sides,
                  { bottom: zero + heightOf(before), backgroundColor: theme.textMuted },
                ]}
              />
            )}
          </View>
        ))}
        {sum !== undefined && width > 0 && (
          <Text
            numberOfLines={1}
            style={[styles.sum, sumPlace(width, (chosen + 0.5) / bars.length), { bottom: top + 6 }]}
          >
            {sum}
          </Text>
        )}
      </View>
      <View style={styles.labels}>
        {bars.map(({ key, short }, index) => (
          <View key={key} style={styles.place}>
            {index % step === 0 && (
              <Text
                numberOfLines={1}
                style={[styles.label, { color: index === chosen ? theme.text : theme.textMuted }]}
              >
                {short}
              </Text>
            )}
          </View>
        ))}
      </View>
      {/* Above the bars, so that places are counted from the chart's own edge. */}
      <View
        style={StyleSheet.absoluteFill}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        onStartShouldSetResponder={() => true}
        onResponderGrant={choose}
        onResponderMove={choose}
      />
    </View>
  );
}

const SUM_ROOM = 110;
/** In the middle above its bar, as far as the edges allow. */
function sumPlace(width: number, share: number): TextStyle {
  const left = Math.round(width * share - SUM_ROOM / 2);
  if (left < 0) return { left: 0, textAlign: 'left' };
  return left > width - SUM_ROOM ? { right: 0, textAlign: 'right' } : { left, textAlign: 'center' };
}

const styles = StyleSheet.create({
  withSum: { paddingTop: 26 },
  bars: { flexDirection: 'row' },
  column: { flex: 1, minWidth: 0 },
  bar: { position: 'absolute' },
  standing: { borderTopLeftRadius: 4, borderTopRightRadius: 4 },
  hanging: { borderBottomLeftRadius: 4, borderBottomRightRadius: 4 },
  zero: { position: 'absolute', left: 0, right: 0, height: 1 },
  sum: {
    position: 'absolute',
    width: SUM_ROOM,
    fontSize: 14,
    lineHeight: 18,
    fontWeight: '700',
    fontVariant: ['tabular-nums'],
  },
  before: { position: 'absolute', height: 2, borderRadius: 1 },
  labels: { flexDirection: 'row', height: 20, marginTop: 6 },
  place: { flex: 1, minWidth: 0, alignItems: 'center', overflow: 'visible' },
  // Wider than its bar, which a browser would not allow by itself.
  label: {
    width: LABEL_ROOM,
    maxWidth: LABEL_ROOM,
    fontSize: 12,
    lineHeight: 16,
    fontWeight: '600',
    textAlign: 'center',
  },
});
