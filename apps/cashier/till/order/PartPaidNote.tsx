import { StyleSheet, View } from 'react-native';
import { useActiveTabs } from '../../api/bills/tabs';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { paidSoFar } from '../../bills/paidSoFar';
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { amountOf } from '../../payment/tenders';
import { requestSalesOf } from '../../shell/serviceRequests';
import { partsInHand, useMoneyInHand } from '../../submit/moneyInHand';
import { useAhead } from '../place/useAhead';

/** What guests have paid of their order before the rest, and what others paid for theirs and took off the bill. */
export function PartPaidNote() {
  const t = useT();
  const { bg, fg } = useThemeOnly().tonesGreen;
  useMoneyInHand();
  const ahead = useAhead();
  const paid = useCart((cart) =>
    paidSoFar((ahead ?? cart).paidToDate + amountOf(partsInHand(cart)), cart.qrisArrived, t),
  );
  const orderId = useCart((cart) => cart.orderId);
  const bills = useActiveTabs(useTillPairing()?.outletId);
  const bill = orderId ? bills?.find(({ id }) => id === resolveOrderId(orderId)) : undefined;
  const byOthers = bill?.split_paid_total_minor ?? 0;
  if (!paid && byOthers === 0) return null;
  const notes = [paid, byOthers > 0 && t('split.othersPaidTpl', { amount: fmtIDR(byOthers) })];
  return (
    <View testID="order-part-paid" style={[styles.strip, { backgroundColor: bg }]}>
      <I.Check size={18} color={fg} />
      <Text numberOfLines={1} style={[styles.text, { color: fg }]}>
        {notes.filter(Boolean).join(' · ')}
      </Text>
      {bill && bill.paid_to_date_minor > 0 && (
        <Press
          reach={8}
          style={styles.end}
          label={t('titipanBoard.payments')}
          onPress={() => requestSalesOf(`#${bill.order_number}`, false)}
        >
          <Text style={[styles.text, styles.change, { color: fg }]}>{t('payCorrection.ubah')}</Text>
        </Press>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  strip: {
    height: 36,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    marginHorizontal: 16,
    marginBottom: 8,
    paddingHorizontal: 14,
    borderRadius: 14,
  },
  text: { flexShrink: 1, fontSize: 14, lineHeight: 18, fontWeight: '600' },
  end: { marginLeft: 'auto' },
  change: { textDecorationLine: 'underline' },
});
