import type { DeviceSelf } from '@meradin/wire/device/devices';
import type { KitchenTicketRow, VoidedKitchenRow } from '@meradin/wire/kitchen/kitchenTickets';
import { createStore } from '../platform/createStore';
import type { LineChange } from './board/boardChanges';
import type { BoardRound } from './board/rounds';
import type { SavedBoard } from './boardCache';
import type { UndoOffer } from './moves/moveController';

/** A card that has gone, and what stands in its place. */
export interface Leaving {
  round: BoardRound;
  why: 'toPass' | 'waiting' | 'elsewhere';
  until: number;
}

export interface BoardState {
  /** As the cook should see them: the server's, with what was tapped here. */
  rows: readonly KitchenTicketRow[];
  /** Cancelled while the kitchen had them, until somebody has seen it. */
  voided: readonly VoidedKitchenRow[];
  /** When rounds came that nobody has touched yet. */
  arrivals: ReadonlyMap<string, number>;
  /** When the last of them came or changed, whoever has touched it since. */
  arrivedAt: number;
  changes: ReadonlyMap<string, LineChange>;
  leaving: ReadonlyMap<string, Leaving>;
  /** The device's clock, as all times here that aren't the server's. */
  startedAt: number;
  lastOkAt: number | null;
  pollFailing: boolean;
  /** The board is the one that was saved then. */
  cachePaintedAt: number | null;
  unpaired: boolean;
  device: DeviceSelf | null;
  /** The last move, as long as it can be taken back. */
  undo: UndoOffer | null;
  /** What was brought out last, by the server's clock. */
  lastServed: { who: string; at: number } | null;
}

/** Where a display begins: with the board that it showed last. */
export function createBoardState(saved: SavedBoard | null) {
  const state = createStore<BoardState>(
    {
      rows: saved?.rows ?? [],
      voided: [],
      arrivals: new Map(),
      arrivedAt: 0,
      changes: new Map(),
      leaving: new Map(),
      startedAt: Date.now(),
      lastOkAt: null,
      pollFailing: false,
      cachePaintedAt: saved?.savedAt ?? null,
      unpaired: false,
      device: null,
      undo: null,
      lastServed: null,
    },
    'device',
  );
  return { ...state, change: (next: Partial<BoardState>) => state.set((now) => ({ ...now, ...next })) };
}

export type BoardStore = ReturnType<typeof createBoardState>;
