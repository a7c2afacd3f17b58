/*
 * Shows a label above its number in a box that can be pressed. It keeps no state: the caller
 * formats the value, marks the selected box and hears of a press through `onPress`.
 */
import { StyleSheet } from 'react-native';
import { Press } from '../Press';
import { SubText } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';
import { AmountText } from './AmountText';
import { useIsPadTight } from './padRoom';

/** One of several numbers that share a pad; the selected one takes its keys. */
export function PadTarget(props: { label: string; value: string; selected: boolean; onPress: () => void }) {
  const theme = useThemeOnly();
  // Tight room takes only vertical padding, 2 instead of 8; the text sizes stay.
  const isTight = useIsPadTight();
  return (
    <Press
      label={`${props.label}, ${props.value}`}
      selected={props.selected}
      onPress={props.onPress}
      onReach={props.onPress}
      style={[
        styles.field,
        isTight && styles.tight,
        props.selected
          ? { borderColor: theme.activeAccent }
          : { borderColor: theme.chip, backgroundColor: theme.chip },
      ]}
    >
      <SubText style={styles.label}>{props.label}</SubText>
      <AmountText size={22}>{props.value}</AmountText>
    </Press>
  );
}

/**
 * The border is 2 wide in either state and merges with the fill when unselected, so moving the
 * selection shifts nothing.
 */
const styles = StyleSheet.create({
  field: { flex: 1, paddingVertical: 8, paddingHorizontal: 14, borderWidth: 2, borderRadius: 16 },
  tight: { paddingVertical: 2 },
  label: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
});
