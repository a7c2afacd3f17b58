import { cartItemCount } from '@meradin/domain/bill/billLine';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { pad2 } from '@meradin/domain/service/queue';
import { StyleSheet, View } from 'react-native';
import { cartIdentity } from '../../cart/cartIdentity';
import { useCart } from '../../cart/cartStore';
import { cartPriceSavings } from '../../cart/priceFact';
import { useEditorText } from '../../catalog/editor/useEditorText';
import { getCatalog } from '../../catalog/useCatalog';
import { I } from '../../kit/icons/I';
import { MutedText, Text } from '../../kit/text/Text';
import { useTillKind } from '../../order/tillKind';
import { sellOpenItem } from '../openItem/manualItem';
import { openSheet } from '../sheets';
import { CartHeaderChip } from './CartHeaderChip';
import { useClearOrder } from './useClearOrder';
import { UnpaidBills } from './WaitingOrders';

/** How many goods there are, which customer and cashier count together. */
export function ShopHeader({ compact, onClose }: { compact: boolean; onClose?: () => void }) {
  const t = useEditorText();
  const clear = useClearOrder();
  const queue = useCart((cart) => cart.queue);
  const customer = useCart((cart) => cart.customer?.name || cart.customerName);
  const { hasPeople } = useTillKind();
  const about = useCart((cart) =>
    cart.queue?.no
      ? t('queue.numberTpl', { no: pad2(cart.queue.no) })
      : // The heading below has the name already.
        cartIdentity(hasPeople ? { ...cart, customerName: '' } : cart, t),
  );
  const saved = useCart((cart) => cartPriceSavings(cart, getCatalog().knownItemsById));
  const count = useCart(({ order }) => cartItemCount(order));
  const canClear = useCart((cart) => (cart.order.length > 0 || cart.queue !== null) && cart.orderId === null);
  // Whoever sits there was told a name, not how much they buy.
  const title = hasPeople && (customer || queue) ? customer || t('queue.noName') : '';
  return (
    <View style={styles.header}>
      <View style={styles.texts}>
        <MutedText numberOfLines={1} style={styles.about}>
          {saved > 0 ? `${about} · ${t('shop.savedTpl', { amount: formatIDR(saved) })}` : about}
        </MutedText>
        <Text role="heading" numberOfLines={1} style={styles.count}>
          {title || t('order.itemCountTpl', { n: count })}
        </Text>
      </View>
      {/* Of a payment without a connection that was short. */}
      <UnpaidBills compact={compact || title !== ''} />
      {!title && (
        <CartHeaderChip
          icon={I.Plus}
          label={t('openItem.tile')}
          compact={compact}
          onPress={() => sellOpenItem()}
        />
      )}
      <View style={styles.edge}>
        {canClear ? (
          <CartHeaderChip
            icon={I.Trash}
            label={t('order.clear')}
            compact
            onPress={queue ? () => openSheet({ kind: 'leaveQueue' }) : clear}
          />
        ) : (
          // What stands beside it is pressed while the first thing comes onto the order.
          <View style={styles.clear} />
        )}
        {onClose && <CartHeaderChip icon={I.X} label={t('common.close')} compact onPress={onClose} />}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  header: { height: 60, flexShrink: 0, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 16 },
  texts: { flex: 1, minWidth: 0 },
  about: { fontSize: 12, lineHeight: 16, fontWeight: '600' },
  count: { fontSize: 18, lineHeight: 22, fontWeight: '700' },
  // The drawing, not its touch area, meets the margin.
  clear: { width: 44 },
  edge: { flexDirection: 'row', marginRight: -12 },
});
