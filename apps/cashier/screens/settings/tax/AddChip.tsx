/*
 * Draws a rounded button with a plus and a label, and leaves pressing and disabling to `Press`. It
 * holds no state, so the caller decides what a press begins.
 */
import { StyleSheet } from 'react-native';
import { I } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { SubText } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';

/** Begins with something that isn't there yet. */
export function AddChip(props: { label: string; disabled?: boolean; onPress: () => void }) {
  // Colours come from the theme at render time, so they can't be part of the fixed styles below.
  const theme = useThemeOnly();
  return (
    <Press
      label={props.label}
      disabled={props.disabled}
      onPress={props.onPress}
      style={[styles.chip, { backgroundColor: theme.chip }, props.disabled && styles.disabled]}
    >
      <I.Plus size={18} color={theme.textSub} />
      <SubText style={styles.label}>{props.label}</SubText>
    </Press>
  );
}

/**
 * A minimum height and not a fixed one, so the chip can grow with its label.
 */
const styles = StyleSheet.create({
  chip: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    borderRadius: 14,
    paddingLeft: 12,
    paddingRight: 16,
  },
  disabled: { opacity: 0.5 },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
