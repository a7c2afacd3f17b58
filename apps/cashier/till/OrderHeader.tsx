/*
 * Shows whose order is on the till, with the actions that concern all of it. The title and the
 * move button lead to the table sheet and work only while the cart has a table. Clearing happens
 * at once, and a toast offers to take it back for 6 seconds; the cart's epoch ties that offer to
 * the very cart that was emptied.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { changeCart, getCart, swapCart, useCart } from './cartStore';
import { orderTitle } from './orderTitle';
import { openSheet } from './sheets';

/** Whose order it is, and what can be done with it as a whole. */
export function OrderHeader({ compact }: { compact: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  const clear = useClearOrder();
  const title = useCart((cart) => orderTitle(cart, t));
  const table = useCart((cart) => cart.table);
  // An order that has an id can't be cleared from here, and one without lines has nothing to
  // clear.
  const canClear = useCart((cart) => cart.orderId === null && cart.order.length > 0);
  return (
    <View style={styles.header}>
      <View style={styles.who}>
        <Text style={[styles.kicker, { color: theme.textMuted }]}>{t('order.title')}</Text>
        <Press
          label={t('order.editWho', { title })}
          disabled={!table}
          onPress={moveTable}
          reach={{ top: 18, bottom: 4, right: 8 }}
          style={styles.identity}
        >
          <Text role="heading" numberOfLines={1} style={styles.title}>
            {title}
          </Text>
          {table && <I.Pencil size={16} color={theme.textMuted} />}
        </Press>
      </View>
      {table && (
        <Press
          label={t('order.moveTable')}
          onPress={moveTable}
          style={[styles.action, compact && styles.icon]}
        >
          <I.Swap size={compact ? 20 : 18} color={theme.textSub} />
          {!compact && (
            <Text style={[styles.actionLabel, { color: theme.textSub }]}>{t('sellCart.move')}</Text>
          )}
        </Press>
      )}
      {canClear && (
        <Press label={t('order.clear')} onPress={clear} style={styles.edge}>
          <I.Trash color={theme.textSub} />
        </Press>
      )}
    </View>
  );
}

/**
 * Needs nothing from a render, so it stands outside and serves both the title and the move button.
 */
const moveTable = () => openSheet({ kind: 'table' });

/** A question before each clearing would be in the way; a slip is taken back instead. */
function useClearOrder() {
  const t = useT();
  const toast = useToast();
  return () => {
    const { order, orderType } = getCart();
    // Has to be taken before `swapCart`; afterwards `getCart` returns the emptied cart and there
    // would be nothing to bring back.
    const before = getCart();
    // The order type is the one thing passed on, so the next order starts with the same type.
    swapCart({ orderType });
    // Read after the swap, so that it is the epoch of the emptied cart and not of the one in
    // `before`.
    const { epoch } = getCart();
    toast.show(t('order.cleared'), {
      ms: 6000,
      action: {
        label: t('order.undo'),
        // Restores only while the cart has the same epoch and no lines. If it was emptied at epoch
        // 8 and a line has been added since, or the epoch is now 9, `now` comes back unchanged and
        // the newer order isn't overwritten. `epoch` stands last so that it wins over the older
        // one inside `before`.
        onPress: () =>
          changeCart((now) => (now.epoch === epoch && !now.order.length ? { ...before, order, epoch } : now)),
      },
    });
  };
}

const styles = StyleSheet.create({
  header: {
    height: 60,
    flexShrink: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 16,
  },
  who: { flex: 1, minWidth: 0 },
  kicker: { fontSize: 12, lineHeight: 16, fontWeight: '600' },
  identity: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start', gap: 7, maxWidth: '100%' },
  action: { height: 44, flexDirection: 'row', alignItems: 'center', gap: 6, paddingHorizontal: 10 },
  actionLabel: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  icon: { width: 44, justifyContent: 'center', paddingHorizontal: 0 },
  title: { flexShrink: 1, fontSize: 18, lineHeight: 22, fontWeight: '700' },
  edge: { width: 44, height: 44, marginRight: -12, alignItems: 'center', justifyContent: 'center' },
});
