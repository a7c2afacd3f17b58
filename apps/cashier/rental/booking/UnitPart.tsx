import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { peekCachedRentalConfig } from '../../api/rental/rentalConfig';
import { DEFAULT_HOLD_MIN, type GuestDraft } from '../../booking/desk';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { FormPart } from '../../kit/form/FormPart';
import { fmtIDR } from '../../kit/format/money';
import { useCan } from '../../session/permissions/useCan';
import { fmtHourLabelT } from '../fmtHourLabelT';
import { DownPaymentSheet, type LabelledDownPayment } from '../unit/DownPaymentSheet';
import { startEstimate } from '../unit/startEstimate';

const MINUTES = [60, 120, 180, 240];

/** Of guests who book a unit: how long they want it, what that will cost, and what they pay of it now. */
export function UnitPart(props: {
  draft: GuestDraft;
  tableId: string;
  onChange: (next: Partial<GuestDraft>) => void;
}) {
  const t = useT();
  const mayTakeMoney = useCan('sales.payment.take');
  const [isPaying, setPaying] = useState(false);
  const { draft, tableId, onChange } = props;
  const { minutes = DEFAULT_HOLD_MIN, deposit, paid = 0 } = draft;
  const config = peekCachedRentalConfig();
  const nowSec = Math.floor((draft.at ?? clockNow()) / 1000);
  const estimate =
    config &&
    startEstimate({ config, tableId, nowSec, packageId: null, minutes, isMember: false, prices: {} });
  const full = estimate ? Math.max(0, estimate.total - paid) : null;
  const take = (dp: LabelledDownPayment | null) => {
    if (!dp) return onChange({ deposit: null });
    const { amount, method, custom, label } = dp;
    const payment = {
      amount,
      method,
      ...(custom && { custom_method_id: custom.id, custom_method_name: custom.name }),
    };
    onChange({ deposit: { payment, label } });
  };
  return (
    <>
      <FormPart
        label={t('rental.booking.howLong')}
        hint={estimate ? t('rental.start.dpOfTpl', { total: fmtIDR(estimate.total) }) : undefined}
      >
        <View style={styles.chips}>
          {(MINUTES.includes(minutes) ? MINUTES : [...MINUTES, minutes]).map((each) => (
            <SelectChip
              key={each}
              label={fmtHourLabelT(each, t)}
              selected={each === minutes}
              onPress={() => onChange({ minutes: each })}
            />
          ))}
        </View>
      </FormPart>
      {mayTakeMoney && (
        <FormPart
          label={t('rental.booking.dp')}
          hint={paid > 0 ? t('rental.booking.dpPaidTpl', { amount: fmtIDR(paid) }) : undefined}
        >
          <View style={styles.chips}>
            <SelectChip
              label={t('rental.start.noDpButton')}
              selected={!deposit}
              onPress={() => onChange({ deposit: null })}
            />
            <SelectChip
              testID="booking-dp"
              label={
                deposit ? `${fmtIDR(deposit.payment.amount)} · ${deposit.label}` : t('rental.start.addDp')
              }
              selected={Boolean(deposit)}
              onPress={() => setPaying(true)}
            />
          </View>
        </FormPart>
      )}
      {isPaying && (
        <DownPaymentSheet
          dp={
            deposit
              ? { amount: deposit.payment.amount, method: deposit.payment.method, label: deposit.label }
              : null
          }
          full={full}
          onTake={take}
          onClose={() => setPaying(false)}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
