/*
 * Draws a dot and a word on one line, in colours that the caller chooses, so it knows nothing of
 * what a state means. The test ids of both parts are built from testID and stay unset without it.
 */
import { StyleSheet, View } from 'react-native';
import { Text } from '../text/Text';

export const STATUS_DOT = 8;
export const STATUS_GAP = 6;

/** A state in one word, marked by a coloured dot. */
export function StatusLabel(props: {
  label: string;
  dot: string;
  color: string;
  size?: number;
  /** Lets the word be cut where room is short. */
  shrink?: boolean;
  hideDot?: boolean;
  testID?: string;
}) {
  const { testID, shrink } = props;
  // Takes 12 and 14 as they are and turns any other size, or none, into 13. The line height
  // follows: 17, 18 or 19.
  const size = props.size === 12 || props.size === 14 ? props.size : 13;
  return (
    <View testID={testID} style={[styles.row, { flexShrink: shrink ? 1 : 0 }]}>
      {!props.hideDot && (
        <View testID={testID && `${testID}-dot`} style={[styles.dot, { backgroundColor: props.dot }]} />
      )}
      <Text
        testID={testID && `${testID}-word`}
        numberOfLines={1}
        style={[
          styles.word,
          { color: props.color, fontSize: size, lineHeight: size + 5, flexShrink: shrink ? 1 : 0 },
        ]}
      >
        {props.label}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: STATUS_GAP },
  dot: { width: STATUS_DOT, height: STATUS_DOT, borderRadius: STATUS_DOT / 2 },
  word: { fontWeight: '600', includeFontPadding: false },
});
