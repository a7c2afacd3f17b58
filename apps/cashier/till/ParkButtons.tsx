/*
 * Offers up to two header actions around parked orders. The first opens the list of those waiting
 * at this outlet and carries their number; the second puts the present order aside by swapping in
 * a cart that keeps just the order type. Each appears only when there is something for it to act
 * on.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { useParkedOrders } from '../submit/parkedOrders';
import { swapTo } from '../submit/swapTo';
import { getCart, useCart } from './cartStore';
import { HeaderAction } from './HeaderAction';
import { openSheet } from './sheets';
import { useTillPairing } from './useTillOutlet';

/** Puts the order aside for the next guest, and brings back those that wait. */
export function ParkButtons({ compact }: { compact: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const outletId = useTillPairing()?.outletId ?? '';
  const waiting = useParkedOrders(outletId).length;
  // Only lines past `baseline` count: 5 lines with a baseline of 5 give no park button, a sixth
  // line brings it.
  const hasDrafts = useCart((cart) => cart.order.length > cart.baseline);
  const park = () => {
    // The order type is read at the moment of the tap. If `swapTo` returns something falsy, no
    // toast claims that the order was parked.
    if (swapTo(outletId, { orderType: getCart().orderType })) toast.show(t('toast.orderParked'));
  };
  return (
    <>
      {waiting > 0 && (
        <HeaderAction
          icon={I.Inbox}
          label={t('parkedOrders.title')}
          compact
          onPress={() => openSheet({ kind: 'parked' })}
          badge={
            <View style={[styles.count, { backgroundColor: theme.countBadge.bg }]}>
              <Text style={[styles.countText, { color: theme.countBadge.fg }]}>{waiting}</Text>
            </View>
          }
        />
      )}
      {hasDrafts && <HeaderAction icon={I.Hold} label={t('order.park')} compact={compact} onPress={park} />}
    </>
  );
}

/**
 * The badge is a circle of 18 for a short number; `minWidth` and the padding let it grow sideways
 * for a longer one.
 */
const styles = StyleSheet.create({
  count: {
    position: 'absolute',
    top: 2,
    right: 0,
    minWidth: 18,
    height: 18,
    borderRadius: 9,
    paddingHorizontal: 5,
  },
  countText: { fontSize: 11, lineHeight: 18, fontWeight: '700', textAlign: 'center' },
});
