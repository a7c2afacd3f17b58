import type { MemberState } from '../membership/memberStatus.ts';

export interface ClassMembership {
  id: string;
  status: MemberState;
  classAccess: 'all' | 'listed' | 'none';
  classItemIds: readonly string[];
}

export interface ClassLot {
  id: string;
  /** The last business day on which it is good. */
  expiresAt: string | null;
  contents: readonly { itemId: string; sessions: number }[];
}

export type ClassAccess =
  | { access: 'member'; membershipId: string }
  | { access: 'paket'; lotId: string }
  | { access: 'trial' }
  | { access: 'drop_in' };

export interface ClassVisitor {
  classItemId: string;
  date: string;
  trialAllowed: boolean;
  trialUsed: boolean;
  memberships: readonly ClassMembership[];
  lots: readonly ClassLot[];
}

export const opensClass = (
  { status, classAccess, classItemIds }: ClassMembership,
  classItemId: string,
): boolean =>
  status === 'active' &&
  (classAccess === 'all' || (classAccess === 'listed' && classItemIds.includes(classItemId)));

/** The ways in which somebody can take a place, what is paid already first. Paying for this one alone always works. */
export function kelasProposeAccess(visitor: ClassVisitor): ClassAccess[] {
  const { classItemId, date, memberships, lots } = visitor;
  const covers = ({ expiresAt, contents }: ClassLot) =>
    (expiresAt === null || expiresAt >= date) &&
    contents.some(({ itemId, sessions }) => itemId === classItemId && sessions > 0);
  return [
    ...memberships
      .filter((each) => opensClass(each, classItemId))
      .map(({ id }) => ({ access: 'member', membershipId: id }) as const),
    ...lots
      .filter(covers)
      .sort((a, b) => (a.expiresAt ?? '9999').localeCompare(b.expiresAt ?? '9999'))
      .map(({ id }) => ({ access: 'paket', lotId: id }) as const),
    ...(visitor.trialAllowed && !visitor.trialUsed ? [{ access: 'trial' } as const] : []),
    { access: 'drop_in' },
  ];
}

export interface ClassPlace {
  enrolmentId: string;
  startsAt: string;
  endsAt: string;
  status: string;
}

/** Of somebody's places, the one that they have come for: from some minutes before it begins until it ends. */
export function kelasAttendMatch<Place extends ClassPlace>(
  now: string,
  places: readonly Place[],
  windowMin: number,
): Place | null {
  const at = Date.parse(now);
  const distance = ({ startsAt }: Place) => Math.abs(Date.parse(startsAt) - at);
  const [match] = places
    .filter(({ status }) => status === 'booked' || status === 'attended')
    .filter(
      ({ startsAt, endsAt }) => Date.parse(startsAt) - windowMin * 60_000 <= at && at <= Date.parse(endsAt),
    )
    .sort((a, b) => distance(a) - distance(b));
  return match ?? null;
}

/** Whoever cancels too late may lose a session. */
export const kelasCancelOutcome = (
  at: string,
  startsAt: string,
  lateMin: number,
): 'cancelled' | 'late_cancelled' =>
  Date.parse(startsAt) - Date.parse(at) < lateMin * 60_000 ? 'late_cancelled' : 'cancelled';

export const LIVE_PLACES: readonly string[] = ['booked', 'attended'];
/** How many of its places a class has given away. */
export const kelasLiveCount = ({ enrolments = [] }: { enrolments?: readonly { status: string }[] }): number =>
  enrolments.filter(({ status }) => LIVE_PLACES.includes(status)).length;

const OWN_PLACES: readonly string[] = ['booked', 'waitlist', 'attended', 'excused'];

/** The place that somebody has in a class already stays theirs; `isIn` tells whether it is as they want it now. */
export function ownPlace<Place extends { id: string; customer_id: string | null; status: string }>(
  places: readonly Place[],
  wanted: { id: string; customer_id?: string | null | undefined; waitlist?: boolean | undefined },
): { own: Place | undefined; isIn: boolean } {
  const { id, customer_id = null, waitlist = false } = wanted;
  const own = places.find(
    (place) =>
      place.id === id ||
      (customer_id !== null && place.customer_id === customer_id && OWN_PLACES.includes(place.status)),
  );
  // Whoever had called off their lesson comes after all.
  const isIn = own?.status === 'waitlist' ? waitlist : own !== undefined && own.status !== 'excused';
  return { own, isIn };
}

export interface Lesson {
  id: string;
  class_item_id: string;
  starts_at: string;
  status: string;
  conflicted: boolean;
}

/** The lessons that make up for one that somebody has missed, the next one first. */
export const makeupTargets = <Of extends Lesson>(
  missed: Lesson,
  lessons: readonly Of[],
  days: number,
): Of[] =>
  lessons
    .filter((lesson) => makeupFault(missed, lesson, days) === null)
    .sort((one, other) => one.starts_at.localeCompare(other.starts_at));

/** Why a lesson doesn't make up for another one. */
export function makeupFault(
  missed: Lesson,
  lesson: Lesson,
  days: number,
): 'not_allowed' | 'item' | 'session' | 'window' | null {
  if (days <= 0) return 'not_allowed';
  if (lesson.class_item_id !== missed.class_item_id) return 'item';
  const after = Date.parse(lesson.starts_at) - Date.parse(missed.starts_at);
  if (lesson.id === missed.id || lesson.status !== 'scheduled' || lesson.conflicted || after <= 0) {
    return 'session';
  }
  return after > days * 86_400_000 ? 'window' : null;
}
