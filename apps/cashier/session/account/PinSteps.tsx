import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Numpad } from '../../kit/pad/Numpad';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { PinDots } from '../gate/PinDots';
import { type PinEntryMode, type PinEntryState, pinEntryDigits, pinEntryPosition } from './pinEntry';

const LOW_BELOW = 720;

/** What has to be typed now, and why the last try didn't count. */
export function PinStepHeading(props: {
  position?: { n: number; total: number };
  title: string;
  error?: string | null;
  hint?: string;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { position, error } = props;
  return (
    <View style={styles.heading}>
      {position && (
        <Text style={[styles.small, { color: theme.textMuted }]}>{t('pinEntry.step', position)}</Text>
      )}
      <Text role="heading" aria-level={2} style={styles.title}>
        {props.title}
      </Text>
      <Text
        role={error ? 'alert' : undefined}
        style={[styles.small, styles.line, { color: error ? theme.tonesRose.fg : theme.textSub }]}
      >
        {error || props.hint}
      </Text>
    </View>
  );
}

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

const styles = StyleSheet.create({
  heading: { alignItems: 'center', gap: 2, marginBottom: 12 },
  title: { fontSize: 20, lineHeight: 26, fontWeight: '700', textAlign: 'center' },
  small: { fontSize: 13, lineHeight: 18, fontWeight: '500', textAlign: 'center' },
  line: { minHeight: 36 },
  pad: { gap: 12 },
});
