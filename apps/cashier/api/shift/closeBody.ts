/*
 * Maps a queued shift close to the request body, leaving out bills with placeholder ids and
 * turning empty id lists into undefined.
 */
import type { CloseShift } from '@meradin/wire/shift/shifts';
import { isPlaceholderId } from '../outbox/ids/placeholders';
import type { EntryOf } from '../outbox/queue/entry';

/** The count as it goes out, now or from the queue. */
export function closeBodyOf(entry: EntryOf<'closeShift'>): CloseShift {
  // Bills that never reached the server need no decision there.
  const known = (ids: string[] = []) => ids.filter((id) => !isPlaceholderId(id));
  const voided = known(entry.voidTabIds);
  const carried = known(entry.carryTabIds);
  // True when bills were to be voided but all had placeholder ids. Two such ids leave `voided`
  // empty, and `force_close_open_tabs` is dropped, since the server knows none of them. With no
  // bills named at all it is false, and the flag goes out as the entry has it.
  const isNoneLeft = voided.length === 0 && (entry.voidTabIds ?? []).length > 0;
  return {
    counted_cash: entry.countedCash,
    closed_by_user_id: entry.closedByUserId,
    client_event_id: entry.clientEventId,
    notes: entry.notes || undefined,
    denominations: entry.denominations,
    is_end_of_day: entry.isEndOfDay,
    force_close_open_tabs: (entry.forceCloseOpenTabs && !isNoneLeft) || undefined,
    void_tab_ids: voided.length > 0 ? voided : undefined,
    seen_tabs: voided.length > 0 ? entry.seenTabs : undefined,
    carry_tab_ids: carried.length > 0 ? carried : undefined,
    manager_override_user_id: entry.managerOverrideUserId,
    client_closed_at: entry.clientClosedAt ?? entry.clientCreatedAt,
    noncash_counts: entry.noncashCounts,
    cash_count_skipped: entry.cashCountSkipped || undefined,
  };
}
