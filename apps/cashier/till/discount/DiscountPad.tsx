import { computeManualAmount } from '@meradin/domain/promo/presetDiscount';
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { type DiscountMode, manualDiscountReason } from '../../cart/discountReason';
import { useT } from '../../i18n/I18nProvider';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { fmtIDR } from '../../kit/format/money';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';

/** Asks how much is taken off, in rupiah or percent, and says at once what that comes to. */
export function DiscountPad(props: {
  title: string;
  /** The price that it is taken from. */
  of: number;
  share: (percent: number) => string;
  before: number;
  /** What else people should know before they type. */
  hint?: string | null;
  quick?: ReactNode;
  onClose: () => void;
  /** 0 takes the discount away. A typed percentage comes along as such. */
  onSave: (amount: number, reason: string, percent?: string) => void;
}) {
  const t = useT();
  const { of, before, onSave } = props;
  const [mode, setMode] = useState<DiscountMode>('nominal');
  const inPercent = mode === 'percent';
  const amountOf = (text: string) => computeManualAmount(mode, Number(text.replace(',', '.')), of);
  const tell = (text: string) =>
    inPercent
      ? `−${fmtIDR(amountOf(text))}`
      : props.share(Math.round((amountOf(text) / Math.max(1, of)) * 100));
  const save = (text: string) => {
    const amount = amountOf(text);
    onSave(amount, manualDiscountReason(mode, amount, of), inPercent ? text.replace(',', '.') : undefined);
  };
  return (
    <PadEntrySheet
      open
      fieldKey={mode}
      title={props.title}
      subtitle={[t('discountSheet.ofTpl', { amount: fmtIDR(of) }), props.hint].filter(Boolean).join(' · ')}
      mode={inPercent ? 'percent' : 'money'}
      max={inPercent ? 100 : of}
      initial={before && !inPercent ? `${before}` : ''}
      replaceOnType
      liveLine={tell}
      aboveKeys={
        <View style={styles.above}>
          <SegmentedTabs
            fullWidth
            segments={[
              { id: 'nominal', label: 'Rp' },
              { id: 'percent', label: '%' },
            ]}
            value={mode}
            onChange={setMode}
          />
          {props.quick}
        </View>
      }
      primaryLabel={t('discountSheet.apply')}
      secondary={
        before ? { label: t('discountSheet.remove'), danger: true, onPress: () => onSave(0, '') } : undefined
      }
      onClose={props.onClose}
      onSubmit={save}
    />
  );
}

const styles = StyleSheet.create({ above: { gap: 8 } });
