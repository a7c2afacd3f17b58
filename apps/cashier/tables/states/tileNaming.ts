import type { TableBooking } from '@meradin/domain/booking/holds';
import type { ActiveTab } from '../../api/bills/tabsView';

type NamedBill = Pick<ActiveTab, 'customer_name' | 'order_number'>;

export interface TileNaming {
  /** Whose bill it is. */
  tag: { name: string | null; orderNumber: string } | null;
  /** Who keeps the table free, or has come and not ordered yet. */
  held: TableBooking | null;
  seated: TableBooking | null;
  /** Who comes later; until then others may sit there. */
  upcoming: TableBooking | null;
}

export const tableCardTagParts = ({ customer_name, order_number }: NamedBill) => ({
  name: customer_name?.trim() || null,
  orderNumber: order_number,
});

/** Whom a table names. Guests who have a bill are named by it, whoever has booked. */
export function tileNaming(
  bill: NamedBill | null | undefined,
  booking: TableBooking | undefined,
): TileNaming {
  const nobody: TileNaming = { tag: null, held: null, seated: null, upcoming: null };
  if (bill) return { ...nobody, tag: tableCardTagParts(bill) };
  if (!booking) return nobody;
  if (booking.state === 'upcoming') return { ...nobody, upcoming: booking };
  return { ...nobody, held: booking, seated: booking.seated ? booking : null };
}

/** Where guests who booked sit and have not ordered yet. */
export const seatedTableIds = (
  bookings: Iterable<readonly [tableId: string, TableBooking]>,
  tabs: ReadonlyMap<string, ActiveTab>,
): ReadonlySet<string> =>
  new Set([...bookings].flatMap(([id, booking]) => (tileNaming(tabs.get(id), booking).seated ? [id] : [])));
