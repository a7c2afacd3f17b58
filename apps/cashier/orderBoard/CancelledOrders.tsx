/*
 * Lists today's cancelled orders with their place, number, age, reason and struck-out items. The
 * orders and their loading state come from the parent, and LoadFrame shows the skeleton, error or
 * empty state in place of the list. An order whose bill was called off can be opened again from
 * its card by somebody who may create orders.
 */
import { FlatList, StyleSheet, View } from 'react-native';
import type { RecentOrder } from '../api/transactions/recentOrders';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { elapsedMins, elapsedShort } from '../kit/format/orderAge';
import { I } from '../kit/icons/I';
import { LoadFrame } from '../kit/load/LoadFrame';
import { Pill } from '../kit/settings/Pill';
import { SkeletonRows } from '../kit/settings/SkeletonRows';
import { MutedText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useCan } from '../session/permissions/useCan';
import { summaryText } from '../transactions/detail/AuditEvents';
import { txItemsSummary } from '../transactions/states/txCaption';
import { BoardEmpty } from './BoardEmpty';
import type { useCancelledToday } from './useCancelledToday';
import { useOpenCalledOff } from './useOpenCalledOff';

/** What was given up today, and why. */
export function CancelledOrders(props: { today: ReturnType<typeof useCancelledToday>; now: number }) {
  const t = useT();
  // Loaded by the page and not here, because the count on the filter chip needs the same data even
  // while this list isn't shown.
  const { orders, state, savedAt, reload } = props.today;
  return (
    <LoadFrame
      testID="cancelled-orders"
      state={state}
      savedAt={savedAt}
      errorText={t('orders.loadError')}
      onRetry={() => void reload()}
      skeleton={<SkeletonRows rows={4} height={72} />}
      empty={<BoardEmpty filtered />}
      style={styles.frame}
    >
      <FlatList
        data={orders}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => <CancelledCard order={item} now={props.now} />}
        contentContainerStyle={styles.list}
      />
    </LoadFrame>
  );
}

function CancelledCard({ order, now }: { order: RecentOrder; now: number }) {
  const t = useT();
  const lang = useCurrentLang();
  const theme = useThemeOnly();
  // The same permission that the board's cards ask for before they offer payment.
  const maySell = useCan('sales.order.create');
  const { open, busy } = useOpenCalledOff();
  const { table_code: code, fulfillment_type, voided_at, voided_reason, lines } = order;
  // A table code wins over the way of fulfilment. An order with neither is named as 'dine_in'.
  const place = code ? t('order.tableTpl', { code }) : t(`fulfillment.${fulfillment_type ?? 'dine_in'}`);
  // Falsy without a reason, and then its line is left out.
  const why = voided_reason && summaryText(voided_reason, t);
  // `as const` keeps the literal type that the text style asks for; a plain string wouldn't fit
  // it.
  const gone = { color: theme.textMuted, textDecorationLine: 'line-through' as const };
  // The age counts from when the order was voided, not from when it was placed, and is left out
  // without that time. The button needs both bill_called_off and the permission, and stays
  // disabled while the opening is under way, so a second press can't start it again.
  return (
    <View style={[styles.card, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}>
      <View style={styles.head}>
        <Text style={styles.title}>{`${place} · ${order.order_number}`}</Text>
        {voided_at && (
          <MutedText style={styles.detail}>{elapsedShort(elapsedMins(voided_at, now), t)}</MutedText>
        )}
        <Pill tone="danger">{t('kitchenState.cancelled')}</Pill>
      </View>
      {why && <Text style={styles.detail}>{why}</Text>}
      <Text style={[styles.detail, gone]}>{txItemsSummary(lines, lang)}</Text>
      {order.bill_called_off && maySell && (
        <GhostButton
          icon={I.RotateCcw}
          disabled={busy}
          onPress={() => void open(order.id)}
          style={styles.again}
        >
          {t('titipanBoard.notCalledOff')}
        </GhostButton>
      )}
    </View>
  );
}

/**
 * The title takes the free width of the head, which pushes the age and the pill to the right.
 */
const styles = StyleSheet.create({
  frame: { flex: 1, minHeight: 0 },
  list: { gap: 8, paddingBottom: 24 },
  card: { gap: 4, padding: 14, borderRadius: 16 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flex: 1, fontSize: 16, lineHeight: 20, fontWeight: '700' },
  again: { alignSelf: 'flex-start', marginTop: 4 },
  detail: { fontSize: 14, lineHeight: 20, fontWeight: '500' },
});
