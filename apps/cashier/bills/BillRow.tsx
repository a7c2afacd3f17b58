import { cartItemCount } from '@meradin/domain/bill/billLine';
import { StyleSheet, View } from 'react-native';
import type { ActiveTab } from '../api/bills/tabsView';
import { cartIdentity } from '../cart/cartIdentity';
import { useLocale, useT } from '../i18n/I18nProvider';
import { clockAt } from '../kit/format/clock';
import { fmtIDR } from '../kit/format/money';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { MutedText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { calledAs } from '../payment/calledAs';
import { BillAge } from './BillAge';
import { orderSourceBadge } from './orderSource';
import { paidSoFar } from './paidSoFar';
import { useBillFacts } from './useBillFacts';

interface BillRowProps {
  bill: ActiveTab;
  isFirst: boolean;
  /** Among bills of one table only their numbers and names tell them apart. */
  sharesTable?: boolean;
  /** Where several can be chosen. */
  selected?: boolean;
  /** It was open when the list was. */
  isGone?: boolean;
  onPress: () => void;
}

/** An open bill in a list: whose it is, since when, and what is still due. */
export function BillRow({
  bill,
  isFirst,
  sharesTable = false,
  selected,
  isGone = false,
  onPress,
}: BillRowProps) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { cart, due } = useBillFacts(bill);
  const paid = paidSoFar(cart.paidToDate, cart.qrisArrived, t);
  const taker = orderSourceBadge(bill.source, bill.waiter_name, t);
  const since = [
    ...(taker ? [taker.label] : []),
    clockAt(bill.opened_at, locale),
    t('order.itemCountTpl', { n: cartItemCount(cart.order) }),
  ];
  const title = sharesTable
    ? [bill.order_number, cart.customerName].filter(Boolean).join(' · ')
    : cartIdentity({ ...cart, orderNumber: null }, t);
  // Whoever comes to pay may know only the number that they were called by.
  const called = calledAs(
    { kitchenNumber: bill.kitchen_number, tableCode: bill.table_code ?? undefined },
    bill.order_number,
    t,
  );
  const about = sharesTable ? since : [bill.order_number, called, ...since].filter(Boolean);
  return (
    <Press
      label={`${title}, ${fmtIDR(due)}`}
      role={selected === undefined ? 'button' : 'checkbox'}
      checked={selected}
      disabled={isGone}
      onPress={onPress}
      style={[styles.row, !isFirst && { borderTopWidth: 1, borderColor: theme.rowRule }]}
    >
      <View style={styles.texts}>
        <Text numberOfLines={1} style={[styles.title, isGone && { color: theme.textMuted }]}>
          {title}
        </Text>
        <MutedText style={styles.about}>{isGone ? t('activeTabs.gone') : about.join(' · ')}</MutedText>
        {!isGone && <BillAge since={bill.opened_at} />}
        {!isGone && paid && <Text style={[styles.about, { color: theme.tonesGreen.fg }]}>{paid}</Text>}
      </View>
      {!isGone && <Text style={styles.due}>{fmtIDR(due)}</Text>}
      {isGone ? null : selected === undefined ? (
        <I.Chevron size={18} color={theme.textMuted} />
      ) : (
        <View
          style={[
            styles.box,
            selected
              ? { backgroundColor: theme.chosen, borderColor: theme.chosen }
              : { borderColor: theme.chipBorder },
          ]}
        >
          {selected && <I.Check size={16} color={theme.onChosen} />}
        </View>
      )}
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 8 },
  texts: { flex: 1, gap: 2 },
  title: { fontSize: 15, lineHeight: 19, fontWeight: '700' },
  about: { fontSize: 13, lineHeight: 18 },
  box: {
    width: 24,
    height: 24,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 8,
    borderWidth: 1.5,
  },
  due: { fontSize: 15, lineHeight: 19, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
