/*
 * Draws the head of a transaction: number, state badge, total, then lines of small facts. It holds
 * no state and asks for nothing; it all comes from the order and an optional cashier name. Each
 * line of facts is built as a list whose empty parts are dropped before joining, so a missing fact
 * leaves no stray dot.
 */
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import { StyleSheet, View } from 'react-native';
import { soldAt, soldElsewhere } from '../../api/outlet/soldAt';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { outletDayTime } from '../../kit/format/days';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { FittedAmount } from '../../payment/FittedAmount';
import { orderTenderLabel } from '../../payment/methodFamily';
import { txNotaLabel, txRowTypeLabel } from '../states/txCaption';
import { txHeadTag } from '../states/txState';

/** Even the narrowest phone has it. */
const AMOUNT_ROOM = 300;

/** Which sale it is, what became of it and what it came to. */
export function TxHero(props: { order: RecentOrder; cashier?: string }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { order, cashier } = props;
  const tag = txHeadTag(order);
  // The tone picks a pair of theme colours, so a new tone from txHeadTag needs an entry here, or
  // there is nothing to destructure.
  const { bg, fg } = {
    steel: theme.tonesSteel,
    gold: theme.tonesGold,
    rose: theme.tonesRose,
    green: theme.tonesGreen,
  }[tag.tone];
  // An order that is not closed yet shows when it was opened. The time is told at the offset of
  // the outlet that soldAt gives, not of this device.
  const facts = [
    outletDayTime(order.closed_at ?? order.opened_at, utcOffsetOf(soldAt(order)), locale),
    orderTenderLabel(order, t),
    cashier && t('paysheet.paper.cashierTpl', { name: cashier }),
  ];
  // Without a driver name no driver text is made. With recipient and phone alone the line reads
  // "recipient · phone"; with none of the four it is empty and not drawn.
  const { delivery_recipient, delivery_phone, delivery_address, driver_name: name } = order;
  const driver = name && t('txdetail.driverTpl', { name });
  const delivery = [delivery_recipient, delivery_phone, delivery_address, driver].filter(Boolean).join(' · ');
  return (
    <View style={styles.hero}>
      <View style={styles.head}>
        <Text style={styles.number}>#{order.order_number}</Text>
        <Text style={[styles.state, { backgroundColor: bg, color: fg }]}>{t(tag.labelKey)}</Text>
      </View>
      <FittedAmount
        amount={order.grand_total}
        size={38}
        lineHeight={48}
        room={AMOUNT_ROOM}
        symbolColor={theme.textMuted}
      />
      <SubText style={styles.facts}>
        {[soldElsewhere(order), txNotaLabel(order), txRowTypeLabel(order, t)].filter(Boolean).join(' · ')}
      </SubText>
      {delivery !== '' && <SubText style={styles.facts}>{delivery}</SubText>}
      <MutedText style={styles.facts}>{facts.filter(Boolean).join(' · ')}</MutedText>
    </View>
  );
}

/**
 * On iOS a Text cuts its background to the rounded corners only with overflow hidden.
 */
const styles = StyleSheet.create({
  hero: { gap: 2 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  number: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  state: {
    paddingHorizontal: 9,
    borderRadius: 12,
    overflow: 'hidden',
    fontSize: 12.5,
    lineHeight: 24,
    fontWeight: '700',
  },
  facts: { fontSize: 14, lineHeight: 20, fontWeight: '500' },
});
