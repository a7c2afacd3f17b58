import type { DiscountMode } from '@meradin/domain/promo/discountReason';
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useEditorText } from '../../catalog/editor/useEditorText';
import { TextField } from '../../kit/form/TextField';
import { fmtIDR } from '../../kit/format/money';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import type { PercentRule } from '../../order/cartLine';
import { DiscountModeTabs } from './DiscountModeTabs';
import { percentTyped, typedDiscount } from './typedDiscount';

export interface TypedDiscount {
  /** 0 takes the discount away. */
  amount: number;
  /** As typed; empty when nobody said why. */
  why: string;
  /** Of a typed percentage. */
  percent?: string;
}

/** Asks how much is taken off, in rupiah or percent, and says at once what that comes to. */
export function DiscountPad(props: {
  title: string;
  /** The price that it is taken from. */
  of: number;
  share: (percent: number, amount: number) => string;
  before: number;
  /** Of that, what was typed here; all of it unless said otherwise. */
  typed?: number;
  /** By which it follows the price. */
  rule?: PercentRule;
  why?: string;
  /** What else people should know before they type. */
  hint?: string | null;
  quick?: ReactNode;
  onClose: () => void;
  onSave: (given: TypedDiscount) => void;
}) {
  const t = useEditorText();
  const { of, before, typed = before, onSave } = props;
  const [why, setWhy] = useState(props.why ?? '');
  const typedPercent = percentTyped(props.rule, typed, of);
  const [mode, setMode] = useState<DiscountMode>(typedPercent ? 'percent' : 'nominal');
  const inPercent = mode === 'percent';
  const tell = (text: string) => {
    const { amount, share } = typedDiscount(mode, text, of);
    return inPercent ? `−${fmtIDR(amount)}` : props.share(share, amount);
  };
  const save = (text: string) => {
    const { amount, percent } = typedDiscount(mode, text, of);
    onSave({ amount, why: why.trim(), ...(percent !== undefined && { percent }) });
  };
  return (
    <PadEntrySheet
      open
      fieldKey={mode}
      title={props.title}
      subtitle={[t('discountSheet.ofTpl', { amount: fmtIDR(of) }), props.hint].filter(Boolean).join(' · ')}
      mode={inPercent ? 'percent' : 'money'}
      max={inPercent ? 100 : of}
      initial={inPercent ? typedPercent : typed ? `${typed}` : ''}
      replaceOnType
      liveLine={tell}
      aboveKeys={
        <View style={styles.above}>
          <DiscountModeTabs value={mode} onChange={setMode} />
          {props.quick}
          <TextField
            value={why}
            maxLength={80}
            placeholder={t('promo.why')}
            accessibilityLabel={t('promo.why')}
            onChangeText={setWhy}
          />
        </View>
      }
      namesSum
      primaryLabel={t('discountSheet.apply')}
      secondary={
        before
          ? { label: t('discountSheet.remove'), danger: true, onPress: () => onSave({ amount: 0, why: '' }) }
          : undefined
      }
      onClose={props.onClose}
      onSubmit={save}
    />
  );
}

const styles = StyleSheet.create({ above: { gap: 8 } });
