import { LEFT_OVER_MS, PAID_FOLDS_MS } from '@meradin/domain/kitchen/lateness';
import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import { dishes, TINY } from './arrivals';
import { groupBy } from './groupBy';
import { type BoardRound, groupRounds, isCooking, roundKey } from './rounds';
import { dishKey } from './wholeDishes';

/** So long a changed quantity or table is marked. */
export const CHANGE_SHOWN_MS = 120_000;
/** So long a round that another screen has finished leaves its place marked. */
export const GONE_SHOWN_MS = 60_000;

const A_MINUTE = 60_000;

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
  about: {
    now: number;
    /** By the server's clock. */
    serverNow: number;
    isOwn: (lineId: string) => boolean;
    voided: ReadonlySet<string>;
  },
): BoardChanges {
  const old = new Map(before.map((row) => [row.item_id, row]));
  const lines = new Map<string, LineChange>();
  const [had, has] = [dishesByRound(before), dishesByRound(next)];
  for (const row of next) {
    const was = old.get(row.item_id);
    if (!was) continue;
    const change: LineChange = { at: about.now };
    // Who pays for one of two takes nothing off the stove.
    const isMoreOrLess = Math.abs(had(was) - has(row)) > TINY;
    if (Number(was.quantity) !== Number(row.quantity) && isMoreOrLess) change.quantity = was.quantity;
    if (was.table_code && was.table_code !== row.table_code) change.tableCode = was.table_code;
    if (was.fulfillment_type !== row.fulfillment_type) change.fulfillment = was.fulfillment_type;
    if (Object.keys(change).length > 1) lines.set(row.item_id, change);
  }
  const live = new Set(groupRounds(next, '').map(({ key }) => key));
  const cooking = new Set(next.filter(isCooking).flatMap(({ item_id, copy_of }) => [item_id, copy_of]));
  const gone = groupRounds(before, '').filter(
    ({ key, allLines, paidAtMs, sentAtMs }) =>
      !live.has(key) &&
      // Paid hours ago, or left over from yesterday, it leaves by itself.
      about.serverNow - sentAtMs < LEFT_OVER_MS - A_MINUTE &&
      !(paidAtMs !== null && about.serverNow - paidAtMs >= PAID_FOLDS_MS - A_MINUTE) &&
      !allLines.some(({ item_id }) => about.isOwn(item_id)) &&
      !allLines.every(({ item_id }) => about.voided.has(item_id)) &&
      // Joined to another bill, or on one that was opened again: it stands there.
      !allLines.some(({ item_id }) => cooking.has(item_id)),
  );
  return { lines, gone };
}

/** How many of a line's dish its round has. */
function dishesByRound(rows: readonly KitchenTicketRow[]): (row: KitchenTicketRow) => number {
  const sums = new Map([...groupBy(rows, roundKey)].map(([key, lines]) => [key, dishes(lines)]));
  return (row) => sums.get(roundKey(row))?.get(dishKey(row)) ?? 0;
}
