import { StyleSheet, View } from 'react-native';
import { useChangeGuest } from '../../bills/useChangeGuest';
import { useCart } from '../../cart/cartStore';
import { NumberOwner } from '../../customers/picker/NumberOwner';

/** Above the order of somebody who had booked with a member's number, and may be that member. */
export function VisitMember() {
  const changeGuest = useChangeGuest();
  const number = useCart(({ bookingId, customer, leftDropOff }) =>
    bookingId && !customer ? leftDropOff?.phone : undefined,
  );
  if (!number) return null;
  return (
    <View style={styles.row}>
      <NumberOwner
        phone={number}
        onPick={({ id, name, phone }) => changeGuest({ customer: { id, name, phone: phone ?? undefined } })}
      />
    </View>
  );
}

const styles = StyleSheet.create({ row: { marginHorizontal: 16 } });
