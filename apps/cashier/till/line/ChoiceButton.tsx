/*
 * Draws one pressable choice: a round or square mark, a label, a price text and a note to heed. It
 * holds no state: the parent passes `chosen` and answers `onPress`, so a press changes nothing on
 * screen until the parent renders again. The price text is worked out once and serves both the
 * screen and the accessible label. `off` takes the place of the price and blocks the press, except
 * on a choice already made, which can still be pressed.
 */
import { StyleSheet, View } from 'react-native';
import { fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** One option or size; `amount` is what it changes about the price. */
export function ChoiceButton(props: {
  /**
   * Sets the shape of the mark as well: round for a radio, square for a checkbox.
   */
  role: 'radio' | 'checkbox';
  label: string;
  /**
   * Zero shows no price text at all, with or without `wholePrice`.
   */
  amount: number;
  /** The amount is the whole price, not a change of it. */
  wholePrice?: boolean;
  isPerKg?: boolean | undefined;
  chosen: boolean;
  /** Why it can't be chosen now. */
  off?: string;
  /** What to know before choosing it. */
  note?: string;
  onPress: () => void;
}) {
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  const { amount, chosen, label, off } = props;
  // The sign is kept apart from the number, which is formatted from its absolute value, so a
  // reduction carries exactly one minus. −2000 gets “−”, 2000 gets “+”, and 2000 as a whole price
  // gets none.
  const sign = amount < 0 ? '−' : props.wholePrice ? '' : '+';
  // `off` wins over the amount. Without it, 5000 with `isPerKg` becomes “+”, the formatted 5000
  // and then “/kg”.
  const price = off ?? (amount === 0 ? '' : sign + fmtNum(Math.abs(amount)) + (props.isPerKg ? '/kg' : ''));
  return (
    <Press
      role={props.role}
      checked={chosen}
      disabled={off !== undefined && !chosen}
      label={[label, price, props.note].filter(Boolean).join(', ')}
      onPress={props.onPress}
      style={[
        styles.button,
        {
          borderColor: chosen ? theme.text : theme.chipBorder,
          backgroundColor: chosen ? theme.chip : undefined,
        },
      ]}
    >
      <View
        style={[
          styles.mark,
          props.role === 'radio' && styles.round,
          { borderColor: chosen ? theme.chosen : theme.chipBorder },
          chosen && { backgroundColor: theme.chosen },
        ]}
      >
        {chosen && <I.Check size={14} strokeWidth={3} color={theme.onChosen} />}
      </View>
      <View style={[styles.texts, isPhone && styles.below]}>
        <Text
          numberOfLines={2}
          style={[styles.label, chosen && styles.chosen, off !== undefined && { color: theme.textMuted }]}
        >
          {label}
        </Text>
        {price !== '' && (
          <Text style={[styles.price, { color: off ? theme.tonesRose.fg : theme.textSub }]}>{price}</Text>
        )}
        {!!props.note && <Text style={[styles.note, { color: theme.tonesRose.fg }]}>{props.note}</Text>}
      </View>
    </Press>
  );
}

const styles = StyleSheet.create({
  button: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingVertical: 6,
    paddingHorizontal: 14,
    borderWidth: 1.5,
    borderRadius: 14,
  },
  mark: {
    width: 20,
    height: 20,
    borderWidth: 1.5,
    borderRadius: 6,
    alignItems: 'center',
    justifyContent: 'center',
  },
  round: { borderRadius: 10 },
  texts: {
    flex: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: 8,
  },
  // Beside short names there would be room for some prices, and the rows would differ.
  below: { flexDirection: 'column', flexWrap: 'nowrap', alignItems: 'flex-start', justifyContent: 'center' },
  label: { maxWidth: '100%', fontSize: 15, lineHeight: 19, fontWeight: '600' },
  chosen: { fontWeight: '700' },
  note: { width: '100%', fontSize: 13, lineHeight: 17, fontWeight: '700' },
  price: { fontSize: 14, lineHeight: 18, fontWeight: '600', fontVariant: ['tabular-nums'] },
});
