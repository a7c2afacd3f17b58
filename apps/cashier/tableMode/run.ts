import type { Cart } from '../cart/cart';
import { holdGuestToasts } from '../kit/modal/guestScreenHolds';
import type { MenuBookView } from '../menuBook/BookPage';
import { createStore } from '../platform/createStore';
import { type MejaHandBack, markMejaHandBackPending, setMejaHandBack } from './handBack';

interface RunRound {
  cid: string;
  dishes: number;
  /** On the guests' bill. Until then somebody has to look after it. */
  isPlaced: boolean;
}

/** Guests at one table have the device. */
export interface TableRun {
  outletId: string;
  table: { id: string; code: string };
  /** Also what tells one run from the next. */
  since: number;
  /** The guests' own bill, where several parties share the table; null until their first order. */
  billId: string | null;
  /** For whom the cashier had begun the order at this table: the first bill is theirs, a later one may be of others. */
  begunFor?: Pick<Cart, 'party' | 'customer' | 'customerName'>;
  /** Somebody has said that they aren't the guests who were seated there. */
  areOthers?: boolean;
  rounds: readonly RunRound[];
  /** What they see. */
  view: MenuBookView;
}

/** Outlives every screen: a tablet turns, and another till closes the shift. */
export const tableRun = createStore<TableRun | null>(null, 'device');

let releaseToasts: (() => void) | undefined;

/** From now on a device that is switched off and on asks for a PIN. */
export function beginRun(run: TableRun): void {
  markMejaHandBackPending(handBackOf(run));
  releaseToasts ??= holdGuestToasts();
  tableRun.set(run);
}

export function endRun(): void {
  const run = tableRun.get();
  if (!run) return;
  tableRun.set(null);
  setMejaHandBack(handBackOf(run), releaseToasts);
  releaseToasts = undefined;
}

/** Answers whether these guests still have the device. */
export function changeRun(since: number, change: (run: TableRun) => TableRun): boolean {
  const run = tableRun.get();
  if (run?.since !== since) return false;
  const next = change(run);
  markMejaHandBackPending(handBackOf(next));
  tableRun.set(next);
  return true;
}

function handBackOf({ outletId, table, since, billId, rounds }: TableRun): MejaHandBack {
  const placed = rounds.filter(({ isPlaced }) => isPlaced);
  const dishesOf = (some: readonly RunRound[]) => some.reduce((sum, { dishes }) => sum + dishes, 0);
  return {
    outletId,
    table,
    since,
    billId,
    rounds: placed.length,
    dishes: dishesOf(placed),
    unsentRounds: rounds.length - placed.length,
    unsentDishes: dishesOf(rounds) - dishesOf(placed),
  };
}
