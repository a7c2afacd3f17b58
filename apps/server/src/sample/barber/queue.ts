/*
 * Puts six guests into the queue of the current business day, numbered in the order they came.
 * Times are minutes before now, so the waits look the same whenever the sample is made. Wishes and
 * the barber who calls are found by name, so services and staff must be stored first.
 */
import { items } from '../../catalog/itemRows.ts';
import { openDate } from '../../outlet/businessDate.ts';
import { queueEntries } from '../../service/queueRows.ts';
import { serviceStaff } from '../../service/serviceStaff.ts';
import type { SampleShop } from '../sampleShop.ts';

type Guest = [minutesAgo: number, name: string | null, wish: string, calledTo?: string];

/** One sits already, beside whoever came by appointment, and five more wait. */
const GUESTS: Guest[] = [
  [37, 'Pak Hadi', 'Potong + keramas', 'Budi Hartono'],
  [33, 'Wahyu', 'Creambath'],
  [28, 'Joko', 'Potong dewasa'],
  [22, 'Aldi', 'Potong dewasa'],
  [14, null, 'Potong anak'],
  [6, 'Pak Rusdi', 'Cukur jenggot'],
];
const MINUTE_MS = 60_000;
/**
 * A call comes 25 minutes after joining: whoever came 37 minutes ago was called 12 minutes ago. A
 * called guest must have joined at least 25 minutes back, or the call would lie in the future.
 */
const [CALLED_AFTER, FIRST_NO] = [25, 1];

export function addQueue({ db, outlet, now }: SampleShop): void {
  const known = db.list(items);
  const people = db.list(serviceStaff, { outlet_id: outlet.id });
  const ago = (minutes: number) => new Date(now.getTime() - minutes * MINUTE_MS).toISOString();
  for (const [at, [minutes, customer_name, wish, calledTo]] of GUESTS.entries()) {
    const item = known.find(({ name_localized }) => name_localized['id-ID'] === wish)!;
    db.insert(queueEntries, {
      outlet_id: outlet.id,
      business_date: openDate(outlet, now),
      queue_no: FIRST_NO + at,
      customer_name,
      customer_id: null,
      wanted_staff_id: null,
      wanted_item_ids: [item.id],
      joined_at: ago(minutes),
      flags: [],
      status: calledTo ? 'called' : 'waiting',
      called_at: calledTo ? ago(minutes - CALLED_AFTER) : null,
      called_staff_id: people.find(({ name }) => name === calledTo)?.id ?? null,
      called_device_id: null,
      order_id: null,
      ended_at: null,
      end_reason: null,
    });
  }
}
