/*
 * Serves the enrolments of customers in courses billed by the month: one route reads them for an
 * outlet, one enrols, one changes an enrolment. An enrolment runs from first_month up to but not
 * including stop_month, and a null stop_month means no end; months are text that sorts by time, so
 * they are compared as strings. Taking another course doesn't edit the row's course: takeOther
 * ends that row and opens a second one. Both writing routes call seatComing after their rows are
 * stored, and answer with courseOf as the reading route does.
 */
import { firstMonthOf, monthOf, monthsAfter } from '@meradin/domain/courses/courseBills';
import {
  CourseChange,
  CourseEnrolment,
  type CourseGroup,
  CourseList,
  CourseQuery,
  NewCourseEnrolment,
} from '@meradin/wire/courses/courses';
import { items } from '../catalog/itemRows.ts';
import { classTemplates } from '../classes/rows.ts';
import { seatComing } from '../classes/seatCourses.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { customers } from '../customers/rows.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { earlierPrices } from './earlierPrices.ts';
import { type CourseRow, courseEnrolments, courseOf, coursePayments, lastReminded } from './rows.ts';
import { unnamedFees } from './unnamedFees.ts';

const path = '/v1/kursus/enrolments';
const answer = CourseEnrolment;
const tells = 'members_changed';

export const courseRoutes = resource('course_enrolments', (route) => {
  const who = { can: 'sales.order.create' } as const;
  route.get('/v1/kursus/sync', { who, query: CourseQuery, answer: CourseList }, ({ db, query, now }) => {
    const outlet = db.get(outlets, query.outlet_id);
    const outlet_id = outlet.id;
    // Read for all outlets, since elsewhere and the earlier prices need more than this outlet's
    // rows.
    const all = db.list(courseEnrolments);
    const rows = all.filter((row) => row.outlet_id === outlet_id);
    // Ended enrolments count too, so the earlier prices of a course that somebody has left are
    // still sent.
    const taken = new Set(all.map(({ course_item_id }) => course_item_id));
    const payers = new Set(rows.map(({ payer_customer_id }) => payer_customer_id));
    // A payer who was never reminded gets no entry at all, rather than an empty one.
    const reminders = [...payers].flatMap((id) => {
      const at = lastReminded(db, outlet_id, id);
      return at ? [[id, at]] : [];
    });
    return {
      enrolments: rows.map((row) => courseOf(db, row)),
      elsewhere: all.filter((row) => row.outlet_id !== outlet_id).map((row) => courseOf(db, row)),
      earlier_prices: [...taken].flatMap((course_item_id) =>
        earlierPrices(db, course_item_id, outlet).map((price) => ({ course_item_id, ...price })),
      ),
      groups: groupsOf(db, outlet_id),
      unnamed: unnamedFees(db, outlet, now),
      reminded: Object.fromEntries(reminders),
    };
  });

  route.post(path, { who, body: NewCourseEnrolment, answer, tells }, ({ db, body, now }) => {
    const { id, outlet_id, course_item_id, customer_id, start_month, template_id = null } = body;
    // An answer may get lost, and the sheet be sent again.
    const sent = db.find(courseEnrolments, id);
    // This has to come before the checks below: the stored row would make the same sheet fail as
    // course_taken_already.
    if (sent) return courseOf(db, sent);
    const plan = db.find(items, course_item_id)?.member;
    if (plan?.billing !== 'monthly_due') refuse(422, 'not_a_course');
    if (!body.confirm_over) refuseFull(db, { outlet_id, course_item_id, template_id, start_month });
    const payer = db.get(customers, customer_id);
    const name = body.participant_name?.trim();
    const family = db.list(courseEnrolments, { payer_customer_id: payer.id });
    // A child who begins another course is the same child, at whichever outlet.
    const isChild = ({ participant_customer_id: child }: CourseRow) => db.get(customers, child).name === name;
    // No name, or the payer's own, means that the payer takes the course. Otherwise the name must
    // equal exactly that of a participant this payer already pays for; undefined stands for
    // somebody new.
    const known = !name || name === payer.name ? payer.id : family.find(isChild)?.participant_customer_id;
    // Only an enrolment without an end blocks another one. The same course in another group, or at
    // another outlet, is let through.
    const isTaken = family.some(
      (one) =>
        one.outlet_id === outlet_id &&
        one.participant_customer_id === known &&
        one.course_item_id === course_item_id &&
        one.template_id === template_id &&
        one.stop_month === null,
    );
    if (isTaken) refuse(409, 'course_taken_already');
    const newcomer = {
      name: name ?? '',
      phone: null,
      tier: 'reguler',
      loyalty_points: 0,
      notes: '',
    } as const;
    // Inserted after every refusal above, so a refused sheet leaves no new customer behind.
    const participant_customer_id = known ?? db.insert(customers, newcomer).id;
    const joined_on = businessDate(db.get(outlets, outlet_id), now);
    const row = db.insert(courseEnrolments, {
      id,
      outlet_id,
      course_item_id,
      template_id,
      joined_on,
      stop_month: null,
      skipped_months: [],
      participant_customer_id,
      payer_customer_id: payer.id,
      first_month: firstMonthOf(start_month, joined_on, plan?.first_month_cutoff_day),
    });
    seatComing(db, outlet_id, course_item_id, now);
    return courseOf(db, row);
  });

  route.patch(
    `${path}/:course_enrolment_id`,
    { who: { can: 'kursus.billing.adjust' }, body: CourseChange, answer, tells },
    ({ db, params, body, now }) => {
      // What remains in change is written to the row as it came, so fields that need work of their
      // own are taken out here.
      const { month_off: off, course_item_id, ...change } = body;
      const before = db.get(courseEnrolments, params.course_enrolment_id);
      const isOther = course_item_id && course_item_id !== before.course_item_id;
      // After a move these belong to the row of the other course, so the rest of the change lands
      // there and not on the ended one.
      const { id, skipped_months } = isOther ? takeOther(db, before, course_item_id, now) : before;
      // Only an explicit null reopens; a missing stop_month leaves the end alone. The end is read
      // from before, as the moved row may have lost it already.
      const away = change.stop_month === null ? monthsAway(db, before, now) : [];
      // The named month is always taken out and put back below only if it is off, so sending the
      // same change twice doesn't list it twice.
      const others = [...new Set([...skipped_months, ...away])].filter((month) => month !== off?.month);
      const row = db.update(courseEnrolments, id, {
        ...change,
        ...((off || away.length > 0) && { skipped_months: off?.is_off ? [...others, off.month] : others }),
      });
      seatComing(db, row.outlet_id, row.course_item_id, now);
      return courseOf(db, row);
    },
  );
});

/** Whoever goes on after an end wasn't there from then on up to last month. */
function monthsAway(db: Db, { outlet_id, stop_month }: CourseRow, now: string): string[] {
  // The list runs from twelve months back to last month; the current month isn't in it and so
  // stays billed.
  const month = monthOf(businessDate(db.get(outlets, outlet_id), now));
  // Nobody is asked for what is older.
  const year = Array.from({ length: 12 }, (_, at) => monthsAfter(month, at - 12));
  // Stopped from March and reopened in June gives March, April and May. An end still to come gives
  // none.
  return year.filter((each) => stop_month !== null && each >= stop_month);
}

/** The months before stay with the course that they took then, and what is paid ahead counts for the other one. */
function takeOther(db: Db, before: CourseRow, course_item_id: string, now: string): CourseRow {
  const { id: enrolment_id, outlet_id, participant_customer_id } = before;
  const plan = db.find(items, course_item_id)?.member;
  if (plan?.billing !== 'monthly_due') refuse(422, 'not_a_course');
  // The group isn't part of the search: being in any group of the other course counts as taking
  // it.
  const whose = { outlet_id, participant_customer_id, course_item_id, stop_month: null };
  const known = db.first(courseEnrolments, whose);
  // An answer may get lost, and the sheet be sent again: the first press has ended the other course.
  const hasMoved = known && before.stop_month !== null && before.stop_month <= known.first_month;
  if (known) return hasMoved ? known : refuse(409, 'course_taken_already');
  const today = businessDate(db.get(outlets, outlet_id), now);
  const from = firstMonthOf(monthOf(today), today, plan?.first_month_cutoff_day);
  // The later of the two: a move in May of a course that begins in September starts in September.
  const first_month = [from, before.first_month].sort().at(-1)!;
  const { id: _id, ...same } = before;
  // Another till may have ended the course by now: nothing is owed for it since, and the new one goes on.
  const hasEnded = before.stop_month !== null && before.stop_month <= first_month;
  // An end planned for later goes along: moved from June with a stop in August, the new row covers
  // June and July.
  const stop_month = hasEnded ? null : before.stop_month;
  // A group belongs to one course, so the old group can't be kept.
  const place = { ...same, course_item_id, template_id: null, first_month, stop_month };
  const row = db.insert(courseEnrolments, place);
  if (!hasEnded) db.update(courseEnrolments, enrolment_id, { stop_month: first_month });
  // With April to July paid and a move from June, June and July change rows while April and May
  // stay. Only the enrolment changes, not the amount.
  for (const { id, month } of db.list(coursePayments, { enrolment_id })) {
    if (month >= first_month) db.update(coursePayments, id, { enrolment_id: row.id });
  }
  // Both courses are gone through, as one loses a participant and the other gains one.
  for (const course of [before.course_item_id, course_item_id]) seatComing(db, outlet_id, course, now);
  return row;
}

function groupsOf(db: Db, outlet_id: string): CourseGroup[] {
  const courses = new Set(
    db
      .list(items, { kind: 'member' })
      .flatMap(({ id, member }) => (member?.billing === 'monthly_due' ? id : [])),
  );
  // Archived groups, and those whose course isn't billed by the month, are left out.
  return db
    .list(classTemplates, { outlet_id, archived_at: null })
    .filter(({ class_item_id }) => courses.has(class_item_id))
    .map(({ id, class_item_id: course_item_id, name, weekdays, start_min, capacity }) => ({
      id,
      course_item_id,
      name,
      weekdays,
      start_min,
      capacity,
    }));
}

/** A child more than there are places for is somebody's decision, not a slip. */
function refuseFull(
  db: Db,
  place: Pick<CourseRow, 'outlet_id' | 'course_item_id' | 'template_id'> & { start_month: string },
): void {
  const { outlet_id, course_item_id, template_id, start_month } = place;
  // Without a chosen group every group of the course is checked, and a single full one is enough
  // to refuse.
  const groups = db
    .list(classTemplates, { outlet_id, class_item_id: course_item_id, archived_at: null })
    .filter(({ id }) => template_id === null || id === template_id);
  if (template_id && groups.length === 0) refuse(404, 'not_found');
  // Whoever stops in the start month has left by then and frees the place.
  const running = db
    .list(courseEnrolments, { outlet_id, course_item_id })
    .filter(({ stop_month }) => stop_month === null || stop_month > start_month);
  for (const { id, capacity } of groups) {
    // An enrolment without a group takes a place in each group. With 6 in the group and 2 in none,
    // live is 8, which fills a capacity of 8.
    const live = running.filter((one) => one.template_id === null || one.template_id === id).length;
    // A capacity of 0 means no limit.
    if (capacity > 0 && live >= capacity) refuse(409, 'kursus_slot_full', { live, capacity });
  }
}
