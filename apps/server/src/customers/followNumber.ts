import { changeOrder } from '../bills/announce.ts';
import { OPEN } from '../bills/openOrder.ts';
import { orders } from '../bills/rows.ts';
import { tellSchedules, toldAt } from '../booking/bookingOf.ts';
import { reservations, serviceBookings, waitlistEntries } from '../booking/rows.ts';
import type { Telling } from '../core/call.ts';
import { phoneOf } from '../session/phone.ts';
import { changeState, titipanStates } from '../titipan/rows.ts';

/** Whose number it is, and whether something that was promised to them has the one that they had before. */
interface Owner {
  customer_id: string;
  phone: string;
  isFormer: (written: string | null | undefined) => boolean;
}

/**
 * Where a member's number is written down once more; a test asks it of every table. `null`: whoever typed it there is no
 * member, or is answered at just that number.
 */
export const WHERE_NUMBERS_ARE = {
  'titipan_states.customer_phone': (call, { customer_id, phone, isFormer }) => {
    const { db, now } = call;
    for (const order of db.list(orders, { customer_id, status: OPEN })) {
      const state = order.titipan && db.find(titipanStates, order.id);
      if (!state || !isFormer(state.customer_phone)) continue;
      changeState(db, state, now, { customer_phone: phone });
      changeOrder(call, order);
    }
  },
  'service_bookings.contact_phone_e164': (call, { customer_id, phone, isFormer }) => {
    for (const row of call.db.list(serviceBookings, { customer_id })) {
      if (!isFormer(row.contact_phone_e164)) continue;
      call.db.update(serviceBookings, row.id, toldAt(row, phone));
      tellSchedules(call, row);
    }
  },
  'reservations.contact_phone': ({ db, publish }, { customer_id, phone, isFormer }) => {
    for (const { id, outlet_id, contact_phone } of db.list(reservations, { customer_id })) {
      if (!isFormer(contact_phone)) continue;
      db.update(reservations, id, { contact_phone: phone });
      publish(outlet_id, { kind: 'tables_changed' });
    }
  },
  'waitlist_entries.contact_phone': ({ db, publish }, { customer_id, phone, isFormer }) => {
    for (const { id, outlet_id, contact_phone } of db.list(waitlistEntries, { customer_id })) {
      if (!isFormer(contact_phone)) continue;
      db.update(waitlistEntries, id, { contact_phone: phone });
      publish(outlet_id, { kind: 'tables_changed' });
    }
  },
  'floor_tables.reserved_for_phone': null,
  'site_requests.contact_phone': null,
} as const satisfies Record<string, ((call: Telling, owner: Owner) => void) | null>;

/**
 * A member has another number: what waits for them is told there, too. Where somebody gave another person's number, it
 * stays that one.
 */
export function followNumber(
  call: Telling,
  { id, phone: before }: { id: string; phone: string | null },
  phone: string | null,
): void {
  if (!phone || phone === before) return;
  const isFormer: Owner['isFormer'] = (written) =>
    (written ? (phoneOf(written) ?? written) : null) === before;
  for (const follow of Object.values(WHERE_NUMBERS_ARE)) follow?.(call, { customer_id: id, phone, isFormer });
}
