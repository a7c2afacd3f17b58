import { useState } from 'react';
import { type GestureResponderEvent, StyleSheet, View } from 'react-native';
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
}) {
  const { bars, chosen } = props;
  const theme = useThemeOnly();
  const [width, setWidth] = useState(0);
  const most = Math.max(1, ...bars.flatMap(({ value, before = 0 }) => [value, before]));
  const heightOf = (value: number) => Math.round((HEIGHT * Math.max(0, value)) / most);
  const step = width ? Math.max(1, Math.ceil((bars.length * LABEL_ROOM) / width)) : bars.length;
  const gap = bars.length > 45 ? 1 : bars.length > 14 ? 3 : 6;
  const choose = ({ nativeEvent }: GestureResponderEvent) => {
    const index = Math.floor((nativeEvent.locationX / width) * bars.length);
    props.onChoose(Math.min(bars.length - 1, Math.max(0, index)));
  };
  return (
    <View role="img" aria-label={props.label}>
      <View style={styles.bars}>
        {bars.map(({ key, value, before }, index) => (
          <View key={key} style={[styles.column, { paddingHorizontal: gap / 2 }]}>
            <View
              style={[
                styles.bar,
                {
                  height: Math.max(2, heightOf(value)),
                  backgroundColor: index === chosen ? theme.text : theme.chipBorder,
                },
              ]}
            />
            {before !== undefined && before > 0 && (
              <View style={[styles.before, { bottom: heightOf(before), backgroundColor: theme.textMuted }]} />
            )}
          </View>
        ))}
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

const styles = StyleSheet.create({
  bars: { flexDirection: 'row', alignItems: 'flex-end', height: HEIGHT },
  column: { flex: 1, minWidth: 0, alignItems: 'center' },
  bar: { width: '100%', maxWidth: 56, borderTopLeftRadius: 4, borderTopRightRadius: 4 },
  before: { position: 'absolute', left: 0, right: 0, height: 2, borderRadius: 1 },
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
