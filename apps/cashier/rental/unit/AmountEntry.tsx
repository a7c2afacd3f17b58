import { StyleSheet, View } from 'react-native';
import { fmtIDR } from '../../kit/format/money';
import { AmountPad } from '../../kit/pad/AmountPad';
import { AmountText } from '../../kit/pad/AmountText';
import { applyMoneyKey } from '../../kit/pad/applyMoneyKey';
import { parseDigitsToInt } from '../../kit/pad/moneyDigits';

/** An amount of rupiah with its keys, in the place where it is asked for. */
export function AmountEntry(props: { amount: number; onChange: (amount: number) => void }) {
  const { amount, onChange } = props;
  return (
    <View style={styles.entry}>
      <AmountText size={32} style={styles.figure}>
        {fmtIDR(amount)}
      </AmountText>
      <AmountPad
        keyHeight={48}
        restore={() => onChange(amount)}
        onKey={(key) => onChange(parseDigitsToInt(applyMoneyKey(amount ? String(amount) : '', key)))}
      />
    </View>
  );
}

const styles = StyleSheet.create({ entry: { gap: 8 }, figure: { textAlign: 'center' } });
