import { tablesOf } from '@meradin/domain/booking/holds';
import { orderIsGuests } from '@meradin/domain/booking/seats';
import { useCallback, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { peekCachedReservations, subscribeReservations } from '../../api/booking/reservations';
import { peekCachedWaitlist, subscribeWaitlist } from '../../api/booking/waitlist';
import { getCachedCustomerById, subscribeCustomers } from '../../api/customers/customersCache';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { useCart } from '../../cart/cartStore';
import { useDebt } from '../../customers/useDebt';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { allergyHint } from '../../kitchenDisplay/card/roundAllergy';
import { allOf } from '../../platform/allOf';

/** Those who had reserved, and those who waited for a table. */
const expectedGuests = (outletId: string) => [
  ...(peekCachedReservations(outletId) ?? []),
  ...(peekCachedWaitlist(outletId) ?? []).map((entry) => ({ ...entry, table_id: null })),
];

const subscribeGuests = (listener: () => void) =>
  allOf([subscribeReservations(listener), subscribeWaitlist(listener)]);

/**
 * An allergy of the member, what guests said when they reserved or waited, and that their deposit is gone: whoever takes
 * their order has to know it. Whoever has booked is chosen from no list that says what they owe.
 */
export function GuestNote() {
  const t = useT();
  const { bg, fg } = useThemeOnly().tonesGold;
  const outletId = useTillPairing()?.outletId;
  const tableId = useCart((cart) => cart.table?.id);
  // Others may sit there by now.
  const name = useCart(({ customer, customerName }) => customer?.name ?? customerName);
  const memberId = useCart(({ customer }) => customer?.id);
  const read = useCallback(() => {
    const known = outletId && tableId ? expectedGuests(outletId) : [];
    const guests = known.find(
      (row) =>
        row.status === 'seated' &&
        tablesOf(row).includes(tableId ?? '') &&
        orderIsGuests({ customer_id: memberId, customer_name: name }, row),
    );
    const lost = (guests && 'dp_forfeited' in guests && guests.dp_forfeited) || 0;
    const paid = lost > 0 && t('reservasi.deposit.lostTpl', { amount: fmtIDR(lost) });
    return [paid, guests?.note?.trim()].filter(Boolean).join(' · ');
  }, [outletId, tableId, name, memberId, t]);
  const said = useSyncExternalStore(subscribeGuests, read);
  // The rest of what is noted about members isn't for the eyes of those who sit there.
  const readMember = useCallback(() => {
    const note = memberId && getCachedCustomerById(memberId)?.notes;
    return note ? allergyHint({ note, allergy: false, modifiers: [] }) : null;
  }, [memberId]);
  const known = useSyncExternalStore(subscribeCustomers, readMember);
  const debt = useDebt(useCart(({ bookingId }) => (bookingId ? memberId : undefined)));
  const owes = debt > 0 && t('members.owesTpl', { amount: fmtIDR(debt) });
  const notes = [...new Set([owes, known, said].filter(Boolean))];
  if (notes.length === 0) return null;
  return (
    <View style={[styles.strip, { backgroundColor: bg }]}>
      <I.Info size={18} color={fg} />
      {/* A debt takes no room from an allergy. */}
      <Text numberOfLines={owes ? 3 : 2} style={[styles.text, { color: fg }]}>
        {notes.join(' · ')}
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
