import type { ContactLocale } from '@meradin/domain/contact/contactLocale';
import { courseBills } from '@meradin/domain/courses/courseBills';
import { courseTermsOf } from '@meradin/domain/courses/courseTermsOf';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { RemindAnswer, RemindPayers } from '@meradin/wire/courses/courses';
import { items } from '../catalog/itemRows.ts';
import { lineWithoutLinks } from '../core/plainLine.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { customers } from '../customers/rows.ts';
import { tellCustomer } from '../customers/tellCustomer.ts';
import { memberSettingsOf } from '../membership/memberSettings.ts';
import { outlets } from '../outlet/outlets.ts';
import { courseEnrolments, courseOf, courseReminders } from './rows.ts';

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
      const { spp_reminder_days_before, spp_payment_note } = memberSettingsOf(db, outlet.id);
      const today = businessToday(Date.parse(now), outletClock(outlet));
      const all = db.list(courseEnrolments, { outlet_id: outlet.id }).map((row) => courseOf(db, row));
      const isRested = (id: string) => {
        const last = db.find(courseReminders, id);
        return !last || Date.parse(now) - Date.parse(last.at) > REST_MS;
      };
      const rested = body.payer_ids.filter(isRested);
      if (rested.length === 0) refuse(429, 'reminder_rate_limited');
      const sent: string[] = [];
      const without_phone: string[] = [];
      for (const id of rested) {
        const { name, phone } = db.get(customers, id);
        const bills = all
          .filter(({ payer_customer_id }) => payer_customer_id === id)
          .flatMap(({ participant_name, ...course }) => {
            const terms = courseTermsOf(db.find(items, course.course_item_id), spp_reminder_days_before);
            const place = {
              ...{ firstMonth: course.first_month, joinedOn: course.joined_on, stopMonth: course.stop_month },
              ...{ skipped: course.skipped_months, paid: course.payments.map(({ month }) => month) },
            };
            return courseBills(place, terms, today)
              .filter(({ state }) => state !== 'later')
              .map((bill) => ({ ...bill, participant_name }));
          });
        if (bills.length === 0) continue;
        if (!phone) {
          without_phone.push(id);
          continue;
        }
        const total = formatIDR(bills.reduce((sum, { price, lateFee }) => sum + price + lateFee, 0));
        const names = [...new Set(bills.map(({ participant_name }) => participant_name))];
        const about = lineWithoutLinks(names.join(', '));
        const shop = lineWithoutLinks(outlet.name, 60);
        tellCustomer(call, outlet, { name, phone }, (locale) =>
          [TEXTS[locale](about, shop, total), spp_payment_note].filter(Boolean).join('\n'),
        );
        if (db.find(courseReminders, id)) db.update(courseReminders, id, { at: now });
        else db.insert(courseReminders, { id, at: now });
        sent.push(id);
      }
      return { sent, without_phone };
    },
  );
});
