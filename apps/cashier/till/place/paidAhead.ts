import { tablesOf } from '@meradin/domain/booking/holds';
import { peekCachedReservations } from '../../api/booking/reservations';
import type { Cart } from '../../cart/cart';

/** Whoever had reserved the table has paid something of this order already: it comes off their bill. */
export const hasPaidAhead = ({ table, orderId }: Cart, outletId: string): boolean =>
  orderId === null &&
  table !== null &&
  (peekCachedReservations(outletId) ?? []).some(
    (row) =>
      row.status === 'seated' &&
      !row.duration_minutes &&
      (row.dp_paid ?? 0) > 0 &&
      tablesOf(row).includes(table.id),
  );
