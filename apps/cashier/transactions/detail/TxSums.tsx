/*
 * Breaks an order down from subtotal to total, with taxes already inside the prices listed after
 * it. Figures come from the promo totals if there are any, the receipt's before the order's, and
 * otherwise from the order's own fields. All rows between subtotal and total are collected in one
 * list, emptied of zeros and drawn by BreakdownRow. It works before the receipt has come; the rows
 * then just get more exact once it is there.
 */
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type { ApiReceipt } from '@meradin/wire/payment/receipts';
import { StyleSheet, View } from 'react-native';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { taxCodeLabel } from '../../i18n/taxLabels';
import { Rupiah } from '../../kit/text/Rupiah';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { tipName } from '../../payment/tip/tipName';

/** From the order to its total. The receipt, once it has come, names the taxes. */
export function TxSums({ order, receipt }: { order: RecentOrder; receipt: ApiReceipt | null }) {
  const t = useT();
  const locale = useLocale();
  // As its guests were told it, with each offer by its name.
  const told = receipt?.promo_totals ?? order.promo_totals;
  // Only taxes added on top belong between subtotal and total; included ones would be counted
  // twice there. Without promo totals the receipt's tax lines are used, and without a receipt one
  // row with the order's whole tax.
  const taxes = told
    ? told.taxes.flatMap(({ code: label, included, amount_minor: amount }) =>
        included ? [] : { label, amount },
      )
    : (receipt?.tax_lines ?? [{ label: t('txdetail.tax'), amount: order.tax_total }]);
  const offers = told?.promotions ?? [];
  // Everything the order itself can account for, without delivery. For a closed order with no fee
  // on a receipt, the gap to the total is the delivery: 100,000 − 10,000 discount + 5,000 service
  // + 9,500 tax makes 104,500, so a total of 114,500 leaves 10,000.
  const known =
    order.subtotal -
    order.discount_total +
    order.service_charge_total +
    order.tax_total +
    order.tip_amount +
    order.rounding_adjustment;
  // The order here is the order on screen. Discounts are turned negative so that the rows can be
  // added up by eye. A discount of 0 becomes −0, which still equals 0 and is filtered out like the
  // other empty rows.
  const between = [
    ...offers.map(({ name_localized, amount_gross_minor }) => ({
      label: pickLocalized(name_localized, locale, t('promo.tab')),
      amount: -amount_gross_minor,
      tone: 'discount' as const,
    })),
    {
      label: told?.manual_discount_name ?? t('totals.discount'),
      amount: -(told?.manual_discount_minor ?? order.discount_total),
      tone: 'discount' as const,
    },
    { label: t('totals.service'), amount: order.service_charge_total },
    ...taxes.map(({ label, amount }) => ({ label: taxCodeLabel(label, t), amount })),
    {
      label: tipName({ tipFor: order.tip_staff?.name }, t),
      amount: order.tip_amount,
    },
    // Of what is still open, nothing but its total is known for certain.
    {
      label: t('totals.delivery'),
      amount: receipt?.delivery_fee_minor ?? (order.status === 'closed' ? order.grand_total - known : 0),
    },
    { label: t('totals.rounding'), amount: order.rounding_adjustment },
  ].filter(({ amount }) => amount !== 0);
  // With nothing in between, the subtotal would only repeat the total, so it is left out and a
  // plain order shows a single sum.
  return (
    <View>
      {between.length > 0 && (
        <BreakdownRow label={t('totals.subtotal')} amount={told?.subtotal_minor ?? order.subtotal} />
      )}
      {between.map((row, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two offers may have the same name
        <BreakdownRow key={at} {...row} />
      ))}
      <BreakdownRow bold label={t('totals.total')} amount={order.grand_total} />
      {!!order.left_unpaid_minor && (
        <BreakdownRow label={t('members.unpaid')} amount={order.left_unpaid_minor} />
      )}
      {told?.taxes
        .filter(({ included }) => included)
        .map(({ code, amount_minor: amount }) => (
          <BreakdownRow
            key={code}
            label={t('promo.sums.taxWithinTpl', { tax: taxCodeLabel(code, t) })}
            amount={amount}
          />
        ))}
    </View>
  );
}

function BreakdownRow(props: { label: string; amount: number; bold?: boolean; tone?: 'discount' }) {
  const theme = useThemeOnly();
  // A tone wins over bold, and a row with neither gets the quieter text colour.
  const color = props.tone ? theme.tonesGreen.fg : props.bold ? theme.text : theme.textSub;
  return (
    <View style={styles.row}>
      <Text numberOfLines={1} style={[styles.label, props.bold && styles.bold, { color }]}>
        {props.label}
      </Text>
      <Rupiah amount={props.amount} style={[styles.amount, props.bold && styles.bold, { color }]} />
    </View>
  );
}

/**
 * The bold style comes after label and amount in the style lists, so its size, line height and
 * weight replace theirs.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 24,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  label: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: '500' },
  amount: { fontSize: 14, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
  bold: { fontSize: 16, lineHeight: 28, fontWeight: '700' },
});
