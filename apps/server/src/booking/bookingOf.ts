import { shortNamesOf } from '@meradin/domain/service/staffNames';
import { workingOn } from '@meradin/domain/service/workingOn';
import { ServiceBooking } from '@meradin/wire/booking/bookings';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { overpaidFor } from '../bills/overpaid.ts';
import { orderItems } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import type { Db } from '../core/store/store.ts';
import { openDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { serviceStaff } from '../service/serviceStaff.ts';
import { cancelRule } from './bookingSettings.ts';
import { type BookingRow, bookingEvents, type KeptLine } from './rows.ts';
import { waitingDeposit } from './waitingDeposit.ts';

export const liveLines = <Line extends Pick<KeptLine, 'cancelled_at'>>({
  lines,
}: {
  lines: Line[];
}): Line[] => lines.filter(({ cancelled_at }) => !cancelled_at);

export const spanOfLines = (lines: readonly KeptLine[]) => ({
  starts_at: lines.map(({ starts_at }) => starts_at).sort()[0]!,
  ends_at: lines
    .map(({ ends_at }) => ends_at)
    .sort()
    .at(-1)!,
});

/** What a customer has changed on their own page can be undone until something else has become of the visit. */
export const isUndoable = (
  { link_action, link_action_undo_until: until, status }: BookingRow,
  now: string,
): boolean => (until ?? '') > now && status === (link_action === 'cancelled' ? 'cancelled' : 'booked');

/** What of a visit stands on bills that were paid. */
export const billedLines = (db: Db, { bill_ids }: Pick<BookingRow, 'bill_ids'>): Set<string> =>
  new Set(
    bill_ids.flatMap((order_id) =>
      db.list(orderItems, { order_id }).flatMap(({ booking_line_id }) => booking_line_id ?? []),
    ),
  );

/** The bill of a visit with which money stands that its guests have paid beyond it. */
export const surplusBill = (db: Db, { bill_ids }: Pick<BookingRow, 'bill_ids'>): string | undefined =>
  bill_ids.find((id) => overpaidFor(db, { id }) > 0);

export function guestsWhoPaid(db: Db, booking: Pick<BookingRow, 'bill_ids' | 'lines'>): number[] {
  const billed = billedLines(db, booking);
  return [...new Set(liveLines(booking).flatMap(({ id, guest_no }) => (billed.has(id) ? guest_no : [])))];
}

const SHOWN = Object.keys(ServiceBooking.properties);

/** Bookings as tills read them, with the names that people bear by now. */
export function bookingReader(db: Db, outlet: Outlet): (row: BookingRow) => ServiceBooking {
  const people = db.list(serviceStaff, { outlet_id: outlet.id });
  const staff = new Map(people.map((each) => [each.id, each]));
  const names = shortNamesOf(people);
  const nameOf = (id: string | null) => (id && names.get(id)) || null;
  return (row) => {
    const shown = Object.fromEntries(Object.entries(row).filter(([field]) => SHOWN.includes(field)));
    const lines = row.lines.map((line) => {
      const person = line.staff_id ? staff.get(line.staff_id) : undefined;
      return {
        ...line,
        staff_name: nameOf(line.staff_id),
        assistant_name: nameOf(line.assistant_staff_id),
        staff_off: person !== undefined && !workingOn(person, openDate(outlet, line.starts_at)),
      };
    });
    // Without a connection, some pay before anybody has said that they came.
    const isPartPaid = row.status !== 'done' && row.bill_ids.length > 0;
    const hasLeft = row.status === 'done' && row.dp_order_id !== null;
    return {
      ...(shown as unknown as ServiceBooking),
      ...(isPartPaid && { paid_guests: guestsWhoPaid(db, row) }),
      ...(row.dp_paid > 0 && { cancel_rule: cancelRule(db, row) }),
      ...((isPartPaid || hasLeft) && { dp_waits: waitingDeposit({ db }, row) !== null }),
      lines,
    };
  };
}

export const bookingOf = (db: Db, row: BookingRow): ServiceBooking =>
  bookingReader(db, db.get(outlets, row.outlet_id))(row);

/**
 * Whom a visit is told to. At another number nobody has heard of it yet, and the link that went to the one before, perhaps a
 * stranger's, leads there no longer.
 */
export const toldAt = (
  { contact_phone_e164: before }: Pick<BookingRow, 'contact_phone_e164'>,
  contact_phone_e164: string,
): Partial<BookingRow> => ({
  contact_phone_e164,
  ...(before &&
    before !== contact_phone_e164 && {
      link_token: null,
      confirm_sent_at: null,
      reminder_sent_at: null,
      reminder2_sent_at: null,
    }),
});

export function noteEvent(
  { db, now, user }: { db: Db; now: string; user?: { id: string } | undefined },
  { id: booking_id }: Pick<BookingRow, 'id'>,
  type: string,
  payload: Record<string, unknown> = {},
): void {
  db.insert(bookingEvents, { booking_id, type, payload, created_at: now, user_id: user?.id });
}

/** Every open schedule of the outlet reads its days anew. */
export const tellSchedules = (
  { publish }: Pick<BusinessCall, 'publish'>,
  { outlet_id }: Pick<BookingRow, 'outlet_id'>,
): void => publish(outlet_id, { kind: 'booking_changed' });
