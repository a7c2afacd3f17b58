import { tableBookingsFrom } from '@meradin/domain/booking/holds';
import { followsBill, orderIsGuests } from '@meradin/domain/booking/seats';
import { StyleSheet, View } from 'react-native';
import { useReservations, useWaitlist } from '../../api/booking/useGuestLists';
import { getCachedCustomerById } from '../../api/customers/customersCache';
import { clockNow } from '../../api/http/serverClock';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { useChangeGuest } from '../../bills/useChangeGuest';
import { useCart } from '../../cart/cartStore';
import { MemberOffer } from '../../customers/picker/MemberOffer';
import { useT } from '../../i18n/I18nProvider';
import { seatedFromWait } from '../../tables/states/notedBooking';

/** Above a bill that guests began by themselves: it may be that of the member who was seated there, or of others since. */
export function SeatedMember() {
  const t = useT();
  const changeGuest = useChangeGuest();
  const outletId = useTillPairing()?.outletId;
  const tableId = useCart(
    ({ orderId, customer, party, table }) => (orderId && !customer && party !== null && table?.id) || '',
  );
  const customer_name = useCart((cart) => cart.customerName);
  const reserved = useReservations(tableId ? outletId : undefined)?.filter(followsBill) ?? [];
  const waited =
    useWaitlist(tableId ? outletId : undefined)?.flatMap((row) => seatedFromWait(row) ?? []) ?? [];
  const party = tableBookingsFrom([...reserved, ...waited], clockNow()).get(tableId);
  const member = party?.customerId ? getCachedCustomerById(party.customerId) : null;
  if (
    !party ||
    !member ||
    !orderIsGuests({ customer_name }, { customer_id: member.id, contact_name: party.name })
  )
    return null;
  const { id, name, phone } = member;
  return (
    <View style={styles.row}>
      <MemberOffer
        label={t('customerSearch.memberTpl', { name: name.trim() || t('customerSearch.unnamed') })}
        onPick={() => changeGuest({ customer: { id, name, phone: phone ?? undefined } })}
      />
    </View>
  );
}

const styles = StyleSheet.create({ row: { marginHorizontal: 16 } });
