import { aConfig } from '../config.fixture.ts';
import { aSnapshot, wib } from '../session.fixture.ts';
import type { RentalEventPayload, RentalRecordEvent, RentalSessionRecord } from './sessionRecord.ts';
import { buildRentalTerms } from './terms.ts';

/** A stored session for tests: open time on a table at 30,000 an hour since 19:00. */
export function aRecord(over: Partial<RentalSessionRecord> = {}): RentalSessionRecord {
  return {
    startedAt: clock('19:00'),
    mode: 'open',
    terms: buildRentalTerms(aConfig(), 'T1', null, 0, {}),
    snapshot: aSnapshot({ pajakHiburanBp: 1000 }),
    events: [],
    ...over,
  };
}

export function anEvent(
  type: string,
  at: string,
  payload: RentalEventPayload = {},
  clientEventId?: string,
): RentalRecordEvent {
  return { type, at: clock(at), deviceId: 'till', clientEventId, payload };
}

/** The instant of a clock time on the session's evening. */
export const clock = (time: string) => wib(`2026-03-07 ${time}`);
