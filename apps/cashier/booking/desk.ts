import type { Tender } from '@meradin/wire/bills/bills';
import type { Reservation } from '@meradin/wire/booking/reservations';
import { newClientEventId } from '../api/write/clientEventId';
import { createChannel } from '../platform/createChannel';
import { createStore, useStore } from '../platform/createStore';
import type { SeatCandidate } from './seatPlan';

/** What is typed about guests until they are saved. */
export interface GuestDraft {
  kind: 'reservation' | 'waitlist';
  /** Of the reservation that is changed. */
  id?: string;
  /** One id for one promise, however often it is sent. */
  clientEventId: string;
  /** Its answer got lost: the server may have it as it was typed then. */
  wasSent?: boolean;
  name: string;
  /** The member who comes. */
  customerId?: string | null;
  phone: string;
  size: number;
  /** Days from today, by the outlet's calendar. */
  day: number;
  at: number | null;
  tableId: string | null;
  /** Of a party that no table has room for. */
  moreTableIds?: readonly string[];
  /** Where those who wait would like to sit. */
  area?: string;
  note: string;
  /** Of a unit that is rented by the hour: how long they want it, and what they pay of it now or have paid before. */
  minutes?: number;
  packageId?: string | null;
  deposit?: { payment: Tender; label: string } | null;
  /** What they are to pay ahead, and haven't yet. */
  asked?: number;
  paid?: number;
  /** Where they have booked and paid it, and under which number. */
  platform?: 'ayo' | null;
  platformRef?: string;
  /** What they had sent from the outlet's page. */
  siteRequestId?: string;
}

export const DEFAULT_HOLD_MIN = 120;
export const SHORTEST_HOLD_MIN = 60;

interface Desk {
  isOpen: boolean;
  tab: 'reservation' | 'waitlist';
  draft: GuestDraft | null;
  /** The next table that is tapped is theirs: to sit down now, or to be kept for them. */
  placing: { guest: SeatCandidate; how: 'seat' | 'keep' } | null;
}

/** Outlives a tablet that is turned or locked while somebody is on the phone. */
export const desk = createStore<Desk>(
  { isOpen: false, tab: 'reservation', draft: null, placing: null },
  'guest',
);
export const useDesk = (): Desk => useStore(desk);
export const changeDesk = (change: Partial<Desk>) => desk.set((now) => ({ ...now, ...change }));

/** Heard once guests who had asked on the outlet's page are written down, perhaps for another time. */
const booked = createChannel<{ siteRequestId: string; reservedFor: string }>('web guests written down');
export const onSiteRequestBooked = booked.subscribe;
export const siteRequestBooked = booked.emit;

export const newGuest = (kind: GuestDraft['kind'], known: Partial<GuestDraft> = {}) =>
  changeDesk({
    draft: {
      kind,
      clientEventId: newClientEventId(),
      name: '',
      phone: '',
      size: 2,
      day: 0,
      at: null,
      tableId: null,
      note: '',
      ...known,
    },
  });

export const editReservation = (row: Reservation, day: number) =>
  changeDesk({
    draft: {
      kind: 'reservation',
      id: row.id,
      clientEventId: newClientEventId(),
      name: row.contact_name,
      customerId: row.customer_id,
      phone: row.contact_phone ?? '',
      size: row.party_size,
      day,
      at: Date.parse(row.reserved_for),
      tableId: row.table_id,
      moreTableIds: row.more_table_ids ?? [],
      note: row.note ?? '',
      ...(row.duration_minutes && { minutes: row.duration_minutes }),
      packageId: row.rental_package_id,
      platform: row.booking_platform ?? null,
      platformRef: row.booking_platform_ref ?? '',
      paid: row.dp_paid,
      ...(!row.dp_paid && row.dp_amount && { asked: row.dp_amount }),
    },
  });
