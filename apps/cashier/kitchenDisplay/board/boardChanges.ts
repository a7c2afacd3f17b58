import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import { type BoardRound, groupRounds, isCooking } from './rounds';

/** So long a changed quantity or table is marked. */
export const CHANGE_SHOWN_MS = 120_000;
/** So long a round that another screen has finished leaves its place marked. */
export const GONE_SHOWN_MS = 60_000;

/** What became of a line since the last answer, by somebody else's hand. */
export interface LineChange {
  at: number;
  quantity?: string;
  tableCode?: string;
  fulfillment?: string;
}

export interface BoardChanges {
  /** By line: what it was before. */
  lines: Map<string, LineChange>;
  /** Rounds that were made ready or served on another screen. */
  gone: BoardRound[];
}

export function boardChanges(
  before: readonly KitchenTicketRow[],
  next: readonly KitchenTicketRow[],
  about: { now: number; isOwn: (lineId: string) => boolean; voided: ReadonlySet<string> },
): BoardChanges {
  const old = new Map(before.map((row) => [row.item_id, row]));
  const lines = new Map<string, LineChange>();
  for (const row of next) {
    const was = old.get(row.item_id);
    if (!was) continue;
    const change: LineChange = { at: about.now };
    if (Number(was.quantity) !== Number(row.quantity)) change.quantity = was.quantity;
    if (was.table_code && was.table_code !== row.table_code) change.tableCode = was.table_code;
    if (was.fulfillment_type !== row.fulfillment_type) change.fulfillment = was.fulfillment_type;
    if (Object.keys(change).length > 1) lines.set(row.item_id, change);
  }
  const live = new Set(groupRounds(next, '').map(({ key }) => key));
  const cooking = new Set(next.filter(isCooking).map(({ item_id }) => item_id));
  const gone = groupRounds(before, '').filter(
    ({ key, allLines }) =>
      !live.has(key) &&
      !allLines.some(({ item_id }) => about.isOwn(item_id)) &&
      !allLines.every(({ item_id }) => about.voided.has(item_id)) &&
      // Joined to another bill: it stands there.
      !allLines.some(({ item_id }) => cooking.has(item_id)),
  );
  return { lines, gone };
}
