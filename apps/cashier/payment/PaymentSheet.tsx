import type { RefundTenderPlan } from '@meradin/domain/refund/planRefundTenders';
import type { Tender } from '@meradin/wire/bills/bills';
import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { LargeSheet } from '../kit/modal/LargeSheet';
import { useOptionalToast } from '../kit/toast/useToast';
import { useStore } from '../platform/createStore';
import { useIsPainted } from '../platform/useIsPainted';
import { type Asked, useTellAsked } from './askedNow';
import type { DueRow } from './DueHead';
import { type HandBackWay, NothingDue } from './NothingDue';
import { PaidView } from './PaidView';
import { PaymentForm } from './PaymentForm';
import { outcomeOf } from './paidSale';
import type { TipOffer } from './tip/tipOffer';
import { type Payment, usePayment } from './usePayment';
import { useSheetSize } from './useSheetSize';
import type { WantedPayment } from './wantedPayment';

export interface PaymentSheetProps extends WantedPayment {
  /** Whose bill it is. */
  title: string;
  /** What guests ask about the sum, such as when they played. */
  facts?: readonly DueRow[];
  /** What the guest reads of it on the display beside the till; else title, facts and sum. Stays the same function. */
  paper?: Asked['paper'];
  /** What the guest gives on top, where that may be asked for. */
  tip?: TipOffer;
  /** False where it has to be paid in one way. */
  parts?: boolean;
  /** Leads to taking a part of the bill, which then stays open. */
  onDeposit?: (handedOver: number) => void;
  /** Leads to several guests who pay one after the other. */
  onSplitBill?: () => void;
  /** What would make the sum smaller, and leads away from here. */
  offer?: { label: string; onPress: () => void } | undefined;
  /** On the button that leads on after the payment, in the place of the usual words. */
  nextLabel?: string;
  /** Paid ahead beyond the bill, in money: it goes back to the guest. */
  handBack?: number;
  /** What else was paid ahead beyond it, and returns to where it came from. */
  returned?: RefundTenderPlan;
  handBackWay?: HandBackWay;
  /** Hears by which methods the guest is about to pay, the last one last, and what the others pay already. */
  onMethods?: (methods: readonly string[], parts: readonly Tender[]) => void;
  /** Left without paying. */
  onClose: () => void;
  /** Paid, and the change is given: the next guest. True when it was Enter that led on. */
  onDone: (byKeyboard?: boolean) => void;
}

/** A second press on what took the money must not reach what lay under the sheet. */
const GUARD_MS = 400;

/** Collects one payment, from the sum to the change. Mounted for as long as it is open. */
export function PaymentSheet(props: PaymentSheetProps) {
  const { due, title, onDone } = props;
  const t = useT();
  const size = useSheetSize();
  const payment = usePayment(props);
  const { sale, isBusy } = payment;
  const toast = useOptionalToast();
  // On a phone it would lie over the sum.
  useEffect(() => toast?.goOn(), [toast]);
  const { onMethods } = props;
  const { parts } = payment;
  const methods = payment.ways.join(' ');
  useEffect(() => {
    if (!sale) onMethods?.(methods.split(' '), parts);
  }, [methods, parts, onMethods, sale]);
  useTellAsked({ ...props, open: payment.open }, sale !== undefined);
  const isGone = sale !== undefined && props.onPaid !== undefined;
  const end = useEffectEvent(() => onDone());
  useEffect(() => {
    if (!isGone) return;
    const guard = setTimeout(end, GUARD_MS);
    return () => clearTimeout(guard);
  }, [isGone]);
  if (isGone) return <LargeSheet label={t(outcomeOf(sale))} onClose={undefined} isGone />;
  const { begun } = payment;
  const onClose = () => void (payment.mayClose() && props.onClose());
  const leave = sale ? () => onDone() : isBusy ? undefined : () => begun.get().at === 'sent' || onClose();

  return (
    <LargeSheet
      label={sale ? t(outcomeOf(sale)) : title}
      onClose={leave}
      // Once it is paid there is nothing to lose: the next guest can be served without aiming at the button.
      onPressBeside={sale ? leave : undefined}
      overlay={<TapShield begun={begun} />}
    >
      <View style={styles.columns}>
        {sale ? (
          <PaidView
            due={due}
            sale={sale}
            labelOf={payment.labelOf}
            size={size}
            nextLabel={props.nextLabel}
            onDone={onDone}
          />
        ) : payment.isNothingDue ? (
          <NothingDue
            title={title}
            handBack={props.handBack ?? 0}
            returned={props.returned ?? []}
            handBackWay={props.handBackWay}
            tip={props.tip}
            payment={payment}
            size={size}
            onClose={onClose}
          />
        ) : (
          <PaymentForm
            due={due}
            title={title}
            facts={props.facts ?? []}
            offer={props.offer}
            payment={payment}
            size={size}
            onClose={onClose}
            onDeposit={props.onDeposit}
            onSplitBill={props.onSplitBill}
            customer={props.account}
            tip={props.tip}
            inParts={props.parts !== false}
          />
        )}
      </View>
    </LargeSheet>
  );
}

/** A payment on its way can't be changed any more. The form itself shows that only when the answer takes its time. */
const TapShield = ({ begun }: Pick<Payment, 'begun'>) =>
  useStore(begun, ({ at }) => at === 'sent') ? <Shield /> : null;

/** Not in the picture that is made while the payment is being saved: that would hold up its way to the server. */
const Shield = () => (useIsPainted() ? <View style={StyleSheet.absoluteFill} /> : null);

const styles = StyleSheet.create({ columns: { flex: 1, flexDirection: 'row' } });
