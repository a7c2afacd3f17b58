/*
 * Draws a ranking as a list of rows, each with a name, a figure and a bar below them. The largest
 * value in the list sets the scale, so bars can be compared within one list but not between two.
 * The order is that of the caller: nothing is sorted here, and the optional numbers are just
 * positions in the array.
 */
import { StyleSheet, View } from 'react-native';
import { Rupiah } from '../../kit/text/Rupiah';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

export interface RankedRow {
  key: string;
  name: string;
  /** A second, smaller line. */
  more?: string;
  /** Sets the length of the bar. Money unless there is a text for it. */
  value: number;
  /**
   * Takes the place of the amount but leaves the bar to the value. Only undefined brings the
   * amount back; an empty string counts as a text.
   */
  text?: string;
}

/** Amounts beside each other, the longest bar filling its row. */
export function RankedRows({ rows, numbered = false }: { rows: readonly RankedRow[]; numbered?: boolean }) {
  const theme = useThemeOnly();
  // The floor of 1 keeps the division in shareOf away from zero when the list is empty or no value
  // is above zero. With values of 50 and 200 the scale is 200, so the bars fill 25% and 100%.
  const most = Math.max(1, ...rows.map(({ value }) => value));
  return rows.map(({ key, name, more, text, value }, index) => (
    <View key={key} style={styles.row}>
      {numbered && <MutedText style={styles.rank}>{index + 1}</MutedText>}
      <View style={styles.body}>
        <View style={styles.line}>
          <Text numberOfLines={2} style={styles.name}>
            {name}
          </Text>
          {text === undefined ? (
            <Rupiah amount={value} style={styles.amount} />
          ) : (
            <Text style={styles.amount}>{text}</Text>
          )}
        </View>
        {more && <MutedText style={styles.more}>{more}</MutedText>}
        <View style={[styles.track, { backgroundColor: theme.chip }]}>
          <View
            style={[styles.bar, { backgroundColor: theme.textMuted, width: `${shareOf(value, most)}%` }]}
          />
        </View>
      </View>
    </View>
  ));
}

/** Never so short that it can't be seen. */
const shareOf = (value: number, most: number) => Math.max(2, Math.round((100 * Math.max(0, value)) / most));

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 10 },
  rank: { width: 18, fontSize: 14, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
  body: { flex: 1, minWidth: 0 },
  line: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  name: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  amount: { fontSize: 14, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  more: { fontSize: 12.5, lineHeight: 16 },
  track: { height: 5, marginTop: 5, borderRadius: 3, overflow: 'hidden' },
  bar: { height: 5, borderRadius: 3 },
});
