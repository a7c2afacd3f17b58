import type { RentalOutletHours } from '../config.ts';
import type { RentalRecordEvent, RentalSessionRecord } from './sessionRecord.ts';

export type RentalStatus = 'running' | 'paused' | 'conflicted' | 'stopped' | 'voided';

/** What changes by itself reads of a session. */
export interface TimedSession {
  status: RentalStatus;
  stopped_at: number | null;
  unbilled?: boolean;
  record: RentalSessionRecord & { status?: string };
}

const JAKARTA_OFFSET = 420;
const DAY = 86_400;

/** When a pause ends by itself; null while nobody plays or it may last. */
export function autoResumeAt({ status, record }: Pick<TimedSession, 'status' | 'record'>): number | null {
  if (status !== 'paused') return null;
  const pause = lastPause(record.events ?? []);
  if (!pause) return null;
  const { auto_resume_at, auto_resume_min } = pause.payload ?? {};
  if (typeof auto_resume_at === 'number') return auto_resume_at;
  // Somebody has said that it lasts until they go on.
  if (auto_resume_min === null) return null;
  const minutes = typeof auto_resume_min === 'number' ? auto_resume_min : record.terms.maxPauseMinutes;
  if (minutes == null || (minutes <= 0 && typeof auto_resume_min !== 'number')) return null;
  return pause.at + minutes * 60;
}

const lastPause = (events: readonly RentalRecordEvent[]): RentalRecordEvent | undefined =>
  events
    .filter(({ type }) => type === 'paused')
    .reduce<RentalRecordEvent | undefined>(
      (last, event) => (last && last.at > event.at ? last : event),
      undefined,
    );

/**
 * The end by itself of a pause that was over sooner: a till without a connection tells late when its guests went on. None
 * where that was another pause, or where anything has come after its end.
 */
export function endToTakeBack<E extends Pick<RentalRecordEvent, 'type' | 'at' | 'payload'>>(
  events: readonly E[],
  wentOnAt: number,
): E | undefined {
  const pause = events.findLast(({ type }) => type === 'paused');
  const end = events.at(-1);
  if (!pause || end?.payload?.['auto'] !== true) return undefined;
  return pause.at <= wentOnAt && wentOnAt < end.at ? end : undefined;
}

/**
 * The closing time that ends a session which began at `startedAt`. Whoever comes after midnight plays within the hours
 * of the day before; whoever comes before the door opens plays until that day closes.
 */
export function autoStopAt(
  hours: readonly RentalOutletHours[],
  startedAt: number,
  utcOffsetMin: number,
): number | null {
  const rows = new Map(hours.filter(({ closed }) => !closed).map((row) => [row.weekday, row]));
  const offset = utcOffsetMin * 60;
  const start = startedAt + offset;
  const today = Math.floor(start / DAY);
  for (let day = today - 1; day <= today + 7 && rows.size > 0; day++) {
    // The first of January 1970 was a Thursday.
    const row = rows.get(((((day + 3) % 7) + 7) % 7) + 1);
    if (!row) continue;
    const opening = day * DAY + row.open_min * 60;
    const closing = day * DAY + row.close_min * 60 + (row.close_min <= row.open_min ? DAY : 0);
    const holds = day < today ? opening <= start && start < closing : start < closing;
    if (holds) return closing - offset;
  }
  return null;
}

/** When closing time ends a session that is played now; null where guests may play on. */
export function closesAt(
  { status, record }: Pick<TimedSession, 'status' | 'record'>,
  hours: readonly RentalOutletHours[] | null,
): number | null {
  const isCutOff =
    hours !== null &&
    record.terms.cutoffMode === 'auto_stop' &&
    record.mode !== 'open_table' &&
    (status === 'running' || status === 'paused');
  return isCutOff
    ? autoStopAt(hours, record.startedAt, record.snapshot?.utcOffsetMin ?? JAKARTA_OFFSET)
    : null;
}

/** When the first of some sessions changes by itself. */
export const nextAutoChange = (
  sessions: readonly Pick<TimedSession, 'status' | 'record'>[],
  hours: readonly RentalOutletHours[] | null,
): number =>
  Math.min(
    ...sessions.flatMap((session) => [
      autoResumeAt(session) ?? Infinity,
      closesAt(session, hours) ?? Infinity,
    ]),
  );

/** The session as it has become by itself: a pause that ended, or closing time. */
export function mirrorAuto<S extends TimedSession>(
  session: S,
  now: number,
  hours: readonly RentalOutletHours[] | null,
): S {
  const resumedAt = autoResumeAt(session);
  const resumed: S =
    resumedAt === null || resumedAt > now
      ? session
      : {
          ...session,
          status: 'running',
          record: {
            ...session.record,
            status: 'running',
            events: [
              ...(session.record.events ?? []),
              { type: 'resumed', at: resumedAt, deviceId: null, payload: { auto: true } },
            ],
          },
        };
  const stopAt = closesAt(resumed, hours);
  if (stopAt === null || stopAt > now) return resumed;
  return { ...resumed, status: 'stopped', stopped_at: stopAt, unbilled: true };
}

/**
 * The same for all sessions of an outlet. Of two starts on one unit, closing time may leave only one: then there is
 * nothing to decide any more, and it has ended as well.
 */
export function mirrorAll<S extends TimedSession & { table_id: string }>(
  sessions: readonly S[],
  now: number,
  hours: readonly RentalOutletHours[] | null,
): S[] {
  const current = sessions.map((session) => mirrorAuto(session, now, hours));
  const isAlone = ({ table_id }: S) =>
    current.filter((other) => other.table_id === table_id && PLAYING.has(other.status)).length === 1;
  return current.map((session) =>
    session.status === 'conflicted' && isAlone(session)
      ? mirrorAuto({ ...session, status: 'running', conflict_of: null }, now, hours)
      : session,
  );
}

const PLAYING: ReadonlySet<RentalStatus> = new Set(['running', 'paused', 'conflicted']);
