import { StyleSheet, View } from 'react-native';
import { cartIdentity } from '../../cart/cartIdentity';
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { openSheet } from '../sheets';
import { CartHeaderChip } from './CartHeaderChip';
import { LeaveOrder } from './LeaveOrder';
import { moveUnitOfOrder } from './openUnit';
import { useClearOrder } from './useClearOrder';
import { useWaiting, WaitingOrders } from './WaitingOrders';

/** Letters that have room beside the buttons' labels. For longer ones these go: whose order it is comes first. */
const TITLE_ROOM = { usual: 16, besideParked: 11 };

const chooseTable = () => openSheet({ kind: 'place' });
const move = () => moveUnitOfOrder() || openSheet({ kind: 'place', moves: true });

/** Whose order it is, and what can be done with it as a whole. */
export function OrderHeader({ compact: isNarrow, onClose }: { compact: boolean; onClose?: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const clear = useClearOrder();
  const title = useCart((cart) => cartIdentity(cart, t));
  const { parked } = useWaiting();
  const compact = isNarrow || title.length > (parked > 0 ? TITLE_ROOM.besideParked : TITLE_ROOM.usual);
  const atTable = useCart((cart) => cart.table !== null);
  // The kitchen's ticket says it; without a table it stands in the title.
  const number = useCart((cart) => (cart.table && cart.orderNumber) || '');
  const isBusy = useCart((cart) => cart.order.length > 0);
  const canClear = useCart((cart) => cart.orderId === null) && isBusy;
  return (
    <View style={styles.header}>
      <View style={styles.who}>
        <MutedText style={styles.kicker}>{[t('order.title'), number].join(' ').trim()}</MutedText>
        <Press
          label={t('order.editWho', { title })}
          disabled={!atTable}
          onPress={chooseTable}
          reach={{ top: 18, bottom: 4, right: 8 }}
          style={styles.identity}
        >
          <Text role="heading" numberOfLines={1} style={styles.title}>
            {title}
          </Text>
          {atTable && <I.Pencil size={16} color={theme.textMuted} />}
        </Press>
      </View>
      {atTable && <CartHeaderChip icon={I.Swap} label={t('order.move')} compact={compact} onPress={move} />}
      <WaitingOrders compact={isBusy || atTable} narrow={compact} />
      <LeaveOrder compact={compact} />
      <View style={styles.edge}>
        {canClear && <CartHeaderChip icon={I.Trash} label={t('order.clear')} compact onPress={clear} />}
        {onClose && <CartHeaderChip icon={I.X} label={t('common.close')} compact onPress={onClose} />}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  header: { height: 60, flexShrink: 0, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 16 },
  who: { flex: 1, minWidth: 0 },
  kicker: { fontSize: 12, lineHeight: 16, fontWeight: '600' },
  identity: { maxWidth: '100%', flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start', gap: 7 },
  title: { flexShrink: 1, fontSize: 18, lineHeight: 22, fontWeight: '700' },
  // The drawing, not its touch area, meets the margin.
  edge: { flexDirection: 'row', marginRight: -12 },
});
