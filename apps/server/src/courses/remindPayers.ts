import type { ContactLocale } from '@meradin/domain/contact/contactLocale';
import {
  type CourseBill,
  type CourseTerms,
  courseBills,
  paidMonths,
} from '@meradin/domain/courses/courseBills';
import { feeCharge } from '@meradin/domain/courses/feeCharge';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { addDays } from '@meradin/domain/schedule/businessDay';
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import { RemindAnswer, RemindPayers } from '@meradin/wire/courses/courses';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { promisedTaxes } from '../bills/workedOut.ts';
import { lineWithoutLinks } from '../core/plainLine.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { TimedCall, TimedJob } from '../core/timer.ts';
import { customers } from '../customers/rows.ts';
import { tellCustomer } from '../customers/tellCustomer.ts';
import { memberSettingsOf } from '../membership/memberSettings.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { shopNameOf } from '../outlet/shopNameOf.ts';
import { courseTerms } from './earlierPrices.ts';
import { courseEnrolments, courseOf, courseReminders, lastReminded } from './rows.ts';

/** Nobody likes to be asked for money twice on one day. */
const REST_MS = 20 * 3_600_000;

const TEXTS: Record<ContactLocale, (names: string, shop: string, total: string) => string> = {
  id: (names, shop, total) => `iuran ${names} di ${shop} sebesar ${total} belum dibayar.`,
  en: (names, shop, total) => `the fee of ${names} at ${shop}, ${total}, hasn’t been paid yet.`,
  zh: (names, shop, total) => `${names}在${shop}的学费${total}还未支付。`,
};

export const courseReminderRoutes = resource('course_reminders', (route) => {
  route.post(
    '/v1/kursus/tagihan/remind',
    {
      who: { can: 'tagihan.reminder.send' },
      body: RemindPayers,
      answer: RemindAnswer,
      tells: 'members_changed',
    },
    (call) => {
      const { db, body, now } = call;
      const outlet = db.get(outlets, body.outlet_id);
      const isRested = (id: string) => {
        const last = lastReminded(db, outlet.id, id);
        return !last || Date.parse(now) - Date.parse(last) > REST_MS;
      };
      const rested = body.payer_ids.filter(isRested);
      if (rested.length === 0) refuse(429, 'reminder_rate_limited');
      const owed = owedBills(call, outlet);
      const owing = rested.filter((id) => owed.has(id));
      const without_phone = owing.filter((id) => !db.get(customers, id).phone);
      const reachable = owing.filter((id) => !without_phone.includes(id));
      const sent = reachable.filter((id) => remind(call, outlet, id, owed.get(id)!));
      if (reachable.length > 0 && sent.length === 0) {
        if (call.senderOf(call.tenantId).whatsApp === 'down') refuse(422, 'wa_unavailable');
        refuse(429, 'messages_limit');
      }
      return { sent, without_phone, ...(call.senderOf(call.tenantId).keeps && { is_kept: true }) };
    },
  );
});

/** Once for each fee that has been late for so many days, where the outlet wants it. */
export const remindLatePayers: TimedJob = {
  name: 'reminders of course fees',
  run(call) {
    const { db, now } = call;
    // Looking through all courses takes a while, and nobody minds an hour.
    if (new Date(now).getUTCMinutes() > 0) return;
    for (const outlet of db.list(outlets, { archived_at: null })) {
      const days = memberSettingsOf(db, outlet.id).spp_overdue_days_after;
      const hour = new Date(Date.parse(now) + utcOffsetOf(outlet) * 60_000).getUTCHours();
      if (days === 0 || hour < 9 || hour >= 19) continue;
      for (const [id, bills] of owedBills(call, outlet)) {
        const told = lastReminded(db, outlet.id, id) ?? '';
        const isNew = bills.some(
          ({ dueDate, daysLate }) => daysLate >= days && told.slice(0, 10) < addDays(dueDate, days),
        );
        if (isNew) remind(call, outlet, id, bills);
      }
    }
  },
};

type OwedBill = CourseBill & { participant_name: string; courseId: string };

/** What has fallen due, by who pays it. */
function owedBills({ db, now }: Pick<TimedCall, 'db' | 'now'>, outlet: Outlet): Map<string, OwedBill[]> {
  const { spp_reminder_days_before } = memberSettingsOf(db, outlet.id);
  const today = businessDate(outlet, now);
  const owed = new Map<string, OwedBill[]>();
  const termsOf = new Map<string, CourseTerms>();
  for (const row of db.list(courseEnrolments, { outlet_id: outlet.id })) {
    const { participant_name, payer_customer_id: payer, ...course } = courseOf(db, row);
    const { course_item_id } = course;
    const terms =
      termsOf.get(course_item_id) ?? courseTerms(db, course_item_id, outlet, spp_reminder_days_before);
    termsOf.set(course_item_id, terms);
    const place = {
      firstMonth: course.first_month,
      joinedOn: course.joined_on,
      stopMonth: course.stop_month,
      skipped: course.skipped_months,
      paid: paidMonths(course.payments),
    };
    const bills = courseBills(place, terms, today).filter(
      ({ state }) => state === 'due' || state === 'overdue',
    );
    if (bills.length === 0) continue;
    owed.set(payer, [
      ...(owed.get(payer) ?? []),
      ...bills.map((bill) => ({ ...bill, participant_name, courseId: course_item_id })),
    ]);
  }
  return owed;
}

/** Answers whether they hear of it. */
function remind(call: TellingCall, outlet: Outlet, id: string, bills: readonly OwedBill[]): boolean {
  const { db, now } = call;
  const courses = bills.map(({ courseId: item_id }) => ({ item_id }));
  const total = formatIDR(feeCharge(bills, promisedTaxes(db, outlet.id, courses)));
  const names = [...new Set(bills.map(({ participant_name }) => participant_name))];
  const about = lineWithoutLinks(names.join(', '));
  const shop = shopNameOf(db, outlet);
  const { spp_payment_note } = memberSettingsOf(db, outlet.id);
  const whose = { payer_customer_id: id, outlet_id: outlet.id };
  const last = db.first(courseReminders, whose);
  const isTold = tellCustomer(
    call,
    outlet,
    db.get(customers, id),
    (locale) =>
      [TEXTS[locale](about, shop, total), lineWithoutLinks(spp_payment_note)].filter(Boolean).join('\n'),
    (later) => {
      const noted = later.db.first(courseReminders, { ...whose, at: now });
      if (!noted) return;
      if (last) later.db.update(courseReminders, last.id, { at: last.at });
      else later.db.remove(courseReminders, noted.id);
      later.publish(null, { kind: 'members_changed' });
    },
  );
  if (!isTold) return false;
  if (last) db.update(courseReminders, last.id, { at: now });
  else db.insert(courseReminders, { ...whose, at: now });
  return true;
}

type TellingCall = Pick<TimedCall, 'db' | 'now' | 'writeToCustomer'>;
