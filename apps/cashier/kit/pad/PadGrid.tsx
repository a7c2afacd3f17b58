import { memo, type ReactNode, useCallback, useLayoutEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../icons/I';
import { useIsCramped } from '../keyboard/useIsCramped';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';
import type { HardwareKey } from './listeningPad';
import { padKeyHaptic } from './padKeyHaptic';
import { useFittedKeys, useIsPadTight } from './padRoom';
import { usePadHardwareKeys } from './usePadHardwareKeys';
import { useTouchPress } from './useTouchPress';

/** The key at the lower left. */
export interface SideKey {
  k: string;
  /** What it is called; by default what it shows. */
  label?: string;
  face?: string;
  /** A word without a fill. */
  bare?: boolean;
}

export interface KeyLook {
  fill: string;
  pressedFill: string;
  border?: string;
  ink: string;
  radius: number;
  size: number;
  fontFamily?: string;
  pressedScale?: number;
}

export interface PadGridProps {
  /**
   * Receives a digit, the key at the lower left, "back" from the delete key or "clear" from a keyboard's. `fromDot`
   * tells that a comma was typed with the dot of a keyboard.
   */
  onKey: (key: string, fromDot?: boolean) => void;
  /** Enter on a connected keyboard. */
  onEnter?: () => void;
  /** Sets what is typed to what it is now: a scanner's digits come as keys, and are taken back with it. */
  restore: (() => void) | undefined;
  /** A scanner has typed this code. */
  onScan?: (code: string) => void;
  /** Takes the minus of a connected keyboard though no key here shows it. */
  signed?: boolean;
  /** False leaves a connected keyboard to others. */
  keyboard?: boolean;
  left?: SideKey;
  onHoldBack?: () => void;
  bareBack?: boolean;
  backIcon?: ReactNode;
  backLabel?: string;
  disabled?: boolean;
  keyHeight: number;
  rowGap?: number;
  columnGap?: number;
  look?: Partial<KeyLook>;
}

const DIGIT_ROWS = [
  ['1', '2', '3'],
  ['4', '5', '6'],
  ['7', '8', '9'],
];

/** Below this height, keys stand closer together and their text keeps its size. */
export const COMPACT_BELOW = 52;

/** Three columns of keys, as wide as the room they get. */
export function PadGrid({
  keyHeight: wanted,
  rowGap: usualGap = 8,
  columnGap = 8,
  left,
  disabled,
  ...props
}: PadGridProps) {
  const theme = useThemeOnly();
  const t = useT();
  const { keyHeight, ref } = useFittedKeys(wanted);
  const rowGap = useIsPadTight() ? Math.min(4, usualGap) : usualGap;
  const onKey = useNewest(props.onKey);
  const onHardwareKey = (key: HardwareKey) => {
    if (key === 'enter') props.onEnter?.();
    else props.onKey(key === '.' ? ',' : key, key === '.');
  };
  usePadHardwareKeys(disabled || props.keyboard === false ? null : onHardwareKey, {
    comma: left?.k === ',',
    sign: props.signed || left?.k === 'sign',
    plus: left?.k === '+',
    enter: props.onEnter !== undefined,
    restore: props.restore,
    onScan: props.onScan,
    // Only the pads of PINs have this key.
    secret: left?.k === 'clear',
  });
  const look = {
    fill: theme.chip,
    pressedFill: theme.chipBorder,
    ink: theme.text,
    radius: 16,
    size: keyHeight < COMPACT_BELOW ? 22 : 26,
    ...props.look,
  };
  const shared = { ...look, onKey, disabled, height: keyHeight, reachX: columnGap / 2, reachY: rowGap / 2 };
  const row = [styles.row, { columnGap }];
  // Whoever writes a word beside it needs its room.
  if (useIsCramped()) return null;

  return (
    <View ref={ref} style={[{ rowGap }, disabled && styles.disabled]}>
      {DIGIT_ROWS.map((digits) => (
        <View key={digits[0]} style={row}>
          {digits.map((digit) => (
            <Key key={digit} k={digit} {...shared} />
          ))}
        </View>
      ))}
      <View style={row}>
        {left ? <Key {...left} {...shared} /> : <View style={styles.place} />}
        <Key k="0" {...shared} />
        <Key
          k="back"
          label={props.backLabel ?? t('pin.backspace')}
          icon={props.backIcon}
          bare={props.bareBack}
          onHold={props.onHoldBack}
          {...shared}
        />
      </View>
    </View>
  );
}

interface KeyProps extends SideKey, KeyLook {
  icon?: ReactNode;
  onKey: (key: string) => void;
  onHold?: () => void;
  disabled?: boolean;
  height: number;
  reachX: number;
  reachY: number;
}

const Key = memo(function Key({ k, label, face = k, bare, onKey, onHold, height, ...key }: KeyProps) {
  const theme = useThemeOnly();
  const isWord = bare && k !== 'back';
  // A comma as small as the digits is hard to see.
  const fontSize = face === ',' ? key.size * 1.4 : key.size;
  const { touch, onPress } = useTouchPress(() => {
    padKeyHaptic();
    onKey(k);
  });
  return (
    <View style={styles.place} {...(key.disabled ? undefined : touch)}>
      <Press
        label={label ?? face}
        onPress={onPress}
        onLongPress={onHold}
        delayLongPress={450}
        disabled={key.disabled}
        // Who has a keyboard types the digits themselves.
        focusable={false}
        reach={{ top: key.reachY, bottom: key.reachY, left: key.reachX, right: key.reachX }}
        style={({ pressed }) => [
          styles.key,
          { height, borderRadius: key.radius },
          !bare && { backgroundColor: key.fill },
          !bare && key.border ? { borderWidth: 1, borderColor: key.border } : null,
          pressed && { backgroundColor: key.pressedFill, transform: [{ scale: key.pressedScale ?? 1 }] },
        ]}
      >
        {k === 'back' ? (
          (key.icon ?? <I.Backspace size={26} color={key.ink} />)
        ) : (
          <Text
            numberOfLines={1}
            allowFontScaling={height >= COMPACT_BELOW}
            style={
              isWord
                ? [styles.word, { color: theme.textSub }]
                : [styles.face, { color: key.ink, fontSize, fontFamily: key.fontFamily }]
            }
          >
            {face}
          </Text>
        )}
      </Press>
    </View>
  );
});

/** Keeps its identity, so that typing redraws no key. */
function useNewest(onKey: (key: string) => void): (key: string) => void {
  const newest = useRef(onKey);
  useLayoutEffect(() => {
    newest.current = onKey;
  });
  return useCallback((key) => newest.current(key), []);
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row' },
  place: { flex: 1 },
  key: { alignItems: 'center', justifyContent: 'center' },
  disabled: { opacity: 0.45 },
  face: { fontWeight: '600' },
  word: { fontSize: 15, fontWeight: '600' },
});
