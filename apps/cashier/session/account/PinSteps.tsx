/*
 * Puts the heading of the current PIN step above the dots and the number pad. It keeps no digits
 * itself: the entry comes in from the parent, keys go back out through onKey, and step, title and
 * hint are all read from the entry. PinPad takes plain digits, so it also works without an entry.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Numpad } from '../../kit/pad/Numpad';
import { PinDots } from '../gate/PinDots';
import { PinStepHeading } from './PinStepHeading';
import { type PinEntryMode, type PinEntryState, pinEntryDigits, pinEntryPosition } from './pinEntry';

/**
 * Compared with the window height: 719 gets dots of 44 and keys of 50, while 720 already gets 56
 * and 60.
 */
const LOW_BELOW = 720;

/** The digits of one step after the other. */
export function PinSteps(props: {
  entry: PinEntryState;
  mode: PinEntryMode;
  /** From the server; the entry knows its own. */
  error?: string | null;
  disabled?: boolean;
  onKey: (key: string) => void;
  onEnter?: () => void;
}) {
  const t = useT();
  const { entry, mode } = props;
  const digits = pinEntryDigits(entry);
  // The entry's own error goes before the server's. Either one marks the dots as wrong only while
  // the step has no digits, so the marking ends with the first digit of the next try.
  const error = entry.error ? t(`pinEntry.${entry.error}`) : props.error;
  return (
    <View>
      <PinStepHeading
        position={pinEntryPosition(entry, mode)}
        title={t(`pinEntry.${entry.step}`)}
        error={error}
        hint={t(`pinEntry.${entry.step}Hint`)}
      />
      <PinPad
        digits={digits}
        wrong={Boolean(error) && !digits}
        disabled={props.disabled}
        onKey={props.onKey}
        onEnter={props.onEnter}
      />
    </View>
  );
}

export function PinPad(props: {
  digits: string;
  wrong: boolean;
  disabled?: boolean;
  /** A digit, "back" or "clear". */
  onKey: (key: string) => void;
  onEnter?: () => void;
}) {
  const { disabled, onKey } = props;
  const isLow = useWindowDimensions().height < LOW_BELOW;
  return (
    <View style={styles.pad}>
      <PinDots filled={props.digits.length} height={isLow ? 44 : 56} wrong={props.wrong} off={disabled} />
      <Numpad
        leftKey={{ k: 'clear' }}
        keyHeight={isLow ? 50 : 60}
        disabled={disabled}
        onDigit={onKey}
        onBackspace={() => onKey('back')}
        onClear={() => onKey('clear')}
        keyboard={{ onEnter: props.onEnter }}
      />
    </View>
  );
}

const styles = StyleSheet.create({ pad: { gap: 12 } });
