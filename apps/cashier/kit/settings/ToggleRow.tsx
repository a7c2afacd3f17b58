/*
 * Puts the shared row line inside a pressable with the role of a switch, so a tap reports the
 * opposite of value. It keeps no state: the track moves once the caller passes the new value back.
 */
import type { ReactNode } from 'react';
import { Press } from '../Press';
import { RowContent, type SettingsRowProps } from './SettingsRow';
import { useSettingsLocked } from './settingsLock';
import { SwitchTrack } from './ToggleSwitch';

export interface ToggleRowProps extends Omit<SettingsRowProps, 'children' | 'onPress'> {
  value: boolean;
  onChange: (value: boolean) => void;
  disabled?: boolean;
  /** Stands before the switch. */
  extra?: ReactNode;
}

/** A setting that is on or off: the whole row is the switch. */
export function ToggleRow({ value, onChange, extra, testID, ...row }: ToggleRowProps) {
  const isLocked = useSettingsLocked();
  // The lock wins over the row's own prop, and both the press and the drawing have to follow it.
  const disabled = row.disabled || isLocked;
  return (
    <Press
      role="switch"
      checked={value}
      label={row.label}
      disabled={disabled}
      onPress={() => onChange(!value)}
      testID={testID}
    >
      <RowContent {...row}>
        {extra}
        <SwitchTrack value={value} disabled={disabled} />
      </RowContent>
    </Press>
  );
}
