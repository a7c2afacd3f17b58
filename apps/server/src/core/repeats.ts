import Type from 'typebox';
import { refuse } from './refusal.ts';
import type { Db } from './store/store.ts';
import { table } from './store/table.ts';

/** What the server answered to each write that carried an id of its own; the id is the row's. */
const answered = table(
  'answered',
  Type.Object({
    id: Type.String(),
    route: Type.String(),
    /** The JSON as it went out; null for an answer without a body. */
    answer: Type.Union([Type.String(), Type.Null()]),
    created_at: Type.String(),
  }),
  {
    indexes: [['created_at']],
    steps: {
      // Sent again, it is booked and owed back.
      'money for goods that were gone was refused': `DELETE FROM answered
        WHERE route = 'POST /v1/titipan/:order_id/collect' AND answer ->> 'already_collected'
          AND answer ->> 'is_owed_back' IS NULL`,
    },
  },
);

/** The id by which a repeated request is known; the till makes it before it sends anything. */
export function eventIdOf(body: unknown, query: unknown, header: unknown): string | undefined {
  const { client_event_id, client_upload_id } = (body ?? {}) as Record<string, unknown>;
  // What deletes has no body.
  const { client_event_id: inQuery } = (query ?? {}) as Record<string, unknown>;
  return [client_event_id, client_upload_id, inQuery, header].find(
    (id) => typeof id === 'string' && id !== '',
  ) as string | undefined;
}

/**
 * The first answer when the write was done before. Bodies are never compared: the queued copy of a request
 * differs from the first try in its numbers and in ids that were local then.
 */
export function answeredBefore(
  db: Db,
  eventId: string,
  route: string,
): { answer: string | null } | undefined {
  const before = db.find(answered, eventId);
  if (before && unnamed(before.route) !== unnamed(route)) refuse(422, 'client_event_id_reused');
  return before;
}

/** An update may call the ids in a path by other names, and the till still gets the answer from before it. */
const unnamed = (route: string) => route.replace(/:\w+/g, ':');

/** More than all tills of an outlet send while an answer is on its way. */
const LATEST_WRITES = 60;

/** The ids of the writes that were answered last. */
export const latestWrites = (db: Db): string[] =>
  db.list(answered, {}, { order: '-created_at', limit: LATEST_WRITES }).map(({ id }) => id);

export function keepAnswer(db: Db, eventId: string, route: string, answer: string | null): void {
  db.insert(answered, { id: eventId, route, answer });
}
