import { changeReservation, setReservationStatus } from '../../api/booking/reservations';
import type { SeatCandidate } from '../../booking/seatPlan';
import { refreshRentalBoard } from '../session/rentalStore';
import { beginStart, changeStart, endStart, readLastDuration } from './startDraft';

/** Guests who have booked a unit are here while others still play on it: their time begins once it is free. */
export async function waitForUnit(outletId: string, tableId: string, reservationId: string): Promise<void> {
  await setReservationStatus(reservationId, 'seated', { seated_table_id: tableId });
  await refreshRentalBoard(outletId);
}

/** Sends guests to a unit, where their time is yet to be chosen: they arrive with the start of it. */
export async function seatAtUnit(
  guest: SeatCandidate,
  unit: { outletId: string; tableId: string; categoryId: string },
): Promise<void> {
  const { outletId, tableId, categoryId } = unit;
  if (guest.kind === 'reservation' && guest.reservation.table_id !== tableId) {
    await changeReservation(guest.reservation.id, { table_id: tableId });
  }
  await refreshRentalBoard(outletId);
  // What was prepared there for others isn't theirs.
  endStart();
  const usual = readLastDuration(categoryId) ?? 0;
  if (guest.kind === 'reservation') {
    const { id, duration_minutes: booked, rental_package_id: packageId } = guest.reservation;
    beginStart(tableId, booked ?? usual, id, packageId);
    return changeStart({ arrivedId: id });
  }
  beginStart(tableId, usual, null);
  const { entry: waited } = guest;
  const { contact_name: name, customer_id: id } = waited;
  changeStart({ waited, ...(id ? { member: { id, name } } : { guestName: name }) });
}
