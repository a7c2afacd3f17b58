import { seatOf } from '@meradin/domain/booking/holds';
import { followsBill, orderIsGuests } from '@meradin/domain/booking/seats';
import type { Reservation } from '@meradin/wire/booking/reservations';
import { getCachedActiveTabs } from '../../api/bills/tabsCache';
import { peekCachedReservations } from '../../api/booking/reservations';
import { seatReservation } from '../../api/booking/seatReservation';
import { translateApiError } from '../../api/http/translateApiError';
import type { Cart } from '../../cart/cart';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';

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

/** They go to another table before anything is sent, and what they have paid ahead goes along. */
export function useBringSeat(outletId: string | undefined) {
  const t = useT();
  const toast = useToast();
  return async (order: Cart, tableId: string | undefined): Promise<void> => {
    const guests = seatedGuests(order, outletId);
    if (!guests || !tableId || tableId === order.table?.id) return;
    try {
      await seatReservation(guests.id, tableId, order.table?.id);
    } catch (error) {
      toast.show(translateApiError(error, t, 'tables.saveError'), { tone: 'warn' });
    }
  };
}
