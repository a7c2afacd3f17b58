/*
 * Shows each payment of an order as a row, with strips for what went back and notes on late
 * landing or a corrected method. TxPayments works out for every payment whether it may be put
 * right, keeps the one chosen, and opens one of two sheets for it. PaymentRow only draws what it
 * is handed, and Back draws a single strip. After a change the parent is told through onChanged;
 * the rows themselves follow from the order and audit props.
 */
import { formatIDR, formatNumber } from '@meradin/domain/money/formatIDR';
import { useContext, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { OrderAuditEvent } from '../../api/transactions/orderAudit';
import type { RecentOrder, RecentOrderPayment } from '../../api/transactions/recentOrders';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { clockAt } from '../../kit/format/clock';
import { fmtCount } from '../../kit/format/count';
import { dayTime } from '../../kit/format/days';
import { I } from '../../kit/icons/I';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { PaymentMethods } from '../../payment/usePaymentMethods';
import { useGuarded } from '../../session/approval/useGuarded';
import { ShiftContext } from '../../shift/ShiftContext';
import { givenBackFrom } from '../states/txTenders';
import { type Correctable, canTakeBack, correctableOf } from './correctable';
import { PaymentCorrectionSheet } from './PaymentCorrectionSheet';
import { SectionCard } from './SectionCard';
import { WrongAmountSheet } from './WrongAmountSheet';

/** Where change of what was paid ahead goes when it came as no money. */
const BACK_TO: Record<string, string> = {
  stored_value: 'refundTenders.toSaldo',
  loyalty_points: 'refundTenders.toPoints',
};

/** How the order was paid, what of it went back, and the way to put a wrong method right. */
export function TxPayments(props: {
  order: RecentOrder;
  /**
   * While this is null the rows are shown all the same, just without their line about a
   * correction.
   */
  audit: readonly OrderAuditEvent[] | null;
  methods: PaymentMethods;
  onChanged: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { order, audit, methods } = props;
  // Outside a ShiftContext, or without a shift in it, this is undefined and correctableOf is asked
  // without an opening time.
  const shift = useContext(ShiftContext)?.shift;
  const { isOffered } = useGuarded('sales.payment.correct');
  // A permission apart from the one above: someone may be allowed to take money back without being
  // allowed to change a method, and the other way round.
  const mayTakeBack = useGuarded('sale.void_closed').isOffered;
  // The list is read anew while its sheet is open: that goes on asking what it was opened for.
  const [chosen, choose] = useState<{ payment: RecentOrderPayment; was: Correctable } | null>(null);
  // Runs parallel to order.payments, and the rows read it by index, so neither list may be
  // filtered or sorted alone. Without the permission every entry is 'no', which also keeps the
  // sentence about locked payments away.
  const correctable = order.payments.map((payment) =>
    isOffered ? correctableOf(order, payment, shift?.opened_at) : 'no',
  );
  // The second way to get the button. A payment whose method cannot be changed may still have its
  // amount put right; as its answer is not 'yes', the tap then opens WrongAmountSheet.
  const isOpen = (payment: RecentOrderPayment) => mayTakeBack && canTakeBack(order, payment);
  // One sentence stands for all payments, and the order of this list is its priority: with one
  // payment 'byCode' and another 'locked', 'locked' wins. It is undefined when none of the three
  // occurs, and no sentence is shown.
  const settled = (['locked', 'noShift', 'byCode'] as const).find((why) => correctable.includes(why));
  // Without a shift here, nobody knows whether its own is over: one sentence holds for both.
  const why = settled === 'noShift' ? 'locked' : settled;
  // Being locked concerns the method. If the amount of some payment can still be taken back, the
  // sentence says that only this is left, so it does not contradict the button. It looks at
  // settled, not why, so 'noShift' keeps the plain locked sentence.
  const aboutSettled = settled === 'locked' && order.payments.some(isOpen) ? 'amountOnly' : why;
  if (order.payments.length === 0) return null;
  const hasRefund = givenBackFrom(order) > 0;
  // Names the strip for what went back. Once goods were refunded, every row says refund. Otherwise
  // saldo and points have their own words, cash is change, and another method says refund only if
  // dp_paid_out holds something for it: 5,000 under that method gives the refund label, nothing
  // there gives change.
  const backKey = (method: string) => {
    if (hasRefund) return 'txdetail.refundRow';
    // Change is cash. Onto a card, money only goes back.
    const isMoneyBack = method !== 'cash' && (order.dp_paid_out?.[method] ?? 0) > 0;
    return BACK_TO[method] ?? (isMoneyBack ? 'txdetail.refundRow' : 'paysheet.change');
  };
  // The order keeps one rounding sum, so exactly one row may carry it, or it would be subtracted
  // twice. That is the last cash payment with something refunded, else the last refunded one. If
  // nothing went back it is undefined and every row gets 0. The rows compare by identity, which
  // works because filter hands on the same objects.
  const wentBack = order.payments.filter(({ refunded }) => refunded > 0);
  // Only coins are rounded, also where change of another payment went back in cash.
  const rounded = wentBack.findLast(({ method }) => method === 'cash') ?? wentBack.at(-1);
  return (
    <SectionCard label={t('txdetail.payments')} count={order.payments.length > 1 ? order.payments.length : 0}>
      {order.payments.map((payment, at) => (
        <PaymentRow
          key={payment.id}
          first={at === 0}
          payment={payment}
          label={methods.labelOf(payment.method, payment.custom_method_name)}
          debtor={payment.method === 'tab' ? order.debtor_name : undefined}
          correction={audit?.find(
            (event) => event.event_type === 'payment_method_corrected' && event.payment_id === payment.id,
          )}
          labelOf={methods.labelOf}
          backLabel={t(backKey(payment.method))}
          kept={payment === rounded ? (order.refund_cash_rounding_minor ?? 0) : 0}
          // A refund says it with the goods that came back.
          saysKept={!hasRefund}
          onCorrect={
            correctable[at] === 'yes' || isOpen(payment)
              ? () => choose({ payment, was: correctable[at]! })
              : undefined
          }
        />
      ))}
      {aboutSettled && (
        <View style={styles.locked}>
          <I.Lock size={14} color={theme.textMuted} />
          <MutedText style={styles.about}>{t(`payCorrection.${aboutSettled}`)}</MutedText>
        </View>
      )}
      {chosen &&
        (chosen.was === 'yes' ? (
          <PaymentCorrectionSheet
            order={order}
            payment={chosen.payment}
            methods={methods}
            canTakeBack={isOpen(chosen.payment)}
            onClose={() => choose(null)}
            onCorrected={props.onChanged}
          />
        ) : (
          <WrongAmountSheet
            order={order}
            payment={chosen.payment}
            subtitle={t('payCorrection.subtitleTpl', {
              amount: formatIDR(chosen.payment.amount),
              from: methods.labelOf(chosen.payment.method, chosen.payment.custom_method_name),
            })}
            isCounted={chosen.was === 'locked'}
            onClose={() => choose(null)}
            onDone={() => {
              // The choice is cleared here because this sheet reports success by onDone alone. The
              // other one gets onChanged directly, and its choice is cleared through onClose.
              choose(null);
              props.onChanged();
            }}
          />
        ))}
    </SectionCard>
  );
}

function PaymentRow(props: {
  payment: RecentOrderPayment;
  first: boolean;
  label: string;
  debtor: string | undefined;
  /**
   * The first matching event in the audit list, so the order of that list decides which one is
   * told if a payment was corrected more than once.
   */
  correction?: OrderAuditEvent;
  labelOf: PaymentMethods['labelOf'];
  backLabel: string;
  /** Of what went back: for this there were no coins. */
  kept: number;
  /**
   * False leaves out the strip for the rounding only; kept is still taken off the amount that went
   * back.
   */
  saysKept: boolean;
  onCorrect?: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { payment, label, correction, kept } = props;
  // Stands apart from refunded: what was returned through the gateway has its own strip and is not
  // part of the other two.
  const { returned_minor: returned = 0 } = payment;
  const at = payment.processed_at;
  // Points are tested against undefined, so a payment of 0 points still says so. The other parts
  // drop out when they are empty.
  const about = [
    props.debtor,
    // Paid ahead, it may be from another day.
    payment.deposit ? dayTime(at, locale) : clockAt(at, locale),
    payment.deposit && t('slip.paidAhead'),
    payment.points !== undefined && t('txdetail.pointsTpl', { n: fmtCount(payment.points) }),
  ];
  // The strips split refunded into what was handed over and what was rounded. With refunded 10,050
  // and kept 50 they read −10,000 and −50; with 9,980 and −20 they read −10,000 and +20. Both add
  // up to refunded again.
  return (
    <View style={[styles.payment, !props.first && { borderTopWidth: 1, borderColor: theme.rowRule }]}>
      <View style={styles.row}>
        <View style={styles.texts}>
          <Text numberOfLines={1} style={styles.name}>
            {label}
          </Text>
          <MutedText style={styles.about}>{about.filter(Boolean).join(' · ')}</MutedText>
        </View>
        {props.onCorrect && (
          <GhostButton
            icon={I.Pencil}
            accessibilityLabel={t('payCorrection.ubahA11yTpl', { method: label })}
            onPress={props.onCorrect}
          >
            {t('payCorrection.ubah')}
          </GhostButton>
        )}
        <Text style={styles.amount}>{formatNumber(payment.amount)}</Text>
      </View>
      {payment.refunded > 0 && <Back label={props.backLabel} amount={payment.refunded - kept} />}
      {kept !== 0 && props.saysKept && <Back label={t('refundTenders.rounding')} amount={kept} />}
      {returned > 0 && <Back label={t('refundTenders.viaGateway')} amount={returned} />}
      {payment.late_shift_at && (
        <Text testID="txdetail-late-sale" style={[styles.about, { color: theme.tonesGold.fg }]}>
          {t('lateSale.orderTpl', { landed: dayTime(payment.late_shift_at, locale) })}
        </Text>
      )}
      {correction && (
        <MutedText style={styles.about}>
          {t('payCorrection.correctedTpl', {
            from: props.labelOf(correction.from_method ?? '', correction.from_name),
            time: clockAt(correction.occurred_at, locale),
            name: correction.actor_name ?? '—',
          })}
        </MutedText>
      )}
    </View>
  );
}

/**
 * The amount is seen from the customer's side of the till: positive means it went back and is
 * shown with a minus. The sign is written by hand, so the number is formatted without its own.
 */
function Back({ label, amount }: { label: string; amount: number }) {
  const { bg, fg } = useThemeOnly().tonesGold;
  return (
    <View style={[styles.strip, { backgroundColor: bg }]}>
      <Text style={[styles.stripText, { color: fg }]}>{label}</Text>
      <Text style={[styles.stripText, { color: fg }]}>
        {amount > 0 ? '−' : '+'}
        {formatNumber(Math.abs(amount))}
      </Text>
    </View>
  );
}

/**
 * The texts may shrink below their content, so a long method name is cut to one line instead of
 * pushing the button and the amount off the row.
 */
const styles = StyleSheet.create({
  payment: { gap: 6, paddingVertical: 8 },
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  about: { flexShrink: 1, fontSize: 13, lineHeight: 18, fontWeight: '500' },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  strip: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    paddingVertical: 6,
    paddingHorizontal: 10,
    borderRadius: 10,
  },
  stripText: { fontSize: 13, lineHeight: 18, fontWeight: '700', fontVariant: ['tabular-nums'] },
  locked: { flexDirection: 'row', alignItems: 'center', gap: 6 },
});
