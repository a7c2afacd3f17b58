import { begunAt, ON_TIME_MS } from '@meradin/domain/booking/day/arrivals';
import { addAmounts } from '@meradin/domain/money/amounts';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import {
  ArriveBooking,
  BookingAnswer,
  ServiceBooking,
  SetBookingStatus,
} from '@meradin/wire/booking/bookings';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { happenedAt } from '../core/happenedAt.ts';
import { devices, users } from '../core/identity.ts';
import { noteWord } from '../core/newestWord.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { openDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { openShiftAt } from '../shift/shiftRows.ts';
import { bookingOf, guestsWhoPaid, liveLines, noteEvent, spanOfLines, tellSchedules } from './bookingOf.ts';
import { settingsOf } from './bookingSettings.ts';
import { who } from './bookings.ts';
import { clashOf, endClashes, isTaken } from './clashes.ts';
import { type BookingRow, bookingEvents, type KeptLine, serviceBookings } from './rows.ts';
import { undoSettled } from './settleBooking.ts';
import { waitingDeposit } from './waitingDeposit.ts';

/** From where a booking may go where. Who was marked by mistake comes back. */
const moves: Record<string, readonly string[]> = {
  pending_dp: ['booked', 'arrived', 'no_show', 'cancelled'],
  booked: ['arrived', 'no_show', 'cancelled'],
  arrived: ['done', 'booked'],
  no_show: ['booked', 'arrived'],
  done: [],
  cancelled: ['arrived'],
};

export const bookingVisitRoutes = resource('booking_visits', (route) => {
  route.post(
    '/v1/bookings/:booking_id/arrive',
    { who, fromQueue: true, body: ArriveBooking, answer: BookingAnswer },
    (call) => ({ booking: setStatus(call, { ...call.body, to: 'arrived' }) }),
  );

  route.post(
    '/v1/bookings/:booking_id/status',
    { who, fromQueue: true, body: SetBookingStatus, answer: ServiceBooking },
    (call) => setStatus(call, call.body),
  );
});

type Visit = SetBookingStatus & Pick<ArriveBooking, 'force'>;

interface Change {
  call: BusinessCall;
  before: BookingRow;
  /** With those who were chosen just now. */
  assigned: KeptLine[];
  device_id?: string | undefined;
  at: string;
}

/** What is otherwise once a visit has a status, and what its story says of it. */
type After = Partial<BookingRow> & { lines: KeptLine[]; event?: Parameters<typeof noteEvent>[2] };

const NOT_HERE = { arrived_at: null, arrived_device_id: null };

const steps: Partial<Record<SetBookingStatus['to'], (change: Change) => After>> = {
  arrived({ call, before, assigned, device_id, at }) {
    const lines = begunNow(call, before, assigned, at);
    return {
      lines,
      lines_planned: lines === assigned ? null : assigned,
      arrived_at: at,
      arrived_device_id: call.db.find(devices, device_id)?.id || null,
    };
  },

  booked({ call, before, assigned }) {
    const { lines_planned: planned, status } = before;
    const lines = planned ?? assigned;
    // Somebody else may have got the hour of guests who hadn't come. Once they are here, they are served.
    const conflicted = planned
      ? isTaken({ ...call, isFromQueue: true }, { ...before, lines })
      : status === 'no_show'
        ? isTaken(call, before)
        : before.conflicted;
    return { ...NOT_HERE, lines, lines_planned: null, conflicted };
  },

  done({ call, before, assigned, at }) {
    const { arrived_at } = before;
    const hasPaid = guestsWhoPaid(call.db, before);
    if (hasPaid.length === 0) return { arrived_at, lines: assigned, event: 'booking.left' };
    // Some have paid, and the others never came: their people are free.
    const lines = assigned.map((line) =>
      hasPaid.includes(line.guest_no) ? line : { ...line, cancelled_at: at },
    );
    return { arrived_at, lines, event: 'booking.others_absent' };
  },

  cancelled: ({ assigned }) => ({ ...NOT_HERE, lines: assigned }),

  no_show({ call, before, assigned, at }) {
    refuseEarly(call, before, at);
    return { ...NOT_HERE, lines: assigned };
  },
};

function setStatus(call: BusinessCall & { params: { booking_id: string } }, body: Visit): ServiceBooking {
  const { db, params } = call;
  const before = db.get(serviceBookings, params.booking_id);
  const { to, device_id } = body;
  if (before.status === to || (to === 'arrived' && before.status === 'done')) {
    refuseOtherTill(call, before, body);
    // The answer to the first press got lost.
    return bookingOf(db, before);
  }
  // Whoever came has come, whatever somebody at another till has concluded since.
  if (!noteWord(call, 'visit', before.id) && to !== 'arrived') refuse(409, 'newer_word');
  const step = moves[before.status]?.includes(to) ? steps[to] : undefined;
  if (!step || (to === 'cancelled' && waitingDeposit(call, before))) {
    return refuse(422, 'booking_status_invalid', { details: { status: before.status } });
  }
  const at = happenedAt(call, body.arrived_at, { ...body, since: before.created_at });
  const deposit = depositAgain(call, before, body);

  const given = new Map(body.reassign?.map(({ line_id, staff_id }) => [line_id, staff_id]));
  const assigned = before.lines.map((line) =>
    given.has(line.id) ? { ...line, staff_id: given.get(line.id) ?? null } : line,
  );
  const { event, ...after } = step({ call, before, assigned, device_id, at });
  const booking = db.update(serviceBookings, before.id, {
    status: to,
    conflicted: false,
    ...after,
    ...spanOfLines(after.lines),
    guests: body.guests,
    ...deposit,
  });
  endClashes(call, booking.outlet_id);
  noteEvent(call, booking, event ?? `booking.${to}`);
  if (event === 'booking.left' || wasServed(call, before, to)) noteUnpaid(call, booking);
  tellSchedules(call, booking);
  return bookingOf(db, booking);
}

/** Whoever comes after all, or is expected again, has what had become of their deposit undone. */
function depositAgain(call: BusinessCall, before: BookingRow, { to, force }: Visit): Partial<BookingRow> {
  const { isFromQueue } = call;
  const isBack = (to === 'arrived' || to === 'booked') && before.dp_outcome !== null;
  const money = isBack ? undoSettled(call, before) : {};
  // Whoever was expected again has been told of it.
  const isSettled =
    isBack &&
    to === 'arrived' &&
    before.status !== 'booked' &&
    before.dp_outcome !== 'credit' &&
    !money.dp_order_id;
  if (isSettled && !force && !isFromQueue) refuse(422, 'booking_dp_already_settled');
  if (before.status === 'cancelled' && !isFromQueue && !force) {
    refuse(422, 'booking_status_invalid', { details: { status: before.status } });
  }
  return { ...(isSettled && { arrived_after_settle: isFromQueue }), ...money };
}

/** That somebody isn't here yet takes back a wrong press, until they should have been served. */
function wasServed({ db, saidAt }: BusinessCall, before: BookingRow, to: Visit['to']): boolean {
  const { status, starts_at, ends_at, arrived_at } = before;
  if (status !== 'arrived' || to !== 'booked' || guestsWhoPaid(db, before).length > 0) return false;
  // Whoever comes late to somebody with other guests keeps their hour, which may be over by then.
  const sinceArrival = Date.parse(saidAt) - Date.parse(arrived_at ?? starts_at);
  return sinceArrival >= Date.parse(ends_at) - Date.parse(starts_at);
}

/** They were served and have gone: the owner hears of it, as of a cart that is emptied. */
function noteUnpaid({ db, user }: BusinessCall, booking: BookingRow): void {
  const amount = addAmounts(liveLines(booking).map((line) => line.price_snapshot_minor));
  recordAudit(db, {
    event_type: 'visit_unpaid',
    outlet_id: booking.outlet_id,
    shift_id: openShiftAt(db, booking.outlet_id)?.id,
    actor_user_id: user.id,
    payload_summary: `${booking.contact_name}: ${formatIDR(amount)}`,
    details: { amount },
  });
}

/** Two people at two tills welcome the same customer: the second must not open a bill of their own. */
function refuseOtherTill({ db, isFromQueue }: BusinessCall, booking: BookingRow, { to, device_id }: Visit) {
  const { arrived_device_id: first, arrived_at: at } = booking;
  if (to !== 'arrived' || isFromQueue || !device_id || !first || first === device_id) return;
  const arrived = db.first(
    bookingEvents,
    { booking_id: booking.id, type: 'booking.arrived' },
    { order: '-created_at' },
  );
  // Tills have no names of their own; whoever stands there does.
  const device_name = db.find(users, arrived?.user_id)?.display_name || '';
  refuse(409, 'booking_already_arrived', { device_name, at });
}

/** Nobody is given up before they could have come. In a queue the hour of the tap counts. */
function refuseEarly({ db }: BusinessCall, { outlet_id, starts_at }: BookingRow, at: string): void {
  const { no_show_after_min } = settingsOf(db, outlet_id);
  const from = new Date(Date.parse(starts_at) + no_show_after_min * 60_000).toISOString();
  if (at < from) refuse(422, 'booking_no_show_too_early', { from });
}

/**
 * Who comes on another day than booked is served now. On the day itself, so is who comes early or late, as long as nobody
 * else was promised that time; otherwise they wait for their hour, or make the next one wait.
 */
function begunNow({ db, now }: BusinessCall, before: BookingRow, lines: KeptLine[], at: string): KeptLine[] {
  const { id, outlet_id, starts_at } = before;
  const outlet = db.get(outlets, outlet_id);
  const begun = begunAt({ starts_at, lines }, Date.parse(at));
  if (openDate(outlet, starts_at) !== openDate(outlet, at)) return begun;
  const isOnTime = Math.abs(Date.parse(at) - Date.parse(starts_at)) < ON_TIME_MS;
  return isOnTime || clashOf(db, now, { id, outlet_id, lines: begun }) ? lines : begun;
}
