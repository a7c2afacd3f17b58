import type { cancelRuleOf } from '@meradin/domain/booking/reservation';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { SelectChip } from '../kit/controls/SelectChip';
import { FormPart } from '../kit/form/FormPart';
import { fmtIDR } from '../kit/format/money';
import { paymentFields } from '../payment/paymentChoice';
import { cancelRuleSentence } from './cancelTerms';
import { DownPaymentSheet, type LabelledDownPayment } from './DownPaymentSheet';
import type { GuestDraft } from './desk';

/** What guests pay ahead for what is kept for them, now or later. */
export function DepositPart(props: {
  draft: GuestDraft;
  /** What all of it will cost, where that is known. */
  full: number | null;
  terms: ReturnType<typeof cancelRuleOf>;
  onChange: (next: Partial<GuestDraft>) => void;
}) {
  const t = useT();
  const [isPaying, setPaying] = useState(false);
  const { draft, full, terms, onChange } = props;
  // The money may be booked already, as it was sent.
  const { deposit, paid = 0, asked = 0, wasSent = false } = draft;
  const take = (dp: LabelledDownPayment | null) => {
    if (!dp) return onChange({ deposit: null, asked: 0 });
    const payment = { amount: dp.amount, method: dp.method, ...paymentFields(dp) };
    onChange({ deposit: { payment, label: dp.label } });
  };
  return (
    <>
      <FormPart
        label={t('rental.booking.dp')}
        hint={
          [
            paid > 0 && t('rental.booking.dpPaidTpl', { amount: fmtIDR(paid) }),
            wasSent && t('rental.booking.dpAfterSaving'),
            terms && (paid > 0 || deposit) && cancelRuleSentence(terms, t),
          ]
            .filter(Boolean)
            .join(' ') || undefined
        }
      >
        <View style={styles.chips}>
          <SelectChip
            label={t('rental.start.noDpButton')}
            selected={!deposit && asked === 0}
            disabled={wasSent}
            onPress={() => onChange({ deposit: null, asked: 0 })}
          />
          <SelectChip
            testID="booking-dp"
            label={
              deposit
                ? `${fmtIDR(deposit.payment.amount)} · ${deposit.label}`
                : asked > 0
                  ? t('reservasi.deposit.unpaidTpl', { amount: fmtIDR(asked) })
                  : t('rental.start.addDp')
            }
            selected={Boolean(deposit) || asked > 0}
            disabled={wasSent}
            onPress={() => setPaying(true)}
          />
        </View>
      </FormPart>
      {isPaying && (
        <DownPaymentSheet
          {...(full === null && { title: t('rental.booking.dp') })}
          dp={
            deposit
              ? { amount: deposit.payment.amount, method: deposit.payment.method, label: deposit.label }
              : null
          }
          full={full}
          least={asked}
          onTake={take}
          onLater={paid > 0 ? undefined : (amount) => onChange({ deposit: null, asked: amount })}
          onClose={() => setPaying(false)}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
