/*
 * Draws the open bill of one table: the sum due and the guest's name on the left, the time and the
 * number of items on the right. Sum and cart come from useBillFacts, and the texts about time are
 * worked out from opened_at while rendering. Nothing is stored here.
 */
import { cartItemCount } from '@meradin/domain/bill/billLine';
import { StyleSheet, View } from 'react-native';
import type { ActiveTab } from '../../api/bills/tabsView';
import { clockNow } from '../../api/http/serverClock';
import { BillAge } from '../../bills/BillAge';
import { useBillFacts } from '../../bills/useBillFacts';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { clockAt } from '../../kit/format/clock';
import { elapsedMins, elapsedShort, stalenessFromMinutes } from '../../kit/format/orderAge';
import { Rupiah } from '../../kit/text/Rupiah';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { tableElapsedTone } from '../states/tableElapsedTone';

/** What the guests owe, and how long they have been sitting there. */
export function BillAtTable({ bill }: { bill: ActiveTab }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { cart, due } = useBillFacts(bill);
  // Read once, so that the minutes and their colour are worked out from the same moment.
  const now = clockNow();
  const minutes = elapsedMins(bill.opened_at, now);
  // The keys are the tones that tableElapsedTone returns; a new tone there needs an ink here.
  const inks = { muted: theme.textSub, gold: theme.tonesGold.fg, rose: theme.tonesRose.fg };
  const since = t('tables.sinceTpl', { time: clockAt(bill.opened_at, locale) });
  // The short elapsed time is drawn only while the bill counts as fresh. The opening time and the
  // item count stay, and BillAge gets opened_at in both cases.
  return (
    <View>
      <View style={styles.bill}>
        <View style={styles.sum}>
          <Rupiah amount={due} style={styles.due} />
          {cart.customerName !== '' && (
            <SubText numberOfLines={1} style={styles.about}>
              {cart.customerName}
            </SubText>
          )}
        </View>
        <View style={styles.time}>
          {stalenessFromMinutes(minutes) === 'fresh' && (
            <Text style={[styles.elapsed, { color: inks[tableElapsedTone(bill.opened_at, now)] }]}>
              {elapsedShort(minutes, t)}
            </Text>
          )}
          <MutedText style={styles.about}>
            {`${since} · ${t('order.itemCountTpl', { n: cartItemCount(cart.order) })}`}
          </MutedText>
        </View>
      </View>
      <BillAge since={bill.opened_at} />
    </View>
  );
}

/**
 * The sum may shrink to nothing, so a long name is cut off instead of pushing the time out of the
 * row.
 */
const styles = StyleSheet.create({
  bill: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  sum: { flexShrink: 1, minWidth: 0 },
  due: { fontSize: 32, lineHeight: 38, fontWeight: '800', fontVariant: ['tabular-nums'] },
  time: { alignItems: 'flex-end' },
  elapsed: { fontSize: 14, lineHeight: 20, fontWeight: '700' },
  about: { fontSize: 13, lineHeight: 18, fontVariant: ['tabular-nums'] },
});
