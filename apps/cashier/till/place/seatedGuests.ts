import { seatOf } from '@meradin/domain/booking/holds';
import { followsBill, orderIsGuests } from '@meradin/domain/booking/seats';
import type { Reservation } from '@meradin/wire/booking/reservations';
import { getCachedActiveTabs } from '../../api/bills/tabsCache';
import { peekCachedReservations } from '../../api/booking/reservations';
import type { Cart } from '../../cart/cart';
import { useMoveSeat } from '../../tables/moves/useMoveSeat';

/** Who had reserved, sits at the table of this order, and has no bill there yet: the order is theirs. */
export function seatedGuests(
  { orderId, table, customer, customerName }: Cart,
  outletId = '',
): Reservation | undefined {
  const hasBill = orderId ?? getCachedActiveTabs(outletId)?.some(({ table_id }) => table_id === table?.id);
  if (!table || hasBill) return undefined;
  const order = { customer_id: customer?.id, customer_name: customer?.name ?? customerName };
  return peekCachedReservations(outletId)?.find(
    (row) => followsBill(row) && seatOf(row) === table.id && orderIsGuests(order, row),
  );
}

/** They go along with their order before anything is sent. */
export function useBringSeat(outletId: string | undefined) {
  const moveSeat = useMoveSeat();
  return async (order: Cart, tableId: string | undefined): Promise<void> => {
    const guests = seatedGuests(order, outletId);
    if (guests && tableId) await moveSeat(guests, tableId);
  };
}
