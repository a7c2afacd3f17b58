import { applyFloatKey, parseOpenFloat } from '@meradin/domain/money/floatKey';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { StyleSheet, View } from 'react-native';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';
import { AmountPad } from './AmountPad';
import { AmountText } from './AmountText';
import type { PadKey } from './padKeys';

type Target = 'money' | 'percent';

/** Whole percentages of up to three digits. */
export function applyPercentKey(text: string, key: PadKey): string {
  if (key === 'clear') return '';
  if (key === 'back') return text.slice(0, -1);
  if (key === '000') return text;
  const next = text === '0' ? key : text + key;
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
        <Field
          label={props.moneyLabel}
          value={formatIDR(parseOpenFloat(moneyText))}
          selected={target === 'money'}
          onPress={() => onTarget('money')}
        />
        <Field
          label={props.percentLabel}
          value={`${percentText || '0'}%`}
          selected={target === 'percent'}
          onPress={() => onTarget('percent')}
        />
      </View>
      <AmountPad onKey={onKey} keyHeight={46} bottomLeft={target === 'money' ? '000' : 'none'} />
    </View>
  );
}

function Field(props: { label: string; value: string; selected: boolean; onPress: () => void }) {
  const theme = useThemeOnly();
  return (
    <Press
      label={`${props.label}, ${props.value}`}
      selected={props.selected}
      onPress={props.onPress}
      style={[
        styles.field,
        props.selected
          ? { borderColor: theme.activeAccent }
          : { borderColor: theme.chip, backgroundColor: theme.chip },
      ]}
    >
      <Text style={[styles.label, { color: theme.textSub }]}>{props.label}</Text>
      <AmountText size={22}>{props.value}</AmountText>
    </Press>
  );
}

const styles = StyleSheet.create({
  frame: { gap: 12 },
  fields: { flexDirection: 'row', gap: 8 },
  field: { flex: 1, paddingVertical: 8, paddingHorizontal: 14, borderWidth: 2, borderRadius: 16 },
  label: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
});
