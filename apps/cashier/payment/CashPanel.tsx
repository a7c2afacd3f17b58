/*
 * Takes a cash payment, with the figures on top, ready-made amounts in the middle and a pad below.
 * The parent owns the received digits: chips and keys both work out a complete new string and hand
 * it to onReceived, and the figures and the selected chip follow from the prop that comes back.
 * Just the ready-made flag is kept here.
 */
import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { SelectChip } from '../kit/controls/SelectChip';
import { fmtNum } from '../kit/format/money';
import { AmountPad } from '../kit/pad/AmountPad';
import { applyMoneyKey } from '../kit/pad/applyMoneyKey';
import { CashFigures } from './CashFigures';
import { computeCashQuickTender } from './cashQuickTender';

export function CashPanel(props: {
  due: number;
  received: string;
  onReceived: (digits: string) => void;
  onEnter: () => void;
  width: number;
  keyHeight: number;
  isPhone: boolean;
  disabled: boolean;
}) {
  const t = useT();
  const { due, received, onReceived, isPhone, disabled } = props;
  // A digit after a ready-made amount begins a new one.
  const isReadyMade = useRef(false);
  // Setting the ref draws nothing anew; the redraw comes from the parent's new value for received.
  const choose = (amount: number) => {
    isReadyMade.current = true;
    onReceived(String(amount));
  };
  const amounts = [
    ...(due > 0 ? [{ amount: due, label: t('paysheet.exact') }] : []),
    ...computeCashQuickTender(due).map((amount) => ({ amount, label: fmtNum(amount) })),
  ];

  return (
    <View>
      <CashFigures due={due} received={received} width={props.width} isPhone={isPhone} />
      <View style={[styles.quick, isPhone && styles.closer]}>
        {amounts.map(({ amount, label }) => (
          <SelectChip
            key={label}
            label={label}
            selected={received === String(amount)}
            onPress={() => choose(amount)}
            disabled={disabled}
            height={isPhone ? 44 : 52}
            style={styles.amount}
          />
        ))}
      </View>
      <AmountPad
        keyHeight={props.keyHeight}
        disabled={disabled}
        onEnter={props.onEnter}
        onKey={(key) => {
          // The flag must be read before the next line clears it, since a ref changes at once. The
          // other way round, a digit would be added to the ready-made amount.
          onReceived(applyMoneyKey(received, key, isReadyMade.current));
          isReadyMade.current = false;
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  quick: { flexDirection: 'row', gap: 8, marginTop: 12, marginBottom: 16 },
  closer: { marginTop: 10, marginBottom: 10 },
  amount: { flex: 1, paddingHorizontal: 4 },
});
