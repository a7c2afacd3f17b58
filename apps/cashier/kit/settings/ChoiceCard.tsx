/*
 * Draws a pressable card with the role of a radio button: a ring at the left, and beside it a
 * title with an optional sentence. It keeps no state of its own. The caller passes `selected` and
 * changes it in answer to `onPress`, so having one card of a group selected is the caller's work.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '../Press';
import { SubText, Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';

/** One of a few choices that need a sentence of their own. */
export function ChoiceCard(props: {
  title: string;
  desc?: string;
  selected: boolean;
  onPress?: () => void;
  disabled?: boolean;
  testID?: string;
}) {
  const theme = useThemeOnly();
  const { selected } = props;
  // One colour for the border, the ring and the dot, so that the three agree in both states. The
  // dot is there only when selected, which means the choice does not rest on colour alone.
  const line = selected ? theme.text : theme.chipBorder;
  return (
    <Press
      role="radio"
      checked={selected}
      label={props.title}
      disabled={props.disabled}
      onPress={props.onPress}
      testID={props.testID}
      style={[
        styles.card,
        { borderColor: line, backgroundColor: selected ? theme.chip : theme.surface },
        props.disabled && styles.disabled,
      ]}
    >
      <View style={[styles.ring, { borderColor: line }]}>
        {selected && <View style={[styles.dot, { backgroundColor: line }]} />}
      </View>
      <View style={styles.texts}>
        <Text style={styles.title}>{props.title}</Text>
        {props.desc && <SubText style={styles.desc}>{props.desc}</SubText>}
      </View>
    </Press>
  );
}

/**
 * Border widths are the same in both states, so choosing a card moves nothing.
 */
const styles = StyleSheet.create({
  card: {
    flexGrow: 1,
    flexShrink: 1,
    // As high as its texts in a list, and beside others as wide as there is room.
    flexBasis: 'auto',
    minWidth: 200,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 56,
    paddingVertical: 10,
    paddingHorizontal: 14,
    borderRadius: 14,
    borderWidth: 1.5,
  },
  disabled: { opacity: 0.5 },
  ring: {
    width: 22,
    height: 22,
    borderRadius: 11,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  dot: { width: 10, height: 10, borderRadius: 5 },
  texts: { flex: 1, gap: 1 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  desc: { fontSize: 13, lineHeight: 18 },
});
