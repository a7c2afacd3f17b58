/*
 * Lists the order lines that were given back, with their money, and one closing row for whatever
 * the lines do not explain. The refunds are read through useOrderRead, narrowed to those with
 * lines, and turned into rows by givenBack. The closing row is the difference between the money of
 * those refunds and the sum of the rows, so the section always adds up to what went back.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { formatNumber } from '@meradin/domain/money/formatIDR';
import { refundLinesBackMinor } from '@meradin/domain/refund/refundLinesBack';
import { StyleSheet, View } from 'react-native';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import type { AppLang } from '../../i18n/lang';
import type { Translate } from '../../i18n/translate';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { listOrderRefunds, type OrderRefund } from '../api/orderReversals';
import { txQtyText } from '../states/quantityText';
import { displayLineName, lineQtyLabel } from '../states/txLine';
import { SectionCard } from './SectionCard';
import { useOrderRead } from './useOrderRead';

/**
 * A hook may not be skipped, so an order without refunds is read with this instead and costs no
 * request. It lives outside the component to stay the same function on each render.
 */
const readNothing = async (): Promise<OrderRefund[]> => [];

/** Which lines of the order went back. What was refunded by amount stands with its payment. */
export function TxRefunds({ order }: { order: RecentOrder }) {
  const t = useT();
  const lang = useCurrentLang();
  const theme = useThemeOnly();
  const { data } = useOrderRead(order, order.refund_count > 0 ? listOrderRefunds : readNothing);
  // Refunds by amount have no lines and must be left out here already, or their money would end up
  // in the rest below.
  const byLine = data?.filter((refund) => refund.lines.length > 0) ?? [];
  const lines = byLine.flatMap((refund) => givenBack(refund, order, lang, t));
  if (lines.length === 0) return null;
  // Rounding is taken off first. A refund of 30,050 with 50 rounded counts as 30,000; if its lines
  // come to 28,000, the rest is 2,000 and shown as −2,000. Lines of 30,050 would leave −50, shown
  // as +50.
  const wentBack = addAmounts(
    byLine.map(({ amount, cash_rounding_minor = 0 }) => amount - cash_rounding_minor),
  );
  const rest = wentBack - addAmounts(lines.map(({ amount }) => amount));
  const color = theme.tonesRose.fg;
  return (
    <SectionCard label={t('txdetail.refunds')}>
      {lines.map(({ key, name, amount }) => (
        <View key={key} style={styles.row}>
          <Text style={[styles.name, { color }]}>{name}</Text>
          <Text style={[styles.amount, { color }]}>
            {amount > 0 && '−'}
            {formatNumber(amount)}
          </Text>
        </View>
      ))}
      {rest !== 0 && (
        <View style={styles.row}>
          <MutedText style={styles.rest}>
            {t(
              order.delivery_fee_minor
                ? 'txdetail.refundDeliveryRest'
                : order.tip_amount > 0
                  ? 'txdetail.refundTipRounding'
                  : 'totals.rounding',
            )}
          </MutedText>
          <MutedText style={styles.rest}>
            {rest > 0 ? '−' : '+'}
            {formatNumber(Math.abs(rest))}
          </MutedText>
        </View>
      )}
    </SectionCard>
  );
}

/**
 * Makes the rows of one refund. The amounts in back are matched to the lines by position, so the
 * lines must not be reordered or filtered before this.
 */
function givenBack(refund: OrderRefund, order: RecentOrder, lang: AppLang, t: Translate) {
  const back = refundLinesBackMinor(refund);
  return refund.lines.map(({ order_item_id: id, quantity }, at) => {
    // A line not found on the order still gets a row, under a plain name, so that its money is not
    // lost from the sum.
    const line = order.lines.find((sold) => sold.id === id);
    const name = line ? displayLineName(line, lang) : 'Item';
    // Part of a wash has no weight of its own.
    const counted =
      line && !line.measured_grams ? lineQtyLabel({ ...line, quantity }) : `${txQtyText(quantity)}×`;
    // For a rental the quantity is minutes, so this wins over the count.
    const much = line?.rental_minutes ? t('rental.minutesTpl', { n: quantity }) : counted;
    // The same item can go back in several refunds, so its id alone would not be a unique key.
    return {
      key: `${refund.id} ${id}`,
      // It came back before, and now the rest of its money did.
      name: Number(quantity) > 0 ? `${much} ${name}` : name,
      amount: back[at]!,
    };
  });
}

const styles = StyleSheet.create({
  row: {
    minHeight: 32,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  name: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  rest: { fontSize: 14, lineHeight: 20, fontWeight: '500', fontVariant: ['tabular-nums'] },
});
