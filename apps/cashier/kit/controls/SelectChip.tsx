/*
 * Draws a bordered chip that can be pressed and marks itself as chosen by border, background and a
 * bolder label. The selection belongs to the caller, who passes `selected` and acts on `onPress`.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { CONTROL } from '../theme/spacing';
import { useThemeOnly } from '../theme/useTheme';

/** One choice among several, such as a quick amount. */
export function SelectChip(props: {
  /**
   * Stays on one line and shrinks to fit.
   */
  label: string;
  selected: boolean;
  onPress?: () => void;
  disabled?: boolean;
  height?: number;
  /** Stands after the label. */
  trailing?: ReactNode;
  testID?: string;
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
}) {
  const theme = useThemeOnly();
  const { selected, height = CONTROL.md } = props;
  // A chip lower than CONTROL.md gets the difference back as touch area, half above and half
  // below: 8 too low gives 4 on each side. At full height or more it is 0, and no reach is passed
  // at all.
  const missing = Math.max(0, (CONTROL.md - height) / 2);
  return (
    <Press
      label={props.accessibilityLabel ?? props.label}
      selected={selected}
      disabled={props.disabled}
      onPress={props.onPress}
      reach={missing ? { top: missing, bottom: missing } : undefined}
      testID={props.testID}
      style={[
        styles.chip,
        { minHeight: height, borderColor: theme.chipBorder },
        selected && { borderColor: theme.text, backgroundColor: theme.chip },
        props.disabled && styles.disabled,
        props.style,
      ]}
    >
      <Text numberOfLines={1} adjustsFontSizeToFit style={[styles.label, selected && styles.chosen]}>
        {props.label}
      </Text>
      {props.trailing}
    </Press>
  );
}

/**
 * The border has the same width chosen or not and changes only its colour, so choosing a chip adds
 * nothing to its frame.
 */
const styles = StyleSheet.create({
  chip: {
    minWidth: CONTROL.md,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingHorizontal: 14,
    borderRadius: 14,
    borderWidth: 1.5,
  },
  disabled: { opacity: 0.5 },
  label: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  chosen: { fontWeight: '700' },
});
