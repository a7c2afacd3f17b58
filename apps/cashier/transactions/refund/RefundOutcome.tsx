/*
 * Shows the result of a booked refund: the money in large figures, the tenders it went back by,
 * and notes on what is left to settle. The tenders are worked out from the result and the order's
 * payments. If the refund paid out a debt, the customer's open total is fetched as well, and its
 * note appears once the answer is there.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { fetchDebts } from '../../api/customers/debts';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { AmountText } from '../../kit/pad/AmountText';
import { SubText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { usePaymentMethods } from '../../payment/usePaymentMethods';
import { NoteRow } from '../../shift/NoteRow';
import type { RefundResult } from '../api/orderReversals';
import { RefundLegs } from './RefundSums';
import { isByHand, paysOutDebt, refundTendersAfter } from './refundLegs';

/** Booked: what the cashier still has to hand over or send back, by hand. */
export function RefundOutcome(props: {
  /**
   * Takes only the fields it reads, so a caller needs no full order. Without a customer there is
   * no note on debt, and without a vertical none on exchanges.
   */
  order: Pick<RecentOrder, 'order_number' | 'payments' | 'voucher'> &
    Partial<Pick<RecentOrder, 'customer_id' | 'vertical'>>;
  result: Parameters<typeof refundTendersAfter>[0] & Pick<RefundResult, 'amount'>;
  onClose: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { order, result, onClose } = props;
  const way = refundTendersAfter(result, order);
  const cash = way.cash.handOver;
  // Vouchers are no money to hand over, so a refund that went back only as a voucher comes to 0
  // and shows no large amount.
  const money = addAmounts(way.legs.filter(({ method }) => method !== 'voucher').map(({ amount }) => amount));
  // Null keeps the hook from asking, and what is owed stays 0.
  const owed = useStillOwed(paysOutDebt(order, result) ? order.customer_id : null);
  // The large figure is the cash if there is any, otherwise the whole sum. Of 50.000 with 20.000
  // in cash it shows 20.000 and asks to hand that over; without cash it shows 50.000 as the total.
  const { labelOf } = usePaymentMethods();
  // A code that the till makes itself would ask for the same money once more.
  const noted = way.legs.filter((leg) => isByHand(leg) && leg.method !== 'qris_dynamic');
  // A set, so that two payments by the same method name it once in the note.
  const methods = new Set(noted.map(({ method }) => labelOf(method)));
  const notes = [
    ...(owed > 0 ? [t('refundLineSheet.stillOwesTpl', { amount: formatIDR(owed) })] : []),
    // Who only takes another size leaves that money here, and nobody sends it back.
    ...(order.vertical === 'retail' && methods.size > 0
      ? [t('refundLineSheet.exchangedTpl', { method: [...methods].join(', ') })]
      : []),
  ];
  return (
    <ButtonSheet
      onClose={onClose}
      title={t('refundLineSheet.done')}
      subtitle={`#${order.order_number}`}
      icon={I.Check}
      width={480}
      label={t('common.done')}
      onPress={onClose}
    >
      <View style={styles.body}>
        {money > 0 && (
          <View>
            <SubText style={styles.label}>
              {t(cash > 0 ? 'refundTenders.handOver' : 'refundLineSheet.total')}
            </SubText>
            <AmountText size={44}>{formatIDR(cash || money)}</AmountText>
          </View>
        )}
        <RefundLegs way={way} withCash={false} />
        {notes.map((note) => (
          <NoteRow key={note} tone={theme.tonesGold} icon={I.Info} text={note} />
        ))}
      </View>
    </ButtonSheet>
  );
}

/** What a customer owes now that the refund is booked. A copy of before may still have what it took off. */
function useStillOwed(customerId: string | null | undefined): number {
  // Stays 0 until the answer comes, and also when the request fails. The note is then missing, and
  // the rest of the sheet can be used as usual.
  const [owed, setOwed] = useState(0);
  useEffect(() => {
    if (!customerId) return;
    // The rejection is handled here because nothing else waits for this promise.
    fetchDebts(customerId).then(
      (known) => setOwed(known.open_total_amount_minor),
      () => undefined,
    );
  }, [customerId]);
  return owed;
}

const styles = StyleSheet.create({
  body: { gap: 16, paddingVertical: 4 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '500' },
});
