/*
 * Shows a sale that so far exists on the till alone, built from the same parts as the detail of a
 * sent one: hero, grouped lines, sums and foot. It works from the given order and fetches nothing
 * itself. In place of actions that change the sale it has a hint and a button that leads to the
 * view where the queue is.
 */
import { StyleSheet, View } from 'react-native';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { openView } from '../../shell/currentView';
import { NoteRow } from '../../shift/NoteRow';
import { ReceiptFoot } from '../detail/ReceiptFoot';
import { SoldLineRow } from '../detail/SoldLineRow';
import { TxDetailScroll } from '../detail/TxDetailScroll';
import { TxHero } from '../detail/TxHero';
import { TxSums } from '../detail/TxSums';
import { groupOrderLines } from '../states/groupOrderLines';

/** A sale that the server doesn't have: what is known of it, and where it waits. */
export function UnsentSale({ order }: { order: RecentOrder }) {
  const t = useT();
  const theme = useThemeOnly();
  // There is no receipt to hand to the sums, hence the null. The foot stands outside the scroll,
  // so it stays in sight however many lines were sold.
  return (
    <View style={[styles.page, { backgroundColor: theme.surface }]}>
      <TxDetailScroll>
        <TxHero order={order} />
        <NoteRow tone={theme.tonesGold} icon={I.CloudOff} text={t('tx.unsent.hint')} />
        <View>
          {groupOrderLines(order.lines).map((line, at) => (
            <SoldLineRow key={line.id} line={line} first={at === 0} />
          ))}
        </View>
        <TxSums order={order} receipt={null} />
        <GhostButton icon={I.Refresh} onPress={() => openView('sinkron')}>
          {t('tx.unsent.openQueue')}
        </GhostButton>
      </TxDetailScroll>
      <ReceiptFoot order={order} />
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1 } });
