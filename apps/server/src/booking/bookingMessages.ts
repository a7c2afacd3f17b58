import { isQuietHour, serviceBookingReminderSendAt } from '@meradin/domain/booking/reminderTime';
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import type { BookingSettings } from '@meradin/wire/booking/bookingSettings';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { lineWithoutLinks } from '../core/plainLine.ts';
import type { Db } from '../core/store/store.ts';
import type { TimedCall, TimedJob } from '../core/timer.ts';
import { messageLocale } from '../customers/tellCustomer.ts';
import { outlets } from '../outlet/outlets.ts';
import { shopNameOf } from '../outlet/shopNameOf.ts';
import { whenAt } from '../outlet/whenAt.ts';
import { tellSchedules } from './bookingOf.ts';
import { settingsOf } from './bookingSettings.ts';
import { isClosedSince } from './closedSince.ts';
import { linkOf } from './customerPage.ts';
import { CUSTOMER_TEXTS, depositText } from './customerTexts.ts';
import { type BookingRow, bookingEvents, serviceBookings } from './rows.ts';

const DAY_MS = 86_400_000;
const SECOND_THOUGHTS_MS = 5 * 60_000;

type Stamp = 'confirm_sent_at' | 'reminder_sent_at' | 'reminder2_sent_at' | 'no_show_sent_at';

/**
 * Tells customers what was agreed, reminds them, and asks after those who didn't come. A server that was off for days
 * doesn't make up for what nobody needs any more. Who had booked before an outlet stopped with bookings still comes.
 */
export const sendBookingMessages: TimedJob = {
  name: 'messages about bookings',
  run(call) {
    const { db, now, sender } = call;
    // Where the shop writes itself, no customer counts as one that a message didn't reach.
    if (!sender.ways.includes('whatsapp')) return;
    for (const outlet of db.list(outlets, { archived_at: null })) {
      const rules = settingsOf(db, outlet.id);
      if (isQuietHour(Date.parse(now), rules.quiet_from, rules.quiet_until, utcOffsetOf(outlet))) continue;
      const since = new Date(Date.parse(now) - DAY_MS).toISOString();
      const coming = db.where(
        serviceBookings,
        `outlet_id = :outlet AND starts_at > :since
          AND contact_phone_e164 <> '' AND status IN ('booked', 'no_show')`,
        { outlet: outlet.id, since },
      );
      for (const booking of coming) {
        const due = dueMessages(booking, outlet, rules, now);
        if (due.length === 0 || isJustMissed(db, booking, now)) continue;
        // Nobody is asked to a closed door: the shop has to give them another hour first.
        if (booking.status === 'no_show' || !isClosedSince(db, outlet, booking))
          send(call, booking, outlet, due);
      }
    }
  },
};

/** Somebody may have marked the wrong one, and takes it back. */
function isJustMissed(db: Db, { id, status }: BookingRow, now: string): boolean {
  if (status !== 'no_show') return false;
  const marked = { booking_id: id, type: 'booking.no_show' };
  const { created_at = '' } = db.first(bookingEvents, marked, { order: '-created_at' }) ?? {};
  return Date.parse(now) - Date.parse(created_at) < SECOND_THOUGHTS_MS;
}

/** What a customer is to hear now, first what is said; whoever hears of their hour needs no second message about it. */
function dueMessages(booking: BookingRow, outlet: Outlet, rules: BookingSettings, now: string): Stamp[] {
  const { status, starts_at, created_at, moved_at } = booking;
  if (status === 'no_show') {
    // It asks whether they want to book again.
    const isAsked = rules.no_show_whatsapp && outlet.modules?.includes('booking');
    return isAsked && !booking.no_show_sent_at ? ['no_show_sent_at'] : [];
  }
  if (starts_at <= now) return [];
  const isDue = (hours: number) => {
    const { quiet_from, quiet_until } = rules;
    const at = serviceBookingReminderSendAt(
      Date.parse(starts_at),
      hours,
      quiet_from,
      quiet_until,
      utcOffsetOf(outlet),
    );
    // Whoever has agreed on the hour after that needs no reminder of it.
    return at !== null && at <= Date.parse(now) && at > Date.parse(moved_at ?? created_at);
  };
  const due: Record<string, boolean> = {
    confirm_sent_at: rules.confirm_whatsapp,
    reminder_sent_at: isDue(rules.reminder_hours_before),
    reminder2_sent_at: isDue(rules.reminder2_hours_before),
  };
  return (['confirm_sent_at', 'reminder_sent_at', 'reminder2_sent_at'] as const).filter(
    (stamp) => due[stamp] && !booking[stamp],
  );
}

function send(
  { db, now, settings, publish, sender, writeToCustomer }: TimedCall,
  booking: BookingRow,
  outlet: Outlet,
  due: readonly Stamp[],
) {
  const locale = messageLocale(outlet);
  const { confirmMessage, reminderMessage, missedMessage } = CUSTOMER_TEXTS[locale];
  const { contact_phone_e164: to } = booking;
  const name = lineWithoutLinks(booking.contact_name, 60);
  const shop = shopNameOf(db, outlet);
  const told = [
    name,
    whenAt(outlet, booking.starts_at, locale),
    shop,
    sender.opensLinks ? linkOf(db, booking, settings.url) : null,
  ] as const;
  const text =
    due[0] === 'no_show_sent_at'
      ? missedMessage(name, shop)
      : [
          (due[0] === 'confirm_sent_at' ? confirmMessage : reminderMessage)(...told),
          depositText(booking, locale, now),
        ]
          .filter(Boolean)
          .join('\n');
  const stamped = (at: string | null) => Object.fromEntries(due.map((stamp) => [stamp, at]));
  const isTold = writeToCustomer(to, text, (later) => {
    const known = later.db.find(serviceBookings, booking.id);
    // By now it may be for another hour, of which they hear anew.
    if (!known || due.some((stamp) => known[stamp] !== now)) return;
    later.db.update(serviceBookings, booking.id, { ...stamped(null), unreached_at: now });
    tellSchedules(later, booking);
  });
  // What can't go now is tried again, and meanwhile the shop knows whom to call.
  const isNews = isTold === (booking.unreached_at !== null);
  if (isTold || isNews) {
    const change = isTold ? { ...stamped(now), unreached_at: null } : { unreached_at: now };
    db.update(serviceBookings, booking.id, change);
  }
  if (isNews) tellSchedules({ publish }, booking);
}
