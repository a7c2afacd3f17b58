/*
 * Writes enrolments, attendance and cancellations for a class. Each exported write builds an entry
 * and passes it to write, which puts it in the outbox, applies it to the saved class days so that
 * the screen follows at once, and then starts sending.
 */
import type { KelasMark, KelasSession, NewKelasEnrolment } from '@meradin/wire/classes/classes';
import { peekClassDays, saveClassDays } from '../api/classes/classes';
import { clockNow } from '../api/http/serverClock';
import { drain } from '../api/outbox/drain';
import { enqueue } from '../api/outbox/queue/queue';
import { newClientEventId } from '../api/write/clientEventId';
import { type ClassWrite, type PlaceNames, withWrites } from './withWrites';

const now = () => new Date(clockNow()).toISOString();

export type NewPlace = Pick<
  NewKelasEnrolment,
  'customer_id' | 'guest_name' | 'access' | 'membership_id' | 'lot_id' | 'waitlist' | 'over_capacity'
>;

/**
 * Two separate ids: one names the place, the other the act of writing it.
 */
export const newPlace = (place: NewPlace): NewKelasEnrolment => ({
  ...place,
  id: newClientEventId(),
  client_event_id: newClientEventId(),
  at: now(),
});

/**
 * Makes a new event id at each call, so call it once per entry and keep the result where the id is
 * needed twice.
 */
const aboutOf = ({ id, outlet_id }: KelasSession) => ({
  clientEventId: newClientEventId(),
  enqueuedAt: now(),
  outletId: outlet_id,
  classSessionId: id,
});

/** All of them go through the queue: a class in the cellar is marked like any other. */
export async function enrolInClass(
  session: KelasSession,
  body: NewKelasEnrolment,
  names: PlaceNames,
): Promise<void> {
  const { client_event_id: clientEventId } = body;
  // The id from the body stands after the spread and so replaces the new one; entry and body must
  // carry the same.
  await write(session, { kind: 'kelasEnrolment', ...aboutOf(session), clientEventId, body }, names);
}

/** Somebody is here who had no place. */
export async function comeWithoutPlace(
  session: KelasSession,
  walk_in: NewKelasEnrolment,
  names: PlaceNames,
): Promise<void> {
  const about = aboutOf(session);
  // The new place travels inside the mark, so enrolling and attending are one entry and can't be
  // queued one without the other.
  const mark = { enrolment_id: walk_in.id, mark: 'attended', at: now(), walk_in } as const;
  const entry = {
    kind: 'kelasAttendance',
    ...about,
    mark: { ...mark, client_event_id: about.clientEventId },
  };
  await write(session, entry as ClassWrite, names);
}

export async function markPlaces(
  session: KelasSession,
  enrolmentIds: readonly string[],
  mark: KelasMark['mark'],
): Promise<void> {
  // One entry per place, each awaited before the next. If one can't be queued, those before it
  // stay written and the rest are not tried. An empty list writes nothing.
  for (const enrolment_id of enrolmentIds) {
    const about = aboutOf(session);
    const body = { enrolment_id, mark, at: now(), client_event_id: about.clientEventId };
    await write(session, { kind: 'kelasAttendance', ...about, mark: body });
  }
}

export const cancelPlace = (session: KelasSession, enrolmentId: string): Promise<void> =>
  write(session, { kind: 'kelasEnrolmentCancel', ...aboutOf(session), enrolmentId, at: now() });

const noNames: PlaceNames = () => ({ name: '', paid_with: '', sessions_left: null });

async function write(session: KelasSession, entry: ClassWrite, names = noNames): Promise<void> {
  // First the queue, then the screen: if this throws, the saved days are left untouched.
  await enqueue(entry);
  // Between the server's yes and its next list, nothing may look undone.
  const { outlet_id, date, id } = session;
  // With nothing saved for the outlet or the date, this works on an empty day, and no class is
  // made up for it.
  const days = peekClassDays(outlet_id) ?? {};
  const day = (days[date] ?? []).map((each) => (each.id === id ? withWrites(each, [entry], names) : each));
  void saveClassDays(outlet_id, { ...days, [date]: day });
  void drain();
}
