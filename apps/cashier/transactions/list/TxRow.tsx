import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { RecentOrder } from '../../api/recentOrders';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { clockAt } from '../../kit/format/clock';
import { I, type IconComponent } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { StatusLabel } from '../../kit/settings/StatusLabel';
import { Rupiah } from '../../kit/text/Rupiah';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { type MethodFamily, methodFamily, orderTenderLabel, primaryMethod } from '../../payment/methodFamily';
import { groupOrderLines } from '../states/groupOrderLines';
import { txItemsSummary, txRowTypeLabel } from '../states/txCaption';
import { txRowState } from './txRowState';
import { ROW_HEIGHT, settledAt } from './txRows';

const ICONS: Record<MethodFamily, IconComponent> = {
  cash: I.Cash,
  qris: I.Qr,
  kartu: I.Card,
  ewallet: I.Wallet,
  transfer: I.Send,
  bon: I.Receipt,
  points: I.Sparkles,
  ayo: I.Calendar,
  other: I.Wallet,
};

/** One sale: what a guest would tell about it, and what became of it. */
export const TxRow = memo(function TxRow(props: {
  order: RecentOrder;
  selected: boolean;
  onPress: (id: string) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const { order, selected } = props;
  const FamilyIcon = ICONS[methodFamily(primaryMethod(order))];
  const state = txRowState(order, t);
  const about = [
    clockAt(settledAt(order), locale),
    txRowTypeLabel(order, t),
    order.split_from_order_number && t('tx.row.splitOfTpl', { order: order.split_from_order_number }),
    orderTenderLabel(order, t),
  ];
  const tone = state?.tone === 'gold' ? theme.tonesGold : theme.tonesRose;
  return (
    <View style={styles.place}>
      <Press
        selected={selected}
        onPress={() => props.onPress(order.id)}
        style={[
          styles.tile,
          { backgroundColor: theme.surface, boxShadow: theme.liftShadow },
          { borderColor: selected ? theme.chosen : theme.surface },
        ]}
      >
        <View style={[styles.icon, { backgroundColor: theme.chip }]}>
          <FamilyIcon size={18} color={theme.textSub} />
        </View>
        <View style={styles.texts}>
          <View style={styles.head}>
            <Text numberOfLines={1} style={styles.number}>
              {order.order_number}
            </Text>
            {order.customer_tier && order.customer_tier !== 'reguler' && (
              <I.Crown size={14} color={theme.tonesGold.fg} />
            )}
            <Text numberOfLines={1} style={[styles.items, { color: theme.textSub }]}>
              {txItemsSummary(groupOrderLines(order.lines))}
            </Text>
          </View>
          <Text numberOfLines={1} style={[styles.about, { color: theme.textMuted }]}>
            {about.filter(Boolean).join(' · ')}
          </Text>
        </View>
        <View style={styles.sum}>
          <Rupiah
            amount={order.grand_total}
            style={[
              styles.amount,
              state?.strike && { color: theme.textMuted, textDecorationLine: 'line-through' },
            ]}
          />
          {state && <StatusLabel size={12} label={state.label} dot={tone.border} color={tone.fg} />}
        </View>
      </Press>
    </View>
  );
});

const styles = StyleSheet.create({
  place: { height: ROW_HEIGHT, paddingBottom: 8 },
  tile: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 12,
    borderRadius: 16,
    borderWidth: 2,
  },
  icon: { width: 36, height: 36, borderRadius: 11, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1, minWidth: 0 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  number: { flexShrink: 0, fontSize: 15, lineHeight: 20, fontWeight: '700' },
  items: { flex: 1, fontSize: 14, lineHeight: 20 },
  about: { fontSize: 13, lineHeight: 18, fontVariant: ['tabular-nums'] },
  sum: { flexShrink: 0, alignItems: 'flex-end' },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
