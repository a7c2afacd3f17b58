import type { GuestRound, GuestRoundResult, MenuBookMessage } from '../../menuBook/messages';
import { inTime } from '../../platform/inTime';
import { lockStaff } from '../../session/staffSession';
import { keepGuestDraft } from '../guestDrafts';
import { patchMejaHandBack, peekMejaHandBack } from '../handBack';
import { type KeptRound, mejaKeptRounds } from '../keptRounds';
import { changeRun, type TableRun, tableRun } from '../run';
import { placeRound } from './placeRound';

/** By their `cid`: an order is placed once, however many pages ask for it. */
const placements = new Map<string, Promise<GuestRoundResult>>();
let last: Promise<unknown> = Promise.resolve();

/** So long the guests' way out waits for orders that are under way. */
const EXIT_WAIT_MS = 3_000;

/** The guests are leaving: what is refused now is no longer theirs to change, but the staff's. */
let isSettling = false;

const dishesOf = ({ lines }: Pick<GuestRound, 'lines'>) => lines.reduce((sum, { qty }) => sum + qty, 0);

/**
 * One order after another, in the order in which they came. Until it is on a bill it is kept on the device, whatever
 * happens to the program.
 */
export function placeOrder(round: GuestRound): Promise<GuestRoundResult> {
  const run = tableRun.get();
  if (!run) return Promise.resolve({ ok: false, code: 'table_busy' });
  const { cid } = round;
  const known = placements.get(cid);
  if (known) return known;

  mejaKeptRounds().put(keptRound(run, round));
  changeRun(run.since, (now) => ({
    ...now,
    rounds: [
      ...now.rounds.filter((each) => each.cid !== cid),
      { cid, dishes: dishesOf(round), isPlaced: false },
    ],
  }));
  const placement = last.then(() => settle(run, round));
  last = placement.catch(() => undefined);
  placements.set(cid, placement);
  placement.then(
    ({ ok }) => !ok && placements.delete(cid),
    () => placements.delete(cid),
  );
  return placement;
}

async function settle(run: TableRun, round: GuestRound): Promise<GuestRoundResult> {
  const { cid } = round;
  const result = await placeRound(run.since, round);
  const isOn = tableRun.get()?.since === run.since;
  if (result.ok) {
    mejaKeptRounds().remove(cid);
    const dishes = dishesOf(round);
    const isTheirs = changeRun(run.since, (now) => ({
      ...now,
      rounds: now.rounds.map((each) => (each.cid === cid ? { ...each, isPlaced: true } : each)),
    }));
    const { since, table } = peekMejaHandBack() ?? run;
    if (!isTheirs && since === run.since)
      patchMejaHandBack(run.outletId, table.id, (record) => ({
        ...record,
        rounds: record.rounds + 1,
        dishes: record.dishes + dishes,
        unsentRounds: Math.max(0, (record.unsentRounds ?? 0) - 1),
        unsentDishes: Math.max(0, (record.unsentDishes ?? 0) - dishes),
      }));
  } else if (isOn && !isSettling) {
    // The guests have it in their basket again.
    mejaKeptRounds().remove(cid);
    changeRun(run.since, (now) => ({ ...now, rounds: now.rounds.filter((each) => each.cid !== cid) }));
  }
  return result;
}

const keptRound = ({ outletId, table, since, billId, view }: TableRun, round: GuestRound): KeptRound => {
  const ordered = new Set(round.lines.map(({ itemId }) => itemId));
  const dishes = view.data.sections.flatMap(({ items }) => items);
  return {
    ...round,
    note: round.note ?? '',
    outletId,
    tableId: table.id,
    since,
    billId,
    at: Date.now(),
    names: Object.fromEntries(
      dishes.flatMap(({ id, n }) => (id && ordered.has(id) ? [[id, n.id || n.en || n.zh]] : [])),
    ),
  };
};

/** Once nothing is under way any more: what became of each order is certain then. */
export const ordersSettled = (): Promise<unknown> => last;

/** The guests give the device back, or nobody can use their page any more. Only a PIN opens the till again. */
export async function leaveTable({ draft, unsettled = [] }: Omit<Exit, 't'> = {}): Promise<void> {
  const run = tableRun.get();
  if (!run || isSettling) return;
  isSettling = true;
  try {
    await inTime(Promise.allSettled(unsettled.map(placeOrder)), EXIT_WAIT_MS, () => []);
    keepGuestDraft(tableRun.get() ?? run, draft);
    // The run ends with the session of whoever handed the device over.
    await lockStaff();
  } catch (error) {
    console.warn('table mode: the last session stayed stored', error);
  } finally {
    isSettling = false;
  }
}

type Exit = Extract<MenuBookMessage, { t: 'exit' }>;
