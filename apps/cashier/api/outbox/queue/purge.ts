import { serverNow } from '../../http/serverClock';
import { betweenDrains } from '../running';
import type { OutboxEntry, OutboxEntryKind } from './entry';
import { isEntryHeld } from './guard';
import { agesOutOfQuarantine } from './kinds';
import { editLists } from './lists';
import { removeEntries } from './removal';

const DAY_MS = 86_400_000;
const ENTRY_LIMIT_MS = 90 * DAY_MS;
const PICTURE_LIMIT_MS = 30 * DAY_MS;
/** No till ran this program before: a device that says so had lost its clock. */
const FIRST_DAY_MS = Date.parse('2026-01-01T00:00:00Z');

export interface Purge {
  removed: number;
  removedKinds: OutboxEntryKind[];
}

/** Forgets old refused entries that nobody looks for any more. Only by the server's clock: a wrong one would lose money. */
export function purgeOldQuarantineEntries(): Promise<Purge> {
  return betweenDrains(() => {
    const now = serverNow();
    if (now === null) return { removed: 0, removedKinds: [] };
    editLists(({ quarantine }) => ({
      quarantine: quarantine.map((entry) => withoutOldPicture(withPossibleTime(entry, now), now)),
    }));
    const removed = removeEntries(({ quarantine }) =>
      quarantine.filter(
        (entry) =>
          agesOutOfQuarantine(entry) && !isEntryHeld(entry) && parkedBefore(entry, now - ENTRY_LIMIT_MS),
      ),
    );
    return { removed: removed.length, removedKinds: removed.map(({ kind }) => kind) };
  });
}

/** Never true for a time that can't be read. */
const parkedBefore = ({ parkedAt = '' }: OutboxEntry, time: number) => Date.parse(parkedAt) < time;

function withPossibleTime(entry: OutboxEntry, now: number): OutboxEntry {
  const at = Date.parse(entry.parkedAt ?? '');
  return at > now || at < FIRST_DAY_MS ? { ...entry, parkedAt: new Date(now).toISOString() } : entry;
}

function withoutOldPicture(entry: OutboxEntry, now: number): OutboxEntry {
  if (entry.kind !== 'attendancePunch' || !entry.fileUri) return entry;
  if (!parkedBefore(entry, now - PICTURE_LIMIT_MS)) return entry;
  const { fileUri: _file, mimeType: _type, ...kept } = entry;
  return kept;
}
