/*
 * Wraps `SwitchControl` with two named sizes and a handler that receives the new value.
 */
import { SwitchControl } from './SwitchControl';

const SIZES = {
  md: { width: 51, height: 31, inset: 2 },
  sm: { width: 42, height: 26, inset: 2 },
};

/** The larger switch, for sheets and lists. */
export const IOSSwitch = (props: {
  value: boolean;
  /**
   * Gets the opposite of `value`. Nothing is kept here, so the switch turns when the parent passes
   * the new value back.
   */
  onValueChange?: (value: boolean) => void;
  size?: keyof typeof SIZES;
  disabled?: boolean;
  accessibilityLabel?: string;
  testID?: string;
  touchTarget?: boolean;
}) => (
  <SwitchControl
    on={props.value}
    onToggle={() => props.onValueChange?.(!props.value)}
    size={SIZES[props.size ?? 'md']}
    disabled={props.disabled}
    accessibilityLabel={props.accessibilityLabel}
    testID={props.testID}
    touchTarget={props.touchTarget}
  />
);
