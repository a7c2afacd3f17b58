import { StyleSheet, View } from 'react-native';
import { fmtIDR } from '../../kit/format/money';
import { AmountPad } from '../../kit/pad/AmountPad';
import { AmountText } from '../../kit/pad/AmountText';
import { applyMoneyKey } from '../../kit/pad/applyMoneyKey';
import { parseDigitsToInt } from '../../kit/pad/moneyDigits';
import { PadAmountTile } from '../../kit/pad/PadAmountTile';
import { padMoney } from '../../kit/pad/padValue';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { useIsSideways } from '../../kit/phone/useIsSideways';

/**
 * A number with its keys, in the place where it is asked for: an amount of rupiah, unless it is written otherwise. A phone
 * has no room for them beside all that is asked with an amount, and opens them in a sheet.
 */
export function AmountEntry(props: {
  /** What the amount is for. */
  label: string;
  amount: number;
  onChange: (amount: number) => void;
  /** It has to stay as it is. */
  disabled?: boolean;
  /** How it is written, of something that isn't money. */
  text?: string;
}) {
  const { amount, onChange, text, disabled = false } = props;
  const isSideways = useIsSideways();
  const isPhone = useIsPhone();
  if (isPhone && text === undefined) {
    return (
      <PadAmountTile
        title={props.label}
        value={String(amount)}
        onChange={(digits) => onChange(padMoney(digits))}
        fontSize={20}
        disabled={disabled}
      />
    );
  }
  return (
    <View style={isSideways ? styles.beside : styles.entry}>
      <AmountText size={32} style={[styles.figure, isSideways && styles.half]}>
        {text ?? fmtIDR(amount)}
      </AmountText>
      <View style={isSideways && styles.half}>
        <AmountPad
          keyHeight={48}
          disabled={disabled}
          bottomLeft={text === undefined ? '000' : 'none'}
          restore={() => onChange(amount)}
          onKey={(key) => onChange(parseDigitsToInt(applyMoneyKey(amount ? String(amount) : '', key)))}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  entry: { gap: 8 },
  beside: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  half: { flex: 1 },
  figure: { textAlign: 'center' },
});
