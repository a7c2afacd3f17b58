/*
 * Sorts the outbox into lanes of cards and sums them up in one state. Refused entries have a lane
 * of their own, queued ones are split by age, connection and earlier errors, and each held group
 * becomes one card with a count. Empty lanes are dropped before the state is read from those that
 * remain. Everything follows from the input, the time included, so a board is built anew for each
 * change and a picked card is found again by its key.
 */
import type { OutboxEntry } from '../api/outbox/queue/entry';
import { isSilent } from '../api/outbox/queue/kinds';
import { isStuckEntry } from './stuck';

export type LaneId = 'rejected' | 'stale' | 'sending' | 'waiting' | 'held' | 'noBusiness';

export interface EntryCard {
  kind: 'entry';
  key: string;
  entry: OutboxEntry;
  lane: LaneId;
}
export interface HeldCard {
  kind: 'held';
  key: string;
  tenantId: string | null;
  count: number;
}
export type BoardCard = EntryCard | HeldCard;

export interface BoardLane {
  id: LaneId;
  /** Of entries; a card of another business stands for many. */
  count: number;
  cards: readonly BoardCard[];
}

export interface SyncBoard {
  /** "onlyHeld": all that waits is another business's. "noBusiness": nothing can be sent for now. */
  state: 'empty' | 'entries' | 'onlyHeld' | 'noBusiness';
  lanes: readonly BoardLane[];
}

export interface BoardInput {
  queued: readonly OutboxEntry[];
  rejected: readonly OutboxEntry[];
  held: readonly { tenantId: string | null; count: number }[];
  hasBusiness: boolean;
  online: boolean;
  nowMs: number;
}

/** The outbox as a person sorts it: what needs them comes first. */
export function buildSyncBoard(input: BoardInput): SyncBoard {
  const { queued, rejected, held, hasBusiness, online, nowMs } = input;
  const laneOf = (entry: OutboxEntry): LaneId => {
    // Age goes before the connection and the last error, so an old entry is stale offline as well.
    if (isStuckEntry(entry, nowMs)) return 'stale';
    // One that was tried in vain waits for something, though the server answers.
    return online && !entry.lastError ? 'sending' : 'waiting';
  };
  // The order of these keys is the order of the lanes on the board, since Object.keys keeps it.
  const cards: Record<LaneId, BoardCard[]> = {
    rejected: [],
    stale: [],
    sending: [],
    waiting: [],
    held: [],
    noBusiness: [],
  };
  // The lane isn't part of the key, so a picked card is still found after its entry has moved to
  // another lane.
  const add = (entry: OutboxEntry, lane: LaneId) =>
    cards[lane].push({ kind: 'entry', key: `${entry.kind}-${entry.clientEventId}`, entry, lane });
  for (const entry of rejected) add(entry, 'rejected');
  for (const entry of queued) {
    const lane = laneOf(entry);
    // Silent kinds show up only once they are stale; refused ones were added above without this
    // check.
    if (lane === 'stale' || !isSilent(entry)) add(entry, lane);
  }
  // The same groups go to one lane or the other, so these two are never filled together.
  cards[hasBusiness ? 'held' : 'noBusiness'] = held.map((group) => ({
    kind: 'held',
    key: `held-${group.tenantId}`,
    ...group,
  }));

  // Filtered by count and not by cards: a held group of 0 opens no lane.
  const lanes = (Object.keys(cards) as LaneId[])
    .map((id) => ({ id, cards: cards[id], count: countOf(cards[id]) }))
    .filter(({ count }) => count > 0);
  return { state: stateOf(lanes), lanes };
}

/** Gone as soon as it was sent. */
export function cardOf({ lanes }: SyncBoard, key: string | null): BoardCard | null {
  if (key === null) return null;
  for (const { cards } of lanes) {
    const card = cards.find((each) => each.key === key);
    if (card) return card;
  }
  return null;
}

export const entriesOf = (lanes: readonly BoardLane[]): OutboxEntry[] =>
  lanes.flatMap(({ cards }) => cards.flatMap((card) => (card.kind === 'entry' ? [card.entry] : [])));

const countOf = (cards: readonly BoardCard[]) =>
  cards.reduce((sum, card) => sum + (card.kind === 'held' ? card.count : 1), 0);

function stateOf(lanes: readonly BoardLane[]): SyncBoard['state'] {
  // Has to come first: every is true of an empty list, and a board without lanes would pass for
  // onlyHeld.
  if (lanes.length === 0) return 'empty';
  // One such lane is enough, even beside refused or queued entries.
  if (lanes.some(({ id }) => id === 'noBusiness')) return 'noBusiness';
  return lanes.every(({ id }) => id === 'held') ? 'onlyHeld' : 'entries';
}
