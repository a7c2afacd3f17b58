import { isBilled } from '@meradin/domain/courses/courseBills';
import type { Db } from '../core/store/store.ts';
import { courseEnrolments } from '../courses/rows.ts';
import { classEnrolments, classSessions, type EnrolmentRow, type SessionRow } from './rows.ts';

/** Whoever takes a course has a place in each of its lessons, in the months for which they pay. */
export function seatCourse(db: Db, session: SessionRow, now: string): void {
  const { id: class_session_id, outlet_id, template_id, class_item_id: course_item_id, date } = session;
  if (!course_item_id) return;
  const coming = new Set(
    db
      .list(courseEnrolments, { outlet_id, course_item_id })
      .filter(({ first_month: firstMonth, stop_month: stopMonth, skipped_months: skipped, ...course }) => {
        const isTheirs = course.template_id === null || course.template_id === template_id;
        return isTheirs && isBilled(date.slice(0, 7), { firstMonth, stopMonth, skipped });
      })
      .map(({ participant_customer_id }) => participant_customer_id),
  );
  for (const place of db.list(classEnrolments, { class_session_id })) {
    // A trial that was called off, or that they only waited for, is no place in the lesson.
    const isKept =
      COMES.includes(place.status) && place.customer_id !== null && coming.delete(place.customer_id);
    if (!isKept && isSeat(place)) db.remove(classEnrolments, place.id);
  }
  for (const customer_id of coming) {
    db.insert(classEnrolments, {
      class_session_id,
      outlet_id,
      customer_id,
      guest_name: '',
      access: 'kursus',
      status: 'booked',
      status_at: now,
      membership_id: null,
      lot_id: null,
    });
  }
}

const COMES: readonly string[] = ['booked', 'attended', 'no_show', 'excused'];

/** Nobody has chosen it, and nothing has become of it yet. */
export const isSeat = ({ access, status, makeup_of }: EnrolmentRow): boolean =>
  access === 'kursus' && status === 'booked' && makeup_of === null;

/** After somebody has joined a course, or stays away from it. */
export function seatComing(db: Db, outlet_id: string, class_item_id: string, now: string): void {
  for (const session of db.list(classSessions, { outlet_id, class_item_id, status: 'scheduled' })) {
    if (session.starts_at > now) seatCourse(db, session, now);
  }
}
