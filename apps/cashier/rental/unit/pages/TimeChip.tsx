/*
 * Draws one large button with a main line and a smaller line beneath it. A `warning` takes the
 * place of `below` and turns that line gold, while `clashes` turns only the border gold, so both
 * signals can show at once. It keeps no state: the parent decides the texts and what a tap does.
 */
import { StyleSheet } from 'react-native';
import { Press } from '../../../kit/Press';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';

/** One tap changes the time by `label`. */
export function TimeChip(props: {
  label: string;
  below: string;
  /** What ends the game before that, in place of `below`. */
  warning?: string | null;
  /** Others have booked the unit. */
  clashes?: boolean;
  disabled: boolean;
  onPress: () => void;
}) {
  const theme = useThemeOnly();
  const { label, below, warning } = props;
  return (
    <Press
      label={`${label}, ${below}`}
      onPress={props.onPress}
      disabled={props.disabled}
      style={[styles.chip, { borderColor: props.clashes ? theme.tonesGold.border : theme.chipBorder }]}
    >
      <Text numberOfLines={1} style={styles.big}>
        {label}
      </Text>
      <Text
        numberOfLines={1}
        style={[styles.small, { color: warning ? theme.tonesGold.fg : theme.textMuted }]}
      >
        {warning ?? below}
      </Text>
    </Press>
  );
}

/**
 * Zero `minWidth` with `flex: 1` lets chips in a row share the width evenly and shrink below their
 * text, which is then cut to one line. Tabular digits keep numbers from shifting as they change.
 */
const styles = StyleSheet.create({
  chip: {
    flex: 1,
    minWidth: 0,
    minHeight: 72,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 2,
    paddingHorizontal: 4,
    borderRadius: 14,
    borderWidth: 1.5,
  },
  big: { fontSize: 16, lineHeight: 22, fontWeight: '700', fontVariant: ['tabular-nums'] },
  small: { fontSize: 13, lineHeight: 18, fontWeight: '500', fontVariant: ['tabular-nums'] },
});
