import { firstMonthOf } from '@meradin/domain/courses/courseBills';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import {
  CourseChange,
  CourseEnrolment,
  CourseList,
  CourseQuery,
  NewCourseEnrolment,
} from '@meradin/wire/courses/courses';
import { items } from '../catalog/itemRows.ts';
import { seatComing } from '../classes/seatCourses.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { customers } from '../customers/rows.ts';
import { outlets } from '../outlet/outlets.ts';
import { courseEnrolments, courseOf, courseReminders } from './rows.ts';

const path = '/v1/kursus/enrolments';
const answer = CourseEnrolment;
const tells = 'members_changed';

export const courseRoutes = resource('course_enrolments', (route) => {
  const who = { can: 'sales.order.create' } as const;
  route.get('/v1/kursus/sync', { who, query: CourseQuery, answer: CourseList }, ({ db, query }) => {
    const { id: outlet_id } = db.get(outlets, query.outlet_id);
    const rows = db.list(courseEnrolments, { outlet_id });
    const payers = new Set(rows.map(({ payer_customer_id }) => payer_customer_id));
    const reminders = [...payers].flatMap((id) => db.find(courseReminders, id) ?? []);
    return {
      enrolments: rows.map((row) => courseOf(db, row)),
      reminded: Object.fromEntries(reminders.map(({ id, at }) => [id, at])),
    };
  });

  route.post(path, { who, body: NewCourseEnrolment, answer, tells }, ({ db, body, now }) => {
    const { id, outlet_id, course_item_id, customer_id, start_month } = body;
    // An answer may get lost, and the sheet be sent again.
    const known = db.find(courseEnrolments, id);
    if (known) return courseOf(db, known);
    const plan = db.find(items, course_item_id)?.member;
    if (plan?.billing !== 'monthly_due') refuse(422, 'not_a_course');
    const payer = db.get(customers, customer_id);
    const name = body.participant_name?.trim();
    const participant =
      name && name !== payer.name
        ? db.insert(customers, { name, phone: null, tier: 'reguler', loyalty_points: 0, notes: '' })
        : payer;
    const joined_on = businessToday(Date.parse(now), outletClock(db.get(outlets, outlet_id)));
    const row = db.insert(courseEnrolments, {
      ...{ id, outlet_id, course_item_id, joined_on, stop_month: null, skipped_months: [] },
      ...{ participant_customer_id: participant.id, payer_customer_id: payer.id },
      first_month: firstMonthOf(start_month, joined_on, plan?.first_month_cutoff_day),
    });
    seatComing(db, outlet_id, course_item_id, now);
    return courseOf(db, row);
  });

  route.patch(
    `${path}/:course_enrolment_id`,
    { who: { can: 'kursus.billing.adjust' }, body: CourseChange, answer, tells },
    ({ db, params, body, now }) => {
      const row = db.update(courseEnrolments, params.course_enrolment_id, body);
      seatComing(db, row.outlet_id, row.course_item_id, now);
      return courseOf(db, row);
    },
  );
});
