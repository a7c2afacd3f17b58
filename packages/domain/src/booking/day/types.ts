import type { OpenDays } from '../../schedule/openDay.ts';
import type { BookingHoursDay, BookingHoursFallback } from '../dayWindow.ts';

/** One service of a booking, as tills and server know it. Times are ISO texts in UTC. */
export interface DayLine {
  id: string;
  item_id: string;
  name: string;
  price_snapshot_minor: number;
  staff_id: string | null;
  staff_name: string | null;
  assistant_staff_id: string | null;
  guest_no: number;
  guest_name: string | null;
  starts_at: string;
  ends_at: string;
  /** Until when it takes the person's time, with what has to follow on it. */
  block_until: string;
  cancelled_at: string | null;
}

export type DayBookingStatus = 'pending_dp' | 'booked' | 'arrived' | 'done' | 'no_show' | 'cancelled';

export interface DayBooking {
  id: string;
  status: DayBookingStatus;
  contact_name: string;
  starts_at: string;
  ends_at: string;
  conflicted: boolean;
  confirmed_at: string | null;
  hold_expires_at: string | null;
  dp_amount: number | null;
  dp_paid?: number;
  dp_outcome: string | null;
  /** Who of several guests has paid their own bill while the others still sit there. */
  paid_guests?: readonly number[];
  /** What was paid ahead hasn't gone onto any of their bills. */
  dp_waits?: boolean;
  order_id?: string | null;
  /** They had paid before they were served. */
  paid_first?: boolean | null;
  lines: readonly DayLine[];
  /** On a device: whether its writes still wait, or were refused. */
  pending?: 'none' | 'queued' | 'failed';
  /** False once it takes nobody's time, whatever its status says. */
  holdsSlot?: boolean;
}

export interface DayStaff {
  id: string;
  name: string;
  nickname?: string;
  color: number;
  /** The dates on which they work. */
  working: Readonly<Record<string, boolean>>;
  serves?: boolean;
  /** Works here no more. */
  has_left?: boolean;
}

/** All that the schedule of some days needs. */
export interface DayRecord<Booking extends DayBooking = DayBooking> extends OpenDays {
  hours: { days: readonly BookingHoursDay[]; fallback: BookingHoursFallback | null };
  staff: readonly DayStaff[];
  bookings: readonly Booking[];
  busy: readonly {
    staff_id: string;
    since: string | null;
    est_until: string | null;
    device_id: string | null;
    device_name: string;
  }[];
  /** How long customers without an appointment were served, who have gone by now. */
  served?: readonly { date: string; staff_id: string; minutes: number }[];
  class_holds?: readonly {
    staff_id: string;
    session_id: string;
    from: string;
    until: string;
    name: string;
  }[];
  settings?: { walkin_blocks_calendar: boolean };
}

export const liveLinesOf = <Line extends { cancelled_at: string | null }>(booking: {
  lines: readonly Line[];
}): Line[] => booking.lines.filter(({ cancelled_at }) => cancelled_at === null);

/** What is still to be paid: of guests who pay apart, some may have left. */
export const unpaidLinesOf = <Line extends Pick<DayLine, 'cancelled_at' | 'guest_no'>>({
  lines,
  paid_guests = [],
}: {
  lines: readonly Line[];
  paid_guests?: readonly number[];
}): Line[] => liveLinesOf({ lines }).filter(({ guest_no }) => !paid_guests.includes(guest_no));

/** What was paid ahead and is on no bill yet. */
export const dpPaid = ({
  dp_paid = 0,
  dp_waits = false,
  order_id = null,
  status,
}: Pick<DayBooking, 'dp_paid' | 'dp_waits' | 'order_id' | 'status'>): number =>
  status === 'done' || (order_id !== null && !dp_waits) ? 0 : dp_paid;

/** Its customer has yet to come. */
export const isExpected = ({ status }: Pick<DayBooking, 'status'>): boolean =>
  status === 'pending_dp' || status === 'booked';

/** Whether a booking keeps its people from others. */
export const holdsTime = ({
  status,
  holdsSlot,
  paid_first = false,
}: Pick<DayBooking, 'status' | 'holdsSlot' | 'paid_first'>): boolean =>
  (['pending_dp', 'booked', 'arrived'].includes(status) || (status === 'done' && paid_first === true)) &&
  holdsSlot !== false;

/** Its down payment was awaited for long enough: the hour is anybody's again. */
export const isHoldOver = (
  { status, hold_expires_at: until }: Pick<DayBooking, 'status' | 'hold_expires_at'>,
  nowMs: number,
): boolean => status === 'pending_dp' && until !== null && Date.parse(until) <= nowMs;

export const shownName = ({ nickname, name }: Pick<DayStaff, 'nickname' | 'name'>): string =>
  nickname?.trim() || name;
