import { type StyleProp, StyleSheet, type TextStyle, View } from 'react-native';
import { Text } from '../kit/text/Text';

const SEPARATOR = '\u00a0· ';

/** One line of a time or an amount, a name and a note, in which only the name gives way when room is short. */
export function YieldingName(props: {
  lead?: string;
  name?: string | null;
  trail?: string;
  style?: StyleProp<TextStyle>;
  trailStyle?: StyleProp<TextStyle>;
  testID?: string;
}) {
  const { lead, trail, style } = props;
  // Android doesn’t draw an empty text outside of a Text.
  const name = props.name?.trim() || null;
  return (
    <View style={styles.row} testID={props.testID}>
      {lead && (
        <Text numberOfLines={1} style={[style, styles.firm]}>
          {lead}
        </Text>
      )}
      {name && (
        <Text numberOfLines={1} style={[style, styles.yields]}>
          {lead ? SEPARATOR + name : name}
        </Text>
      )}
      {trail && (
        <Text numberOfLines={1} style={[style, styles.firm, props.trailStyle]}>
          {name ? SEPARATOR + trail : trail}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', minWidth: 0 },
  firm: { flexShrink: 0 },
  yields: { flexShrink: 1 },
});
