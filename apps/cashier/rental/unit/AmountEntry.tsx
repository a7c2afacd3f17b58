import { StyleSheet, View } from 'react-native';
import { fmtIDR } from '../../kit/format/money';
import { AmountPad } from '../../kit/pad/AmountPad';
import { AmountText } from '../../kit/pad/AmountText';
import { applyMoneyKey } from '../../kit/pad/applyMoneyKey';
import { parseDigitsToInt } from '../../kit/pad/moneyDigits';
import { useIsSideways } from '../../kit/phone/useIsSideways';

/** A number with its keys, in the place where it is asked for: an amount of rupiah, unless it is written otherwise. */
export function AmountEntry(props: {
  amount: number;
  onChange: (amount: number) => void;
  /** How it is written, of something that isn't money. */
  text?: string;
}) {
  const { amount, onChange, text } = props;
  const isSideways = useIsSideways();
  return (
    <View style={isSideways ? styles.beside : styles.entry}>
      <AmountText size={32} style={[styles.figure, isSideways && styles.half]}>
        {text ?? fmtIDR(amount)}
      </AmountText>
      <View style={isSideways && styles.half}>
        <AmountPad
          keyHeight={48}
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
