/*
 * Shows a telephone number in a box that opens a sheet with a readout and keys. The caller owns
 * the number: each key is applied to the current `value` by `applyPhoneKey`, and the result goes
 * out through `onChange` at once. Closing the sheet therefore neither confirms nor undoes
 * anything. Only whether the sheet is open is kept here.
 */
import { type ReactNode, useState } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { ButtonSheet } from '../modal/ButtonSheet';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';
import { AmountText } from './AmountText';
import { PadGrid } from './PadGrid';

export interface PhonePadFieldProps {
  /**
   * The plain text as typed. The gaps between groups exist only in the sheet's readout and never
   * get into it.
   */
  value: string;
  /** Receives the number after every key. */
  onChange: (text: string) => void;
  title: string;
  subtitle?: string;
  placeholder?: string;
  /**
   * Applied after `textStyle`, so it wins over a colour given there while the value is empty.
   */
  placeholderColor?: string;
  disabled?: boolean;
  /** Lets a number begin with "+". */
  allowPlus?: boolean;
  /** At the start of the box, such as a country's code. */
  left?: ReactNode;
  variant?: 'phone';
  /**
   * Overrides the box's own styles, except for the border colour while the sheet is open.
   */
  boxStyle?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  testID?: string;
}

/** No telephone number in the world has more. */
const MAX_DIGITS = 15;

/**
 * Works out the text after one key and changes nothing itself. Keys without a rule of their own
 * are appended as they come, so callers must pass only digits besides the named ones.
 */
export function applyPhoneKey(text: string, key: string): string {
  if (key === 'back') return text.slice(0, -1);
  if (key === 'clear') return '';
  // A plus counts only as the first character: on an empty text it gives "+", while "62" stays
  // "62".
  if (key === '+') return text === '' ? key : text;
  // Only digits count towards the limit, so "+" and 15 digits may stand together as 16 characters.
  // One more digit returns the text unchanged.
  return text.replace(/\D/g, '').length < MAX_DIGITS ? text + key : text;
}

/** In groups of four, as people read them out. */
const inGroups = (number: string) => number.replace(/\d{4}(?=\d)/g, '$&\u2002');

/** A field for a telephone number with a pad of its own. */
export function PhonePadField({ value, onChange, title, ...props }: PhonePadFieldProps) {
  // The pad's `restore` holds the `value` of this rendering, so calling it later puts that number
  // back after a scanner's digits came in as keys.
  const t = useT();
  const theme = useThemeOnly();
  const [open, setOpen] = useState(false);
  const close = () => setOpen(false);
  // `||` rather than `??`, because an empty number has to give way to the placeholder as well.
  const shown = value || props.placeholder;
  return (
    <>
      <Press
        label={title}
        hint={shown}
        onPress={() => setOpen(true)}
        disabled={props.disabled}
        expanded={open}
        testID={props.testID}
        style={[
          styles.box,
          props.variant === 'phone' && styles.phoneBox,
          { backgroundColor: theme.surface, borderColor: theme.chipBorder },
          props.disabled && styles.disabled,
          props.boxStyle,
          open && { borderColor: theme.activeAccent },
        ]}
      >
        {props.left}
        <Text
          numberOfLines={1}
          style={[
            styles.text,
            props.textStyle,
            value === '' && { color: props.placeholderColor ?? theme.textMuted },
          ]}
        >
          {shown}
        </Text>
      </Press>
      <ButtonSheet
        open={open}
        onClose={close}
        title={title}
        subtitle={props.subtitle}
        width={400}
        label={t('common.done')}
        onPress={close}
      >
        <View style={[styles.readout, { borderColor: theme.activeAccent }]}>
          <AmountText size={28}>{inGroups(value)}</AmountText>
          <View style={[styles.caret, { backgroundColor: theme.activeAccent }]} />
        </View>
        <PadGrid
          onKey={(key) => onChange(applyPhoneKey(value, key))}
          onEnter={close}
          restore={() => onChange(value)}
          onHoldBack={() => onChange('')}
          left={props.allowPlus ? { k: '+' } : undefined}
          keyHeight={56}
        />
      </ButtonSheet>
    </>
  );
}

/**
 * The readout's minimum height keeps its frame in shape before the first digit is typed.
 */
const styles = StyleSheet.create({
  box: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 14,
    borderWidth: 1.5,
    borderRadius: 14,
  },
  phoneBox: { minHeight: 48, paddingHorizontal: 16 },
  disabled: { opacity: 0.5 },
  text: { flex: 1, fontSize: 15, fontWeight: '500' },
  readout: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    marginBottom: 12,
    paddingHorizontal: 18,
    borderWidth: 2,
    borderRadius: 18,
  },
  caret: { width: 2, height: 28, borderRadius: 1 },
});
