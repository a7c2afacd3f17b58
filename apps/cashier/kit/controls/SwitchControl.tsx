/*
 * Draws a switch and makes it pressable. SwitchDrawing is the picture alone, for places that
 * handle the press themselves; SwitchControl wraps it in a Press with the switch role. Neither
 * holds the value, so the knob moves only when the caller passes a new `on`.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '../Press';
import { hitSlopTo44 } from '../theme/spacing';
import { useThemeOnly } from '../theme/useTheme';

export interface SwitchSize {
  width: number;
  height: number;
  /**
   * The gap between knob and edge, on all sides.
   */
  inset: number;
}

/** Every switch of the application, drawn. */
export function SwitchDrawing(props: { on: boolean; size: SwitchSize; disabled?: boolean; alarm?: boolean }) {
  const theme = useThemeOnly();
  const { width, height, inset } = props.size;
  // The knob fills the height between the insets: a height of 30 with an inset of 3 gives a knob
  // of 24. It changes sides through `alignItems`, so no position has to be worked out from the
  // width.
  const knob = height - 2 * inset;
  return (
    <View
      style={[
        {
          width,
          height,
          borderRadius: height / 2,
          padding: inset,
          alignItems: props.on ? 'flex-end' : 'flex-start',
          backgroundColor: props.on
            ? (props.alarm ? theme.tonesRose : theme.tonesGreen).border
            : theme.chipBorder,
        },
        props.disabled && styles.disabled,
      ]}
    >
      <View style={[styles.knob, { width: knob, height: knob, borderRadius: knob / 2 }]} />
    </View>
  );
}

export interface SwitchControlProps {
  on: boolean;
  /** The caller turns its own value over. */
  onToggle?: () => void;
  size: SwitchSize;
  disabled?: boolean;
  /** Something stands still while it is on. */
  alarm?: boolean;
  accessibilityLabel?: string;
  testID?: string;
  /** Takes the room of its touch area, too, so that neighbours keep clear of it. */
  touchTarget?: boolean;
}

/**
 * The touch area is enlarged in one of two ways. By default it reaches beyond the drawing without
 * taking room in the layout; with `touchTarget` the switch occupies a box 52 wide and at least 44
 * high, and needs no extra reach.
 */
export function SwitchControl({ on, size, disabled, alarm, touchTarget, ...props }: SwitchControlProps) {
  return (
    <Press
      role="switch"
      checked={on}
      label={props.accessibilityLabel}
      disabled={disabled}
      onPress={props.onToggle}
      reach={touchTarget ? undefined : hitSlopTo44(size.width, size.height)}
      testID={props.testID}
      style={touchTarget ? styles.target : { width: size.width }}
    >
      <SwitchDrawing on={on} size={size} disabled={disabled} alarm={alarm} />
    </Press>
  );
}

const styles = StyleSheet.create({
  knob: { backgroundColor: '#FFFFFF', boxShadow: '0px 1px 3px rgba(15,23,42,0.25)' },
  disabled: { opacity: 0.45 },
  target: { width: 52, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
});
