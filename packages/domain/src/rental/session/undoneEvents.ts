import type { RentalRecordEvent } from './sessionRecord.ts';

/** The client event ids of events that were undone later. */
export function rentalUndoneEventIds(events: readonly RentalRecordEvent[]): Set<string> {
  const undone = namedUndone(events);
  const standing: (string | null)[] = [];
  for (const { type, clientEventId = null, payload } of events) {
    if (type === 'extended' && !(clientEventId && undone.has(clientEventId))) standing.push(clientEventId);
    // An undo that names nothing takes back the latest extension still standing.
    const last = type === 'extend_undone' && !payload?.undo_of ? standing.pop() : null;
    if (last) undone.add(last);
  }
  return undone;
}

/** The extension that an undo takes back: the latest that stands. */
export function rentalLastExtension(
  events: readonly RentalRecordEvent[] = [],
): RentalRecordEvent | undefined {
  const undone = rentalUndoneEventIds(events);
  return events.findLast(
    ({ type, clientEventId }) => type === 'extended' && !undone.has(clientEventId ?? ''),
  );
}

/** The client event ids of the extensions that a later event took back by name. */
export function rentalExtendsTakenBack(events: readonly RentalRecordEvent[]): Set<string> {
  const named = namedUndone(events);
  return new Set(
    events.flatMap(({ type, clientEventId }) =>
      type === 'extended' && clientEventId && named.has(clientEventId) ? [clientEventId] : [],
    ),
  );
}

function namedUndone(events: readonly RentalRecordEvent[]): Set<string> {
  return new Set(events.flatMap(({ payload }) => payload?.undo_of || []));
}
