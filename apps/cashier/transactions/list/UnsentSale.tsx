import { ScrollView, StyleSheet, View } from 'react-native';
import type { RecentOrder } from '../../api/recentOrders';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { dataTime } from '../../kit/format/days';
import { I } from '../../kit/icons/I';
import { Rupiah } from '../../kit/text/Rupiah';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { orderTenderLabel } from '../../payment/methodFamily';
import { openView } from '../../shell/currentView';
import { NoteRow } from '../../shift/NoteRow';
import { ReceiptFoot } from '../detail/ReceiptFoot';
import { txRowTypeLabel } from '../states/txCaption';
import { lineQtyLabel } from '../states/txLine';

/** A sale that the server doesn't have: what is known of it, and where it waits. */
export function UnsentSale({ order }: { order: RecentOrder }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const about = [dataTime(order.opened_at, locale), txRowTypeLabel(order, t), orderTenderLabel(order, t)];
  return (
    <View style={[styles.page, { backgroundColor: theme.surface }]}>
      <ScrollView style={styles.page} contentContainerStyle={styles.sale}>
        <View>
          <Text style={styles.number}>{order.order_number}</Text>
          <Rupiah amount={order.grand_total} style={styles.total} />
          <Text style={[styles.about, { color: theme.textMuted }]}>{about.filter(Boolean).join(' · ')}</Text>
        </View>
        <NoteRow tone={theme.tonesGold} icon={I.CloudOff} text={t('tx.unsent.hint')} />
        <View>
          {order.lines.map((line) => (
            <View key={line.id} style={styles.line}>
              <Text style={[styles.quantity, { color: theme.textMuted }]}>{lineQtyLabel(line)}</Text>
              <Text style={styles.name}>{line.name}</Text>
              <Rupiah amount={line.line_total} style={styles.amount} />
            </View>
          ))}
        </View>
        <GhostButton icon={I.Refresh} onPress={() => openView('sinkron')}>
          {t('tx.unsent.openQueue')}
        </GhostButton>
      </ScrollView>
      <ReceiptFoot order={order} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  sale: { padding: 16, gap: 16 },
  number: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  total: { fontSize: 32, lineHeight: 42, fontWeight: '800', fontVariant: ['tabular-nums'] },
  about: { fontSize: 14, lineHeight: 20 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 40 },
  quantity: { minWidth: 28, fontSize: 15, lineHeight: 20, fontVariant: ['tabular-nums'] },
  name: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
});
