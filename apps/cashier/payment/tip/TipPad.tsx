/*
 * Lets the cashier type a tip or tap a rate, and hands the result to the offer. Typed text stays
 * in the sheet until it is submitted, whereas a rate or the button for no tip takes effect at
 * once. Each of these ways ends in the same function, which reports the amount and then closes the
 * pad.
 */
import { tipFromPct } from '@meradin/domain/money/tip';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { fmtIDR } from '../../kit/format/money';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { TipPeople } from './TipPeople';
import { TIP_RATES, type TipOffer, tipTaxNoteKey } from './tipOffer';

/** A tip of any amount. */
export function TipPad({ tip, onClose }: { tip: TipOffer; onClose: () => void }) {
  const t = useT();
  const note = tipTaxNoteKey(tip.taxes);
  // Mirrors the sheet's text for the rate chips and the main button. It has to start like the
  // sheet's initial value, with zero as empty text, or the two would disagree until the first key.
  const [typed, setTyped] = useState(String(tip.amount || ''));
  // Submitted text arrives through Number, which turns empty text into 0, the same as no tip.
  const give = (amount: number) => {
    tip.onTip(amount);
    onClose();
  };
  return (
    <PadEntrySheet
      open
      title={t('totals.tip')}
      subtitle={[tip.baseNote, note && t(note)].filter(Boolean).join(' ') || undefined}
      initial={tip.amount > 0 ? String(tip.amount) : ''}
      replaceOnType
      zeroOk
      onTextChange={setTyped}
      aboveKeys={
        <>
          <TipPeople tip={tip} isAsked />
          {tip.base > 0 && (
            <View style={styles.rates}>
              {TIP_RATES.map((rate) => {
                // Compared as text with what is typed, so typing a rate's exact amount lights its
                // chip too.
                const amount = tipFromPct(tip.base, rate);
                return (
                  <SelectChip
                    key={rate}
                    label={`${rate / 100}%`}
                    selected={typed === String(amount)}
                    onPress={() => give(amount)}
                    style={styles.rate}
                  />
                );
              })}
            </View>
          )}
        </>
      }
      secondary={tip.amount > 0 ? { label: t('paysheet.tip.none'), onPress: () => give(0) } : undefined}
      primaryLabel={
        Number(typed) > 0 ? t('paysheet.tip.addTpl', { amount: fmtIDR(Number(typed)) }) : t('common.save')
      }
      onSubmit={(text) => give(Number(text))}
      onClose={onClose}
    />
  );
}

const styles = StyleSheet.create({
  rates: { flexDirection: 'row', gap: 8, marginBottom: 12 },
  rate: { flex: 1 },
});
