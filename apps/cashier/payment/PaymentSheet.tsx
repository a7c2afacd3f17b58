import type { RefundTenderPlan } from '@meradin/domain/refund/planRefundTenders';
import type { Tender } from '@meradin/wire/bills/bills';
import type { QrisCharge } from '@meradin/wire/payment/qris';
import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { LargeSheet } from '../kit/modal/LargeSheet';
import { useOptionalToast } from '../kit/toast/useToast';
import { type Store, useStore } from '../platform/createStore';
import { useIsPainted } from '../platform/useIsPainted';
import { type Asked, useTellAsked } from './askedNow';
import type { BonAccount } from './bonAccount';
import type { DueRow } from './DueHead';
import { type HandBackWay, NothingDue } from './NothingDue';
import { PaidView } from './PaidView';
import { PaymentForm } from './PaymentForm';
import type { PaidResult, PaidSale } from './paidSale';
import type { MemberPoints } from './pointsOffer';
import type { MemberSaldo } from './SaldoPanel';
import type { TipOffer } from './tip/tipOffer';
import { usePayment } from './usePayment';
import type { PaymentMethods } from './usePaymentMethods';
import { useSheetSize } from './useSheetSize';
import type { PaymentExtras } from './useTaking';

export interface PaymentSheetProps {
  /** What is collected now, rounded. */
  due: number;
  /** Whose bill it is. */
  title: string;
  /** What guests ask about the sum, such as when they played. */
  facts?: readonly DueRow[];
  /** What the guest reads of it on the display beside the till; else title, facts and sum. Stays the same function. */
  paper?: Asked['paper'];
  /** While this is the same object, the payment goes on where it was, however often the sheet is drawn anew. */
  about?: object | undefined;
  /** An open bill that the server knows can be paid by a code for its exact amount. */
  billId?: string;
  /** Has come by such codes already: the payment begins with it. */
  arrived?: number;
  /** Makes such a code for what is no bill; `billId` is then any id that is new for this payment. */
  makeCode?: (amount: number) => Promise<QrisCharge>;
  /** Lets a customer pay later. */
  account?: BonAccount;
  /** What the customer has paid ahead. */
  saldo?: MemberSaldo | undefined;
  /** What they have earned. */
  points?: MemberPoints | undefined;
  /** The only methods that will do, by their wire names; else whatever the outlet takes. */
  methods?: readonly string[];
  /** An offer asks for one of them: the payment begins so, unless something else is chosen. */
  askedFor?: readonly string[];
  /** For sales, which use the voucher up. */
  takesVoucher?: boolean;
  /** What the guest gives on top, where that may be asked for. */
  tip?: TipOffer;
  /** False where it has to be paid in one way. */
  parts?: boolean;
  /** Leads to taking a part of the bill, which then stays open. */
  onDeposit?: (handedOver: number) => void;
  /** Leads to several guests who pay one after the other. */
  onSplitBill?: () => void;
  /** On the button that leads on after the payment, in the place of the usual words. */
  nextLabel?: string | undefined;
  /** Tenders that were taken before without anybody learning what became of them: only the same may follow. */
  uncertain?: readonly Tender[];
  /** What the guest has handed over already, such as for something that was paid with a part of it. */
  inHand?: Tender | undefined;
  /** What the cashier has to know before taking it. */
  notice?: string | undefined;
  /** What speaks against taking it, for as long as that holds. */
  warning?: string | undefined;
  /** Paid ahead beyond the bill, in money: it goes back to the guest. */
  handBack?: number;
  /** What else was paid ahead beyond it, and returns to where it came from. */
  returned?: RefundTenderPlan;
  handBackWay?: HandBackWay | undefined;
  /** Hears by which methods the guest is about to pay, the last one last, and what the others pay already. */
  onMethods?: (methods: readonly string[], parts: readonly Tender[]) => void;
  /** Leads on to the next guest while nobody knows whether a balance has paid; somebody finds out later. */
  onLeave?: (() => Promise<void>) | undefined;
  /** Asks whoever has to agree to this payment. Without them, nothing is taken. */
  onAgree?: () => Promise<boolean>;
  /** Rejects when nothing was taken; the sheet then stays open and says why. */
  onPay: (tenders: readonly Tender[], extras: PaymentExtras) => Promise<PaidResult>;
  /** Left without paying. */
  onClose: () => void;
  /** Shows what was paid in a place of its own. The sheet then goes by itself. */
  onPaid?: (sale: PaidSale, labelOf: PaymentMethods['labelOf']) => void;
  /** The server has given it its number, perhaps long after. */
  onBooked?: (sale: PaidSale) => void;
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
  if (isGone) return <LargeSheet label={t('paysheet.success.title')} onClose={undefined} isGone />;
  const { taking } = payment;
  const onClose = () => void (payment.mayClose() && props.onClose());
  const leave = sale ? () => onDone() : isBusy ? undefined : () => taking.get() || onClose();

  return (
    <LargeSheet
      label={sale ? t('paysheet.success.title') : title}
      onClose={leave}
      // Once it is paid there is nothing to lose: the next guest can be served without aiming at the button.
      onPressBeside={sale ? leave : undefined}
      overlay={<TapShield isUp={taking} />}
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
const TapShield = ({ isUp }: { isUp: Store<boolean> }) => (useStore(isUp) ? <Shield /> : null);

/** Not in the picture that is made while the payment is being saved: that would hold up its way to the server. */
const Shield = () => (useIsPainted() ? <View style={StyleSheet.absoluteFill} /> : null);

const styles = StyleSheet.create({ columns: { flex: 1, flexDirection: 'row' } });
