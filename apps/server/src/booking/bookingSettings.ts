/*
 * Answers, changes and stores the booking rules and the weekly booking hours of an outlet.
 * Whatever was never stored is filled in from USUAL on reading, so an outlet needs no row until
 * its first change. Both writing routes go through keep, which raises the version, and then read
 * the row again for their answer. When an outlet's opening hours change, its stored week may move
 * along through that same keep.
 */
import { serviceBookingDPRuleValid } from '@meradin/domain/booking/downPayment';
import { clockMinutes } from '@meradin/domain/text/clockMinutes';
import {
  type BookingHourRow,
  type BookingHours,
  type BookingSettings,
  BookingSettingsAnswer,
  BookingSettingsChange,
  PutBookingHours,
} from '@meradin/wire/booking/bookingSettings';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import type { RowOf } from '../core/store/table.ts';
import { rowAt } from '../core/then.ts';
import { followOutlets, outlets } from '../outlet/outlets.ts';
import { refuseWithoutModule } from './moduleOn.ts';
import { type BookingRow, bookingSettings } from './rows.ts';

/**
 * An outlet without a row reads version 0, so its first change has to send expected_version 0.
 */
const USUAL: BookingSettings = {
  slot_step_min: 15,
  lead_min: 0,
  horizon_days: 60,
  dp_mode: 'none',
  dp_value: 0,
  price_mode: 'at_booking',
  no_show_grace_min: 10,
  no_show_after_min: 15,
  no_show_dp_action: 'ask',
  free_cancel_hours: 24,
  late_cancel_action: 'credit',
  late_cancel_pct: 50,
  customer_can_reschedule: true,
  reschedule_until_hours: 24,
  customer_can_cancel: true,
  confirm_whatsapp: true,
  reminder_hours_before: 24,
  reminder2_hours_before: 0,
  no_show_whatsapp: false,
  any_staff_label: '',
  walkin_blocks_calendar: true,
  dp_hold_min: 30,
  quiet_from: '21:00',
  quiet_until: '08:00',
  link_undo_hours: 24,
  credit_valid_days: 90,
  version: 0,
};
/**
 * Minutes since midnight: 540, 1260 and 1440.
 */
const [OPENS, CLOSES, DAY_MIN] = [9 * 60, 21 * 60, 24 * 60];

const who = { can: 'settings.outlet.manage' } as const;
const answer = BookingSettingsAnswer;
const tells = 'settings_changed';

export const bookingSettingsRoutes = resource('booking_settings', (route) => {
  const read = { who: { can: 'booking.view' } as const, answer };
  route.get('/v1/outlets/:outlet_id/booking-settings', read, ({ db, params }) =>
    answerOf(db, db.get(outlets, params.outlet_id)),
  );

  route.patch(
    '/v1/outlets/:outlet_id/booking-settings',
    { who, tells, body: BookingSettingsChange, answer },
    (call) => {
      const { db, params, body } = call;
      const outlet = db.get(outlets, params.outlet_id);
      refuseWithoutModule(outlet);
      // expected_version only serves the comparison below; left in change, it would be stored with
      // the settings.
      const { expected_version, ...change } = body;
      const before = settingsOf(db, outlet.id);
      if (before.version !== expected_version) refuse(409, 'booking_settings_changed');
      // The rule is tested on the merged settings, because a change may bring dp_mode without
      // dp_value or the reverse.
      const after = { ...before, ...change };
      if (!serviceBookingDPRuleValid(after.dp_mode, after.dp_value)) {
        refuse(422, 'booking_settings_invalid', { fields: ['dp_value'] });
      }
      keep(call, outlet.id, after);
      return answerOf(db, outlet);
    },
  );

  route.put('/v1/outlets/:outlet_id/booking-hours', { who, tells, body: PutBookingHours, answer }, (call) => {
    const { db, params, body } = call;
    const outlet = db.get(outlets, params.outlet_id);
    refuseWithoutModule(outlet);
    // Sunday may come as 0 and is kept as 7. Seven days with both a 0 and a 7 among them thus give
    // six different weekdays and are refused.
    const days = body.days.map((day) => ({ ...day, weekday: day.weekday || 7 }));
    const isWhole = new Set(days.map(({ weekday }) => weekday)).size === 7;
    if (!isWhole || !days.every(isDay)) refuse(422, 'booking_settings_invalid', { fields: ['days'] });
    // The settings pass through unchanged, but the version still rises: a settings change based on
    // the earlier version gets 409.
    keep(call, outlet.id, settingsOf(db, outlet.id), days);
    return answerOf(db, outlet);
  });
});

/**
 * Hours of a closed day aren't looked at. An open day must end later than it begins, so 16:00 to
 * 01:00 (960 and 60) is refused.
 */
const isDay = ({ closed, open_min, close_min }: BookingHourRow) => closed || open_min < close_min;

function keep({ db, publish }: BusinessCall, id: string, settings: BookingSettings, days?: BookingHourRow[]) {
  const next = { ...settings, version: settings.version + 1 };
  // Without days, the stored week stays untouched; a new row starts with an empty one, which
  // hoursBy takes for none.
  if (db.find(bookingSettings, id)) db.update(bookingSettings, id, { ...next, ...(days && { days }) });
  else db.insert(bookingSettings, { ...next, id, days: days ?? [] });
  publish(id, { kind: 'booking_changed' });
}

export const settingsOf = (db: Db, outletId: string): BookingSettings =>
  withUsual(db.find(bookingSettings, outletId));

type Agreed = Pick<BookingRow, 'outlet_id' | 'created_at' | 'rules_of'>;

/** Whoever pays ahead agrees to the rules of the day on which they book. */
export const agreedRules = (db: Db, { outlet_id, created_at, rules_of }: Agreed): BookingSettings =>
  withUsual(rowAt(db, bookingSettings, outlet_id, rules_of ?? created_at));

/** What becomes of their money when they don't come. */
export function cancelRule(db: Db, booking: Agreed) {
  const { free_cancel_hours, late_cancel_action, late_cancel_pct, no_show_dp_action, credit_valid_days } =
    agreedRules(db, booking);
  return { free_cancel_hours, late_cancel_action, late_cancel_pct, no_show_dp_action, credit_valid_days };
}

function withUsual(row: RowOf<typeof bookingSettings> | undefined): BookingSettings {
  // id and days are taken off so that the result is settings alone; without a row, nothing is left
  // to override USUAL.
  const { id: _id, days: _days, ...own } = row ?? { id: '', days: [] };
  return { ...USUAL, ...own };
}

export const hoursOf = (db: Db, outlet: Outlet): BookingHours =>
  hoursBy(outlet, db.find(bookingSettings, outlet.id)?.days);

/** Without hours for bookings, the outlet takes them while it is open. */
export function hoursBy(outlet: Outlet, days: BookingHours['days'] = []): BookingHours {
  const fallback = {
    open_min: clockMinutes(outlet.opens_at) ?? OPENS,
    close_min: clockMinutes(outlet.closes_at) ?? CLOSES,
  };
  return { days, fallback, source: days.length > 0 ? 'booking' : 'outlet' };
}

/** As a day of the week has them: bookings end at midnight. */
function usualDay(outlet: Outlet) {
  const { open_min, close_min } = hoursBy(outlet).fallback!;
  // 16:00 to 01:00 gives 960 and 60, so the day ends at 1440. Equal times become a day until
  // midnight as well.
  return { open_min, close_min: close_min > open_min ? close_min : DAY_MIN };
}

/**
 * One day off makes the whole week one of its own: it goes along while its open days have the outlet's hours. Of one that
 * never closes, nobody knows when it takes bookings.
 */
followOutlets((call, before, after) => {
  const { db } = call;
  const days = db.find(bookingSettings, after.id)?.days ?? [];
  const [was, is] = [usualDay(before), usualDay(after)];
  const isUsual = (day: typeof was) => day.open_min === was.open_min && day.close_min === was.close_min;
  // hoursBy gives hours even for an empty opening time, and a week that happens to equal those
  // must not move. Nothing is written either when the new hours come out the same as the old ones.
  if ([before, after].some(({ opens_at }) => opens_at === '') || isUsual(is) || days.length === 0) return;
  if (!days.every((day) => day.closed || isUsual(day))) return;
  // A closed day moves only if it had the outlet's hours: when 10-22 turns into 10-17, a closed
  // 12-14 stays 12-14.
  const moved = days.map((day) => (isUsual(day) ? { ...day, ...is } : day));
  keep(call, after.id, settingsOf(db, after.id), moved);
});

const answerOf = (db: Db, outlet: Outlet) => ({ ...settingsOf(db, outlet.id), hours: hoursOf(db, outlet) });
