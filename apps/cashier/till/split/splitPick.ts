/*
 * Keeps what the guest who pays now takes from a bill, as plain values without side effects. Taps,
 * steps and "all that is left" go through pickReducer to withValue, which holds the amount between
 * none and what the line has, in units or in parts. Cuts live apart from picks, so a line stays
 * divided after its picks are cleared. The other functions read that state: for the row's count,
 * for the lines to send and for whether the bill is used up.
 */
import type { SplitWireLine } from '@meradin/wire/bills/billSplits';
import type { SplitLine } from './splitLines';

/** What one guest takes of a line: units of it, or parts of one unit that is cut. */
export type Pick = { units: number } | { cut: { parts: number; taken: number } };

export interface SplitPickState {
  /** Of the guest who pays now, by the line's id on the bill. */
  picks: Readonly<Record<string, Pick>>;
  /** Into how many parts one unit is cut. Stays when the picks are cleared. */
  cuts: Readonly<Record<string, number>>;
}

export const EMPTY_PICK: SplitPickState = { picks: {}, cuts: {} };

export type PickAction =
  | { type: 'tap' | 'join'; line: SplitLine }
  | { type: 'step'; line: SplitLine; delta: number }
  | { type: 'cut'; line: SplitLine; parts: number }
  | { type: 'pickAllLeft'; lines: readonly SplitLine[] }
  | { type: 'clear' };

export const unitsLeft = ({ mode, line }: SplitLine): number => (mode === 'locked' ? 0 : line.qty);

/** Units, or parts where the line is cut. */
export function pickedOf({ picks }: SplitPickState, { orderItemId }: SplitLine): number {
  const pick = picks[orderItemId];
  if (!pick) return 0;
  return 'cut' in pick ? pick.cut.taken : pick.units;
}

export const mostOf = ({ cuts }: SplitPickState, line: SplitLine): number =>
  cuts[line.orderItemId] ?? unitsLeft(line);

export function pickReducer(state: SplitPickState, action: PickAction): SplitPickState {
  switch (action.type) {
    case 'tap': {
      const { line } = action;
      const picked = pickedOf(state, line);
      // The 1 only says "take it": withValue turns it into the full quantity, such as 0.35.
      if (line.mode === 'whole') return withValue(state, line, picked > 0 ? 0 : 1);
      // A tap past the last begins anew: of 3 units it goes 1, 2, 3, 0.
      return withValue(state, line, picked < mostOf(state, line) ? picked + 1 : 0);
    }
    case 'step':
      return withValue(state, action.line, pickedOf(state, action.line) + action.delta);
    case 'pickAllLeft':
      // Each line builds on the state the one before it left. A line of 3 units cut into 4 gets
      // its 4 parts, which is one unit; the other two stay.
      return action.lines.reduce((now, line) => withValue(now, line, mostOf(now, line)), state);
    case 'clear':
      // With no picks the same object comes back, so a comparison by identity sees no change.
      return Object.keys(state.picks).length === 0 ? state : { ...state, picks: {} };
    case 'cut': {
      const { line, parts } = action;
      const isWhole = Number.isInteger(line.line.qty) && line.line.qty >= 1;
      if (line.mode !== 'units' || !isWhole || parts < 2) return state;
      const cuts = { ...state.cuts, [line.orderItemId]: parts };
      // Units picked before are dropped, since a pick holds either units or parts.
      return { cuts, picks: { ...state.picks, [line.orderItemId]: { cut: { parts, taken: 0 } } } };
    }
    case 'join': {
      // The pick goes with the cut: its parts would have nothing left to be parts of.
      const { [action.line.orderItemId]: _cut, ...cuts } = state.cuts;
      return { cuts, picks: without(action.line, state.picks) };
    }
  }
}

const clamp = (wanted: number, most: number) => Math.min(Math.max(wanted, 0), most);

const without = ({ orderItemId }: SplitLine, picks: SplitPickState['picks']): SplitPickState['picks'] => {
  const { [orderItemId]: _pick, ...others } = picks;
  return others;
};

function withValue(state: SplitPickState, line: SplitLine, wanted: number): SplitPickState {
  if (line.mode === 'locked') return state;
  const parts = state.cuts[line.orderItemId];
  const set = (pick: Pick) => ({ ...state, picks: { ...state.picks, [line.orderItemId]: pick } });
  // At zero the entry stays, with `taken: 0`; splitLinesOf leaves it out.
  if (parts) return set({ cut: { parts, taken: clamp(wanted, parts) } });
  const most = unitsLeft(line);
  const units = line.mode === 'whole' ? (wanted > 0 ? most : 0) : clamp(wanted, most);
  if (units > 0) return set({ units });
  return line.orderItemId in state.picks ? { ...state, picks: without(line, state.picks) } : state;
}

/** The picks as they are sent. */
export const splitLinesOf = ({ picks }: SplitPickState, lines: readonly SplitLine[]): SplitWireLine[] =>
  lines.flatMap(({ orderItemId: order_item_id, mode }) => {
    const pick = picks[order_item_id];
    if (!pick) return [];
    if ('units' in pick) {
      // A whole line is sent with 0 units, as its quantity may be a fraction.
      return pick.units > 0 ? { order_item_id, units: mode === 'whole' ? 0 : pick.units } : [];
    }
    const { parts, taken } = pick.cut;
    return taken > 0 ? { order_item_id, units: 0, cut_parts: parts, parts: taken } : [];
  });

/** Whether nothing stays for another guest. */
export const everythingPicked = (lines: readonly SplitLine[], { picks }: SplitPickState): boolean =>
  lines.every(({ orderItemId, mode, line }) => {
    // One locked line is enough for false, so a bill with a line still in the queue isn't used up.
    const pick = picks[orderItemId];
    if (mode === 'locked' || !pick) return false;
    if ('units' in pick) return pick.units >= line.qty;
    // A cut takes parts of one unit.
    return line.qty === 1 && pick.cut.taken >= pick.cut.parts;
  });
