import type { Reservation } from '@meradin/wire/booking/reservations';
import { useReservations } from '../../api/booking/useGuestLists';
import type { GuestDraft } from '../desk';

/**
 * To whom places are promised, but for those who are being written down: after a lost answer the list may have them
 * already, and they don't stand in their own way.
 */
export function useOtherGuests(
  { name, wasSent }: Pick<GuestDraft, 'name' | 'wasSent'>,
  outletId: string,
): readonly Reservation[] {
  const rows = useReservations(outletId) ?? [];
  return wasSent ? rows.filter(({ contact_name }) => contact_name !== name.trim()) : rows;
}
