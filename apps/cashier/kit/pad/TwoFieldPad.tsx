/*
 * Shows an amount and a percentage side by side and sends the keys of one pad to whichever is the
 * target. It holds no state: the target and both texts belong to the parent, and each key works
 * out a whole new text from the current one and hands it to the callback of that field.
 */
import { applyFloatKey, parseOpenFloat } from '@meradin/domain/money/floatKey';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { StyleSheet, View } from 'react-native';
import { AmountPad } from './AmountPad';
import { PadTarget } from './PadTarget';
import type { PadKey } from './padKeys';

type Target = 'money' | 'percent';

/** Whole percentages of up to three digits. */
export function applyPercentKey(text: string, key: PadKey): string {
  if (key === 'clear') return '';
  if (key === 'back') return text.slice(0, -1);
  // Thousands mean nothing to a percentage.
  if (key === '000') return text;
  // A lone 0 gives way to the next digit: "0" and 5 make "5", not "05".
  const next = text === '0' ? key : text + key;
  // The length is limited, not the value: "12" and 5 make "125", and a fourth digit changes
  // nothing.
  return next.length > 3 ? text : next;
}

/** An amount and a percentage that share one pad. */
export function TwoFieldPad(props: {
  target: Target;
  onTarget: (target: Target) => void;
  moneyLabel: string;
  percentLabel: string;
  /** Grouped, such as "12.500". */
  moneyText: string;
  /**
   * Bare digits without the percent sign; an empty text is shown as "0%".
   */
  percentText: string;
  onMoneyText: (text: string) => void;
  onPercentText: (text: string) => void;
}) {
  const { target, onTarget, moneyText, percentText } = props;
  const onKey = (key: PadKey) =>
    target === 'money'
      ? props.onMoneyText(applyFloatKey(moneyText, key))
      : props.onPercentText(applyPercentKey(percentText, key));
  return (
    <View style={styles.frame}>
      <View style={styles.fields}>
        <PadTarget
          label={props.moneyLabel}
          value={formatIDR(parseOpenFloat(moneyText))}
          selected={target === 'money'}
          onPress={() => onTarget('money')}
        />
        <PadTarget
          label={props.percentLabel}
          value={`${percentText || '0'}%`}
          selected={target === 'percent'}
          onPress={() => onTarget('percent')}
        />
      </View>
      <AmountPad
        onKey={onKey}
        restore={() => (target === 'money' ? props.onMoneyText(moneyText) : props.onPercentText(percentText))}
        keyHeight={46}
        bottomLeft={target === 'money' ? '000' : 'none'}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { gap: 12 },
  fields: { flexDirection: 'row', gap: 8 },
});
