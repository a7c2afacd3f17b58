import { useState } from 'react';
import { useT } from '../i18n/I18nProvider';
import { SelectChip } from '../kit/controls/SelectChip';
import { fmtIDR, fmtNum } from '../kit/format/money';
import { PadEntrySheet } from '../kit/pad/PadEntrySheet';
import { GroupChips } from '../payment/GroupChips';
import { usualMethodOf } from '../payment/methodGroups';
import { choiceOfGroup, type PaymentChoice } from '../payment/paymentChoice';
import { usePaymentMethods } from '../payment/usePaymentMethods';

/** What somebody pays before they come, and by which way, as the cashier calls it. */
export interface LabelledDownPayment extends PaymentChoice {
  amount: number;
  label: string;
}

/** It is only paid once a code has been scanned. */
export const isByCode = (method: string): boolean => method === 'qris_dynamic';

const LATER = 'later';

/** How much somebody pays ahead, and how. */
export function DownPaymentSheet(props: {
  /** Other than for time that is rented. */
  title?: string;
  dp: LabelledDownPayment | null;
  /** What the whole time will cost, where that is known; more can't be paid ahead. */
  full: number | null;
  /** What the house asks for. */
  least?: number;
  /** The customer may pay a code for exactly this amount. */
  byCode?: boolean;
  /** The money is booked with this press, not with the form that asks for it. */
  books?: boolean;
  onTake: (dp: LabelledDownPayment | null) => void;
  /** Only notes what was asked for; somebody pays it another day. */
  onLater?: (amount: number) => void;
  onClose: () => void;
}) {
  const t = useT();
  const { dp, full, least = 0, onTake, onClose } = props;
  const { groups } = usePaymentMethods({ byCode: props.byCode });
  const [key, setKey] = useState(groups[0]?.key ?? '');
  const isLater = key === LATER;
  const group = groups.find((each) => each.key === key) ?? groups[0];
  if (!group) return null;
  const take = (amount: number) => {
    if (isLater) {
      props.onLater?.(amount);
      return onClose();
    }
    const { method, custom } = choiceOfGroup(group, group.methods.find(isByCode) ?? usualMethodOf(group));
    onTake(amount > 0 ? { amount, method, custom, label: group.label } : null);
    onClose();
  };
  return (
    <PadEntrySheet
      open
      title={props.title ?? t('rental.start.dpTitle')}
      subtitle={full === null ? undefined : t('rental.start.dpOfTpl', { total: fmtIDR(full) })}
      max={full ?? undefined}
      initial={dp ? String(dp.amount) : least > 0 ? String(least) : ''}
      replaceOnType
      aboveKeys={
        <GroupChips groups={groups} selected={isLater ? null : group} onSelect={setKey}>
          {props.onLater && (
            <SelectChip
              label={t('reservasi.deposit.later')}
              selected={isLater}
              onPress={() => setKey(LATER)}
            />
          )}
        </GroupChips>
      }
      namesSum
      primaryLabel={t(props.books ? 'reservasi.deposit.take' : 'pad.next')}
      secondary={
        dp
          ? { label: t('rental.start.noDpButton'), onPress: () => take(0) }
          : full === null || isLater
            ? undefined
            : { label: t('reservasi.deposit.fullTpl', { amount: fmtNum(full) }), onPress: () => take(full) }
      }
      onClose={onClose}
      onSubmit={(text) => take(Number(text))}
    />
  );
}
