import { findActiveTab } from '../api/bills/tabsCache';
import type { GuestDraft } from '../menuBook/messages';
import type { TableRun } from './run';

/** So long a table without a bill counts as taken by the same guests. */
const SAME_GUESTS_MS = 15 * 60_000;

interface LeftDraft {
  draft: GuestDraft;
  at: number;
  billId: string | null;
}

const left = new Map<string, LeftDraft>();

/** What guests had chosen and not ordered when they gave the device back. */
export function keepGuestDraft({ table, billId }: TableRun, draft: GuestDraft | undefined): void {
  if (draft) left.set(table.id, { draft, at: Date.now(), billId });
  else left.delete(table.id);
}

/** For the same guests again, and for nobody else. */
export function takeGuestDraft(tableId: string): GuestDraft | undefined {
  const found = left.get(tableId);
  left.delete(tableId);
  if (!found) return undefined;
  const { draft, at, billId } = found;
  const areTheSame = billId ? findActiveTab(billId) !== null : Date.now() - at < SAME_GUESTS_MS;
  return areTheSame ? draft : undefined;
}
