import { tablesOf } from '@meradin/domain/booking/holds';
import type { FloorTable } from '@meradin/wire/tables/tables';
import { getCachedActiveTabs } from '../../api/bills/tabsCache';
import type { ActiveTab } from '../../api/bills/tabsView';
import { peekCachedReservations } from '../../api/booking/reservations';
import { seatReservation } from '../../api/booking/seatReservation';
import { getCachedCustomerById } from '../../api/customers/customersCache';
import { translateApiError } from '../../api/http/translateApiError';
import { setTableReservation } from '../../api/tables/tables';
import { resumeTab } from '../../bills/resumeTab';
import { changeCart, getCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { normalizeCustomerName } from '../../order/customerName';
import { openView } from '../../shell/currentView';
import { swapTo } from '../../submit/swapTo';
import { NOTED } from '../states/notedBooking';
import type { BoardTable } from './useTablesBoard';

/** Who sits down, where they are known already. */
export interface SeatGuest {
  name: string;
  customerId?: string | null;
  partySize?: number;
}

/** Lead from a table to the till: to the order of its guests, or to a new one. */
export function useOpenTable() {
  const t = useT();
  const toast = useToast();
  const tellSeated = useTellSeated();
  const show = (hasPutAside: boolean) => {
    if (hasPutAside) toast.show(t('till.putAside'));
    openView('kasir');
  };
  const start = (table: FloorTable, guest?: SeatGuest) => {
    show(startAtTable(table));
    if (guest) nameOrder(guest);
  };
  return {
    resume: (bill: ActiveTab) => show(resumeTab(bill)),
    start,
    /** Starts the order of those for whom the table was kept. */
    seat: (place: BoardTable) => {
      start(place.table, place.booking && { ...place.booking, partySize: newGuestsAt(place) });
      void tellSeated(place);
    },
  };
}

/** How many guests a new bill at a table has: who sits at several is counted on the first bill only. */
export function newGuestsAt({ table, booking }: Pick<BoardTable, 'table' | 'booking'>): number {
  const party = peekCachedReservations(table.outlet_id)?.find(({ id }) => id === booking?.reservationId);
  const others = party ? tablesOf(party).filter((id) => id !== table.id) : [];
  const isCounted = getCachedActiveTabs(table.outlet_id)?.some(
    ({ table_id, guest_count }) => guest_count && others.includes(table_id ?? ''),
  );
  return isCounted ? 0 : (booking?.partySize ?? 0);
}

/** Tells everybody that those for whom the table was kept have come. Answers false when that was refused. */
export function useTellSeated(): (place: BoardTable) => Promise<boolean> {
  const t = useT();
  const toast = useToast();
  return async ({ table, booking }) => {
    if (!booking || booking.seated) return true;
    const { reservationId } = booking;
    try {
      await (reservationId === NOTED
        ? setTableReservation(table.id, {})
        : seatReservation(reservationId, table.id));
      return true;
    } catch (error) {
      toast.show(translateApiError(error, t, 'tables.saveError'), { tone: 'warn' });
      return false;
    }
  };
}

/** Answers whether something had to be put aside for it. */
function startAtTable({ id, code, seats, outlet_id }: FloorTable): boolean {
  const table = { id, code, seats };
  const { orderId, orderType, table: taken, sending } = getCart();
  // What was tapped before anyone knew where the guests would sit is theirs, unless it is on its way already.
  if (!orderId && !taken && orderType === 'dinein' && sending.length === 0) {
    changeCart((cart) => ({ ...cart, table }));
    return false;
  }
  if (!orderId && taken?.id === id) return false;
  return swapTo(outlet_id, { orderType: 'dinein', table });
}

/** They haven't sat down after all: the order that was begun for them goes, unless something stands on it. */
export function leaveTable(tableId: string | null | undefined): void {
  const { orderId, order, table } = getCart();
  if (orderId || order.length > 0 || !table || table.id !== tableId) return;
  changeCart((cart) => ({ ...cart, table: null, guests: 0, customer: null, customerName: '' }));
}

/** The name that the last seated guests gave to an order that may be empty still. */
let seatedAs: string | null = null;

/** Whoever is named on the order already stays, but for others who were to sit there and haven't ordered. */
export function nameOrder({ name, customerId, partySize }: SeatGuest): void {
  const member = customerId ? getCachedCustomerById(customerId) : null;
  const customerName = normalizeCustomerName(name === '–' ? '' : name) ?? '';
  changeCart((cart) => {
    const guests = partySize || cart.guests;
    const named = cart.customer?.name || cart.customerName;
    if (named && (named !== seatedAs || cart.order.length > 0)) return { ...cart, guests };
    const customer = member && { id: member.id, name: member.name, phone: member.phone ?? undefined };
    return { ...cart, guests, customer, customerName: customer ? '' : customerName };
  });
  seatedAs = member?.name ?? customerName;
}
