import { ownPlace } from '@meradin/domain/classes/classRules';
import type { KelasEnrolment, KelasSession, NewKelasEnrolment } from '@meradin/wire/classes/classes';
import type { EntryOf, OutboxEntry } from '../api/outbox/queue/entry';

export type ClassWrite = EntryOf<'kelasEnrolment' | 'kelasEnrolmentCancel' | 'kelasAttendance'>;

export const isClassWrite = (entry: OutboxEntry): entry is ClassWrite =>
  entry.kind === 'kelasEnrolment' ||
  entry.kind === 'kelasEnrolmentCancel' ||
  entry.kind === 'kelasAttendance';

/** Who somebody is and what pays for their place, as the till can tell it. */
export type PlaceNames = (
  body: NewKelasEnrolment,
) => Pick<KelasEnrolment, 'name' | 'paid_with' | 'sessions_left'>;

/** A class with what the server doesn't know of yet. */
export function withWrites(
  session: KelasSession,
  writes: readonly ClassWrite[],
  namesOf: PlaceNames,
): KelasSession {
  const own = writes.filter(({ classSessionId }) => classSessionId === session.id);
  // Nobody comes to a class that was called off meanwhile.
  return own.length === 0 || session.status === 'cancelled'
    ? session
    : { ...session, enrolments: own.reduce(apply(namesOf), session.enrolments) };
}

const apply =
  (namesOf: PlaceNames) =>
  (places: KelasEnrolment[], write: ClassWrite): KelasEnrolment[] => {
    if (write.kind === 'kelasEnrolment') return withPlace(places, write.body, namesOf).places;
    if (write.kind === 'kelasEnrolmentCancel') {
      return places.map((place) =>
        place.id === write.enrolmentId ? mark(place, 'cancelled', write.at) : place,
      );
    }
    const { enrolment_id, walk_in, mark: as, at } = write.mark;
    const found = walk_in ? withPlace(places, walk_in, namesOf) : { places, id: enrolment_id };
    return found.places.map((place) => (place.id === found.id ? mark(place, as, at) : place));
  };

/** Whoever has a place in the class keeps it. */
function withPlace(places: KelasEnrolment[], body: NewKelasEnrolment, namesOf: PlaceNames) {
  const { id, customer_id = null, access, membership_id = null, lot_id = null } = body;
  const status = body.waitlist ? 'waitlist' : 'booked';
  const { own, isIn } = ownPlace(places, body);
  if (own) {
    return {
      id: own.id,
      places: isIn ? places : places.map((place) => (place === own ? mark(place, status, body.at) : place)),
    };
  }
  const about = { until: null, order_id: null, makeup_of: null, ...namesOf(body) };
  const place = {
    id,
    customer_id,
    access,
    status,
    status_at: body.at,
    membership_id,
    lot_id,
    ...about,
  } as const;
  return { id, places: [...places, place] };
}

/** The session of a package is gone with the tick, and back without it. */
function mark(place: KelasEnrolment, status: KelasEnrolment['status'], status_at: string): KelasEnrolment {
  const used = Number(status === 'attended') - Number(place.status === 'attended');
  const sessions_left = place.sessions_left === null ? null : place.sessions_left - used;
  return { ...place, status, status_at, sessions_left };
}
