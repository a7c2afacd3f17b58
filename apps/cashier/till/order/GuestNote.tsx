import { seatOf } from '@meradin/domain/booking/holds';
import { useCallback, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { peekCachedReservations, subscribeReservations } from '../../api/booking/reservations';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { useCart } from '../../cart/cartStore';
import { I } from '../../kit/icons/I';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** What guests said when they reserved, such as an allergy: whoever takes their order at the table has to know it. */
export function GuestNote() {
  const { bg, fg } = useThemeOnly().tonesGold;
  const outletId = useTillPairing()?.outletId;
  const tableId = useCart((cart) => cart.table?.id);
  // Others may sit there by now.
  const name = useCart(({ customer, customerName }) => customer?.name ?? customerName);
  const read = useCallback(() => {
    const known = outletId && tableId ? peekCachedReservations(outletId) : null;
    return known?.find(
      (row) => row.status === 'seated' && seatOf(row) === tableId && row.contact_name === name,
    )?.note;
  }, [outletId, tableId, name]);
  const note = useSyncExternalStore(subscribeReservations, read, read)?.trim();
  if (!note) return null;
  return (
    <View style={[styles.strip, { backgroundColor: bg }]}>
      <I.Info size={18} color={fg} />
      <Text numberOfLines={2} style={[styles.text, { color: fg }]}>
        {note}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  strip: {
    minHeight: 36,
    flexShrink: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    marginHorizontal: 16,
    marginBottom: 8,
    paddingVertical: 6,
    paddingHorizontal: 14,
    borderRadius: 14,
  },
  text: { flexShrink: 1, fontSize: 14, lineHeight: 18, fontWeight: '600' },
});
