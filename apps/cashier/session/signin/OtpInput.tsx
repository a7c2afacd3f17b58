/*
 * Draws a one-time code as a row of boxes while a single transparent text field on top receives
 * all input. The parent owns the value: text from the field is reduced to digits by
 * `otpDigitsFrom`, joined and handed to `onChange`, and the new value comes back to fill the
 * boxes. Only the focus is kept here, to mark the box that is next.
 */
import { type Ref, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Text } from '../../kit/text/Text';
import { TextInput, type TextInputHandle } from '../../kit/text/TextInput';
import { useThemeOnly } from '../../kit/theme/useTheme';

/**
 * Sets the number of boxes as well as the cut of longer input, so both follow when it changes.
 */
export const OTP_LENGTH = 6;

/** One for each box, "" where none is yet. Also of a pasted message: "Kode: 123-456". */
export function otpDigitsFrom(text: string, length = OTP_LENGTH): string[] {
  // Drops everything that is not a digit before counting, so separators take no box.
  const digits = text.replace(/\D/g, '');
  // `charAt` gives "" past the end, so the result has exactly `length` entries: "12a3" becomes 1,
  // 2, 3 and three empty ones, and a seventh digit is dropped. Joined again, the empty ones vanish
  // and "123" is left.
  return Array.from({ length }, (_, place) => digits.charAt(place));
}

/** A code in boxes. An invisible text field above them takes typing, pasting and what the phone offers. */
export function OtpInput(props: {
  /**
   * Expected to be digits without gaps, as `onChange` delivers them, because its length decides
   * which box is marked.
   */
  value: string;
  onChange: (digits: string) => void;
  error?: boolean;
  editable?: boolean;
  inputRef?: Ref<TextInputHandle>;
}) {
  const { value, error } = props;
  const t = useT();
  const theme = useThemeOnly();
  const [focused, setFocused] = useState(false);
  return (
    <View style={styles.row}>
      {otpDigitsFrom(value).map((digit, place) => {
        // With two digits typed, the third box (place 2) is marked. With all six the length is 6,
        // which is no box, so the minimum keeps the mark on place 5.
        const isNext = focused && place === Math.min(value.length, OTP_LENGTH - 1);
        return (
          <View
            // biome-ignore lint/suspicious/noArrayIndexKey: the boxes are their places
            key={place}
            style={[
              styles.box,
              { backgroundColor: theme.chip, borderColor: theme.chip },
              isNext && { backgroundColor: theme.surface, borderColor: theme.activeAccent },
              error && { borderColor: theme.tonesRose.fg },
            ]}
          >
            <Text style={styles.digit}>{digit}</Text>
          </View>
        );
      })}
      <TextInput
        ref={props.inputRef}
        value={value}
        onChangeText={(text) => props.onChange(otpDigitsFrom(text).join(''))}
        editable={props.editable}
        autoFocus
        aria-label={t('otp.label')}
        inputMode="numeric"
        textContentType="oneTimeCode"
        autoComplete={Platform.OS === 'android' ? 'sms-otp' : 'one-time-code'}
        caretHidden
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        style={styles.input}
      />
    </View>
  );
}

/**
 * The input covers the whole row, so a tap on any box lands in the field.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8 },
  box: {
    flex: 1,
    height: 56,
    borderRadius: 14,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  digit: { fontSize: 24, lineHeight: 30, fontWeight: '600', fontVariant: ['tabular-nums'] },
  // Some browsers zoom into a field with smaller text.
  input: { position: 'absolute', inset: 0, opacity: 0, fontSize: 16 },
});
