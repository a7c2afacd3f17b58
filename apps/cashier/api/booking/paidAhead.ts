import { tablesOf } from '@meradin/domain/booking/holds';
import { orderIsGuests } from '@meradin/domain/booking/seats';
import type { PaidAhead } from '@meradin/wire/bills/orders';
import type { Reservation } from '@meradin/wire/booking/reservations';
import type { AheadOnBill } from '../outbox/queue/entry';
import { peekCachedReservations } from './reservations';

/** Who has reserved a table, sits there, and has paid something that is on no bill yet. */
export const paidAheadAt = (outletId: string, tableId: string | null | undefined): readonly Reservation[] =>
  tableId
    ? (peekCachedReservations(outletId) ?? []).filter(
        (row) =>
          row.dp_waits &&
          row.status === 'seated' &&
          // Who plays by the hour brings it along to their own bill.
          !row.duration_minutes &&
          tablesOf(row).includes(tableId),
      )
    : [];

interface NewBill {
  outlet_id: string;
  table_id?: string | null | undefined;
  customer_id?: string | null | undefined;
  customer_name?: string | undefined;
}

/** What comes off a new bill, as the server will have it once it hears of the bill. */
export const aheadOfBill = (bill: NewBill): AheadOnBill[] =>
  paidAheadAt(bill.outlet_id, bill.table_id)
    .filter((row) => orderIsGuests(bill, row))
    .map(({ id, dp_paid = 0, dp_method, reserved_for }) => ({
      reservationId: id,
      method: dp_method ?? 'cash',
      amount: dp_paid,
      at: reserved_for,
    }));

/** As an open bill has it. */
export const paidAheadBy = (ahead: readonly AheadOnBill[]): PaidAhead => ({
  open_debt_amount: 0,
  payments: ahead.map(({ reservationId: id, method, amount, at: processed_at }) => ({
    id,
    method,
    amount,
    refunded: 0,
    before_bill: true,
    processed_at,
  })),
});
