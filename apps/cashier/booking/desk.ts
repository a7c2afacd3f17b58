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
  /** As the reservation is that they change: only what differs from it goes to the server. */
  opened?: Omit<GuestDraft, 'kind' | 'id' | 'clientEventId' | 'wasSent' | 'opened'>;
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

/** What the form shows of a reservation. */
type Shown = NonNullable<GuestDraft['opened']>;

const shownOf = (row: Reservation, day: number): Shown => ({
  name: row.contact_name,
  customerId: row.customer_id,
  phone: row.contact_phone ?? '',
  size: row.party_size,
  day,
  at: Date.parse(row.reserved_for),
  tableId: row.table_id,
  moreTableIds: row.more_table_ids ?? [],
  note: row.note ?? '',
  minutes: row.duration_minutes ?? undefined,
  packageId: row.rental_package_id,
  platform: row.booking_platform ?? null,
  platformRef: row.booking_platform_ref ?? '',
  paid: row.dp_paid,
  asked: row.dp_paid ? undefined : (row.dp_amount ?? undefined),
});

export function editReservation(row: Reservation, day: number): void {
  const opened = shownOf(row, day);
  changeDesk({
    draft: { kind: 'reservation', id: row.id, clientEventId: newClientEventId(), ...opened, opened },
  });
}

/** Chosen with one another: whoever changes one of them means them all. */
const TOGETHER: readonly (readonly (keyof Shown)[])[] = [
  ['name', 'customerId'],
  ['day', 'at'],
  ['tableId', 'moreTableIds'],
  ['minutes', 'packageId'],
  ['platform', 'platformRef'],
];

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/** What another till has changed meanwhile shows in the form, too, but for what somebody has typed there themselves. */
export function followReservation(row: Reservation, day: number): void {
  const { draft } = desk.get();
  const { opened } = draft ?? {};
  if (!draft || !opened || draft.id !== row.id || draft.wasSent) return;
  const now = shownOf(row, day);
  if (isSame(now, opened)) return;
  const typed = (Object.keys(now) as (keyof Shown)[]).filter((field) => !isSame(draft[field], opened[field]));
  const kept = typed.flatMap((field) => TOGETHER.find((fields) => fields.includes(field)) ?? [field]);
  const own = Object.fromEntries(kept.map((field) => [field, draft[field]]));
  changeDesk({ draft: { ...draft, ...now, ...own, opened: now } });
}
