/*
 * Turns the list from the server into a walk along the shelves, with its totals. Lines and held
 * orders are first narrowed to the scope, then grouped by place and sorted. Orders are counted by
 * id, as one order can stand on several lines. Nothing in the given list is changed.
 */
import type {
  HeldPickOrder,
  PickEntry,
  PickLine,
  PickList,
} from '@meradin/wire/marketplace/marketplaceOrders';
import { byDeadline, secondsLeft, within24h } from '../deadlines';

export const PICK_SCOPES = ['all', 'within24h'] as const;
export type PickScope = (typeof PICK_SCOPES)[number];

export interface ShelfLine extends PickLine {
  /** To take from here. */
  units: number;
}

/** A walk along the shelves. */
export interface PickView {
  /** The last may have no place. */
  shelves: { location: string; lines: ShelfLine[] }[];
  held: HeldPickOrder[];
  orders: number;
  kinds: number;
  /**
   * Goods of held orders aren't in this sum, though those orders count in orders and late.
   */
  pieces: number;
  late: number;
  /** Orders whose goods stay where they are. */
  cancelled: number;
  /**
   * Taken from the whole list whatever the scope, so each choice can show its own number.
   */
  counts: Record<PickScope, number>;
}

const distinct = (entries: readonly PickEntry[]): number =>
  new Set(entries.map(({ marketplace_order_id }) => marketplace_order_id)).size;

/** What has no place or category comes last. */
const byText = (a = '', b = ''): number =>
  Number(a === '') - Number(b === '') || a.localeCompare(b, 'id-ID', { numeric: true });

export function pickView(list: PickList, scope: PickScope, now: number): PickView {
  const isSoon = (entry: PickEntry) => within24h(secondsLeft(entry, now));
  const isWanted = (entry: PickEntry) => scope === 'all' || isSoon(entry);
  const lines = list.lines
    .map((line): ShelfLine => {
      // filter makes a new array, so sorting it leaves the caller's order alone.
      const orders = line.orders.filter(isWanted).sort(byDeadline);
      const units = orders.reduce((sum, entry) => sum + entry.units, 0);
      // Cancelled entries add no units, but they keep a line on the walk even when there is
      // nothing to take from it.
      return { ...line, orders, units, cancel_requested: line.cancel_requested.filter(isWanted) };
    })
    .filter(({ orders, cancel_requested }) => orders.length + cancel_requested.length > 0);
  const held = list.held.filter(isWanted);
  const taken = [...lines.flatMap(({ orders }) => orders), ...held];
  const all = [...list.lines.flatMap(({ orders }) => orders), ...list.held];
  return {
    shelves: shelvesOf(lines),
    held,
    orders: distinct(taken),
    kinds: lines.filter(({ orders }) => orders.length > 0).length,
    pieces: lines.reduce((sum, { units }) => sum + units, 0),
    late: distinct(taken.filter(({ late }) => late)),
    cancelled: distinct(lines.flatMap(({ cancel_requested }) => cancel_requested)),
    counts: { all: distinct(all), within24h: distinct(all.filter(isSoon)) },
  };
}

function shelvesOf(lines: readonly ShelfLine[]): PickView['shelves'] {
  const shelves = new Map<string, ShelfLine[]>();
  for (const line of lines) {
    const { location = '' } = line;
    // Each array is built here, which is why it may be sorted in place below.
    shelves.set(location, [...(shelves.get(location) ?? []), line]);
  }
  // The empty place sorts last. Only there does the category come before the name; on a real shelf
  // the 0 passes the decision on to the name.
  return [...shelves]
    .sort(([a], [b]) => byText(a, b))
    .map(([location, own]) => ({
      location,
      lines: own.sort(
        (a, b) => (location === '' ? byText(a.category, b.category) : 0) || byText(a.name, b.name),
      ),
    }));
}
