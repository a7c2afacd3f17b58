/*
 * Gives the switch in two forms with one table of sizes: one only draws, the other also answers
 * taps with the opposite of value. Neither keeps the value itself.
 */
import { SwitchControl, SwitchDrawing } from '../controls/SwitchControl';
import { useSettingsLocked } from './settingsLock';

const SIZES = {
  md: { width: 46, height: 26, inset: 3 },
  sm: { width: 38, height: 22, inset: 3 },
};

type ToggleSize = keyof typeof SIZES;

/** The drawing alone, for a row that is a switch as a whole. */
export const SwitchTrack = (props: { value: boolean; size?: ToggleSize; disabled?: boolean }) => (
  <SwitchDrawing on={props.value} size={SIZES[props.size ?? 'md']} disabled={props.disabled} />
);

export function ToggleSwitch(props: {
  value: boolean;
  onChange: (value: boolean) => void;
  size?: ToggleSize;
  disabled?: boolean;
  accessibilityLabel?: string;
}) {
  // Read here and not in SwitchTrack: a row that draws the track must add the lock to disabled
  // itself, as ToggleRow does.
  const isLocked = useSettingsLocked();
  return (
    <SwitchControl
      on={props.value}
      onToggle={() => props.onChange(!props.value)}
      size={SIZES[props.size ?? 'md']}
      disabled={props.disabled || isLocked}
      accessibilityLabel={props.accessibilityLabel}
    />
  );
}
