/*
 * Fetches the served tickets of an outlet, groups them into orders and lets each order be put back
 * on the board. The raw rows are the only state: names, grouping and ages are worked out again on
 * each render. Restoring takes the order off the list at once and fetches the list again if the
 * caller says it failed.
 */
import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import { useCallback, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { fetchServedTickets } from '../../api/kitchen/kitchenBoard';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Spinner } from '../../kit/motion/Spinner';
import { KText } from '../../kit/text/KText';
import { useKitchenTokens } from '../../kit/theme/kitchenTokens';
import { ageMinute } from '../board/boardModel';
import { type RiwayatOrder, riwayatOrders } from '../board/riwayatOrders';
import { recipientText, whoLabel } from '../card/roundIdentity';
import { useDishNames } from '../useDishNames';
import { DishesText } from './DishesText';

/** What went out within the last hour, in case it went out too early. */
export function KitchenRiwayatSheet(props: {
  outletId: string;
  /**
   * Used for grouping only, not for the fetch: another station needs no new request.
   */
  station: string;
  now: number;
  /**
   * Should answer false on failure rather than reject: a rejection would skip the reload, and the
   * order would stay off the list.
   */
  onRestore: (order: RiwayatOrder) => Promise<boolean>;
  onClose: () => void;
}) {
  const t = useT();
  const tokens = useKitchenTokens();
  const named = useDishNames();
  // Null while loading, 'failed' after an error, otherwise the rows. An empty array is a real
  // answer and gets its own text.
  const [rows, setRows] = useState<readonly KitchenTicketRow[] | 'failed' | null>(null);
  const load = useCallback(() => {
    // Retrying after an error goes back to the spinner, while a list already on screen stays there
    // until the new one arrives.
    setRows((known) => (known === 'failed' ? null : known));
    fetchServedTickets(props.outletId).then(setRows, () => setRows('failed'));
  }, [props.outletId]);
  // Runs on opening and again when the outlet changes, as only then load is a new function.
  useEffect(load, [load]);

  const restore = async (order: RiwayatOrder) => {
    // Matched by item, since the state holds rows, not orders: restoring an order with items a and
    // b leaves only c of a, b and c.
    const taken = new Set(order.lines.map(({ item_id }) => item_id));
    // Filters the latest rows, so two orders restored shortly after each other both stay away.
    setRows((known) => (Array.isArray(known) ? known.filter(({ item_id }) => !taken.has(item_id)) : known));
    if (!(await props.onRestore(order))) load();
  };
  const orders = Array.isArray(rows) ? riwayatOrders(named(rows), props.now, props.station) : [];
  return (
    <ModalSheet title={t('kitchenMode.served')} icon={I.History} width={640} onClose={props.onClose}>
      {rows === null && <Spinner size={28} color={tokens.ink2} />}
      {rows === 'failed' && (
        <View style={styles.failed}>
          <KText style={[styles.text, { color: tokens.ink2 }]}>{t('kitchenMode.riwayat.failed')}</KText>
          <GhostButton icon={I.Refresh} onPress={load}>
            {t('kitchenMode.riwayat.retry')}
          </GhostButton>
        </View>
      )}
      {Array.isArray(rows) && orders.length === 0 && (
        <KText style={[styles.text, { color: tokens.ink2 }]}>{t('kitchenMode.riwayat.empty')}</KText>
      )}
      {orders.map((order, at) => {
        const who = whoLabel(t, order);
        // Below one minute the text is "just now" instead of a count; 7 gives the text with m set
        // to 7.
        const minutes = ageMinute(props.now - order.servedAtMs);
        return (
          <View
            key={order.orderId}
            style={[styles.row, at > 0 && { borderTopWidth: 1, borderColor: tokens.line }]}
          >
            <View style={styles.words}>
              <KText style={styles.who}>{who}</KText>
              <KText style={[styles.text, { color: tokens.ink2 }]}>
                {[
                  order.orderNumber,
                  ...(order.tableCode ? [] : [recipientText(t, order)]),
                  minutes < 1
                    ? t('kitchenMode.riwayat.servedNow')
                    : t('kitchenMode.riwayat.servedAgo', { m: minutes }),
                ].join(' · ')}
              </KText>
              <DishesText lines={order.lines} />
            </View>
            <GhostButton
              icon={I.RotateCcw}
              accessibilityLabel={`${t('kitchenMode.riwayat.restore')} · ${who}`}
              onPress={() => void restore(order)}
            >
              {t('kitchenMode.riwayat.restore')}
            </GhostButton>
          </View>
        );
      })}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 12 },
  words: { flex: 1, minWidth: 0, gap: 2 },
  who: { fontSize: 19, lineHeight: 25, fontWeight: '700' },
  text: { fontSize: 15, lineHeight: 21 },
  failed: { gap: 12, alignItems: 'flex-start' },
});
