import { kelasLiveCount } from '@meradin/domain/classes/classRules';
import type { KelasSession } from '@meradin/wire/classes/classes';
import { createStore } from '../platform/createStore';

const MINUTE_MS = 60_000;
/** From then on, people come in. */
const OPENS_MIN = 60;

/** The class that the timetable opens next: another screen has led there. */
export const requestedClass = createStore<{ id: string; date: string } | null>(null);

/** The first month of a course for which somebody still owes its fee. */
export type FeeOf = (customerId: string, courseItemId: string) => string | null;

export interface ClassState {
  phase: 'called_off' | 'over' | 'now' | 'later';
  taken: number;
  here: number;
  waiting: number;
  /** 0 where as many may come as like. */
  free: number;
  isFull: boolean;
  /** Who is here can be said. */
  isOpen: boolean;
  minutes: number;
}

export function classState(session: KelasSession, now: number): ClassState {
  const { capacity, enrolments, status } = session;
  const [starts, ends] = [Date.parse(session.starts_at), Date.parse(session.ends_at)];
  const taken = kelasLiveCount(session);
  const count = (wanted: string) => enrolments.filter((place) => place.status === wanted).length;
  const isOff = status === 'cancelled';
  return {
    phase: isOff ? 'called_off' : now >= ends ? 'over' : now >= starts ? 'now' : 'later',
    taken,
    here: count('attended'),
    waiting: count('waitlist'),
    free: Math.max(0, capacity - taken),
    isFull: capacity > 0 && taken >= capacity,
    isOpen: !isOff && now >= starts - OPENS_MIN * MINUTE_MS,
    minutes: (ends - starts) / MINUTE_MS,
  };
}

/** What somebody who opens the list wants to see: the class that runs, or the next one. */
export const currentClass = (sessions: readonly KelasSession[], now: number): KelasSession | undefined => {
  const held = sessions.filter(({ status }) => status === 'scheduled');
  return held.find(({ ends_at }) => Date.parse(ends_at) > now) ?? held.at(-1) ?? sessions[0];
};

/** A class that somebody has opened. */
export type OpenedClass = Pick<KelasSession, 'id' | 'date' | 'ends_at'>;
/** For so long after the end, names are still ticked. */
const TICKED_MS = 2 * 60 * MINUTE_MS;

/** The day of the timetable: the chosen one, or today. Midnight takes no class from whoever has it open. */
export const dayShown = (
  { picked, opened, today }: { picked: string | null; opened: OpenedClass | null; today: string },
  now: number,
): string =>
  picked ??
  (opened && opened.date < today && now < Date.parse(opened.ends_at) + TICKED_MS ? opened.date : today);

/** Whether somebody still has a class to hold, or holds one now. */
export const teachesAClass = (
  sessions: readonly Pick<KelasSession, 'status' | 'instructor_user_id' | 'ends_at'>[],
  userId: string,
  now: number,
): boolean =>
  userId !== '' &&
  sessions.some(
    ({ status, instructor_user_id, ends_at }) =>
      status === 'scheduled' && instructor_user_id === userId && Date.parse(ends_at) > now,
  );
