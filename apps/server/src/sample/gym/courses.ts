/*
 * Enrols a few children in the monthly course and records which months their parents have paid.
 * The registration item, the course and the payers are looked up among rows that earlier steps
 * inserted, so addGymOffers and addGymMembers have to run first. Each child becomes a new customer
 * without a phone, then gets an enrolment and one payment row for each paid month.
 */
import { monthOf, monthsAfter } from '@meradin/domain/courses/courseBills';
import { addDays } from '@meradin/domain/schedule/businessDay';
import { items } from '../../catalog/itemRows.ts';
import { courseEnrolments, coursePayments } from '../../courses/rows.ts';
import { customers } from '../../customers/rows.ts';
import { changeMemberSettings } from '../../membership/memberSettings.ts';
import { businessDate } from '../../outlet/businessDate.ts';
import type { SampleShop } from '../sampleShop.ts';
import { REGISTRATION } from './offers.ts';

/** Who pays for which children, and how many of the last months they have paid. */
const FAMILIES: [payer: string, children: string[], unpaid: number][] = [
  ['Ibu Rina Kusuma', ['Alya', 'Bima'], 1],
  ['Bambang Hadiprasetyo', ['Raka'], 2],
  ['Dewi Anggraeni', ['Naya'], 1],
  ['Lina Marlina', ['Sekar'], 0],
];
const MONTHS = 4;

/** Children paint every week; their parents pay until the tenth. */
export function addGymCourses({ db, outlet, now }: SampleShop): void {
  const registration = db.list(items).find(({ name_localized: name }) => name['id-ID'] === REGISTRATION[0])!;
  changeMemberSettings(db, outlet.id, { expected_version: 0, kursus_registration_item_id: registration.id });
  const today = businessDate(outlet, now);
  const month = monthOf(today);
  const course = db.list(items, { kind: 'member' }).find(({ member }) => member?.billing === 'monthly_due')!;
  for (const [payer, children, unpaid] of FAMILIES) {
    const { id: payer_customer_id } = db.first(customers, { name: payer })!;
    for (const name of children) {
      const child = db.insert(customers, {
        name,
        phone: null,
        tier: 'reguler',
        loyalty_points: 0,
        notes: '',
      });
      // MONTHS counts the current month too: with 4, a child seen in June has been enrolled since
      // March.
      const first_month = monthsAfter(month, 1 - MONTHS);
      const { id: enrolment_id } = db.insert(courseEnrolments, {
        outlet_id: outlet.id,
        course_item_id: course.id,
        participant_customer_id: child.id,
        payer_customer_id,
        joined_on: `${first_month}-02`,
        first_month,
        stop_month: null,
        skipped_months: [],
      });
      // Payments fill up from the oldest month, so the unpaid ones are the latest. With one
      // unpaid, March to May are paid and June is open; with none, June is paid as well.
      for (let at = 0; at < MONTHS - unpaid; at++) {
        const paid = monthsAfter(first_month, at);
        // Past months are paid on the 8th, before the course's due day of 10. The current month is
        // paid today, because its 8th may still lie ahead.
        const paid_on = paid === month ? today : addDays(`${paid}-01`, 7);
        db.insert(coursePayments, {
          enrolment_id,
          month: paid,
          order_id: enrolment_id,
          order_item_id: null,
          amount_minor: 400_000,
          paid_on,
        });
      }
    }
  }
}
