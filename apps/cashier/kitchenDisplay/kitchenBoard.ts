import type { VoidedKitchenRow } from '@meradin/wire/kitchen/kitchenTickets';
import { apiErrorCode, errorStatus } from '../api/http/errors';
import { clockNow } from '../api/http/serverClock';
import { advanceKitchenState, fetchKitchenBoardPoll, fetchKitchenTickets } from '../api/kitchen/kitchenBoard';
import { setDisplayOffset } from '../api/outlet/wallOffset';
import { createChannel } from '../platform/createChannel';
import { useStore } from '../platform/createStore';
import { lifecycle } from '../platform/lifecycle';
import { type BoardRound, isOfStation, roundKey } from './board/rounds';
import { boardCacheGen, loadBoardCache, saveBoardCache } from './boardCache';
import { createBoardLines } from './boardLines';
import { createBoardState, type Leaving } from './boardState';
import { followDevice } from './followDevice';
import { onKitchenLeft } from './kitchenPairing';
import { createMoveController, type Outcome, type UndoOffer } from './moves/moveController';
import type { MovePlan } from './moves/plans';
import { seenCancelsPref, stationPref, utcOffsetPref } from './preferences';

const POLL_MS = 3000;
/** So long a card that was made ready keeps its place: the next tap must not hit its neighbour. */
const PLACEHOLDER_MS = 2500;
const MOST_SEEN = 100;

export type KitchenBoard = ReturnType<typeof createKitchenBoard>;

/** Refusals that only a new code helps against. */
const isUnpaired = (error: unknown) => errorStatus(error) === 401 || apiErrorCode(error) === 'device_revoked';

/** All that a kitchen's display knows. It outlives the screen, which a tablet may draw anew at any time. */
function createKitchenBoard(outletId: string) {
  const saved = loadBoardCache(outletId);
  const offset = utcOffsetPref.get();
  if (offset) setDisplayOffset(Number(offset));
  const state = createBoardState(saved);
  const { change } = state;
  const moveEnded = createChannel<Outcome & { who: string }>('kitchen move');
  const dismissedVoids = new Set(seenCancelsPref.get().split(' '));
  const moves = createMoveController({
    advance: ({ itemId, from, to }) => advanceKitchenState(itemId, to, from),
    refetch: () => fetchKitchenTickets(outletId),
    serverNow: clockNow,
    onChange: () => change({ rows: lines.shown() }),
  });
  const lines = createBoardLines(state, { saved, moves, isDismissed: (id) => dismissedVoids.has(id) });

  let stopped = true;
  let pollsStarted = 0;
  let pollApplied = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  /** A poll of its own: what was asked for before a move ended knows nothing of it. */
  async function poll(): Promise<void> {
    if (stopped) return;
    clearTimeout(timer);
    const number = ++pollsStarted;
    const askedAt = Date.now();
    const gen = boardCacheGen();
    try {
      const answer = await fetchKitchenBoardPoll(outletId);
      if (stopped || number < pollApplied) return;
      pollApplied = number;
      lines.apply(answer, askedAt);
      saveBoardCache(outletId, answer.tickets, Date.now(), gen);
    } catch (error) {
      if (stopped || number < pollApplied) return;
      if (isUnpaired(error)) {
        change({ unpaired: true });
        return;
      }
      change({ pollFailing: true });
    }
    if (number === pollsStarted) timer = setTimeout(poll, POLL_MS);
  }

  /**
   * Runs a move, whose outcome `onMoveEnded` tells. Null when another move holds one of the lines. The card of `round`
   * leaves the board with it.
   */
  function move(plan: MovePlan | null, who: string, round?: BoardRound) {
    const started = plan && moves.start(plan);
    if (!started) return null;
    const leave = (why: Leaving['why']) => {
      if (!round) return;
      const leaving = new Map(state.get().leaving);
      leaving.set(round.key, { round, why, until: Date.now() + PLACEHOLDER_MS });
      change({ leaving });
    };
    leave('toPass');
    if (round) acknowledge(round.key);
    if (started.undo) change({ undo: started.undo });
    return started.done.then((outcome) => {
      const { result } = outcome;
      if (result === 'failed' || result === 'changedElsewhere') {
        const leaving = new Map(state.get().leaving);
        if (round) leaving.delete(round.key);
        change({ leaving, ...(state.get().undo === started.undo && { undo: null }) });
      }
      if (result === 'waiting') leave('waiting');
      else void poll();
      moveEnded.emit({ ...outcome, who });
      return outcome;
    });
  }

  function acknowledge(key: string) {
    const { arrivals } = state.get();
    if (!arrivals.has(key)) return;
    change({ arrivals: new Map([...arrivals].filter(([each]) => each !== key)) });
  }

  function dismiss(itemIds: readonly string[]) {
    for (const id of itemIds) dismissedVoids.add(id);
    // The server tells of cancelled lines for some minutes only.
    seenCancelsPref.set([...dismissedVoids].slice(-MOST_SEEN).join(' '));
    change({ voided: state.get().voided.filter(({ item_id }) => !dismissedVoids.has(item_id)) });
  }

  return {
    outletId,
    state,
    moves,
    move,
    acknowledge,
    onMoveEnded: moveEnded.subscribe,
    undo(offer: UndoOffer) {
      const back = new Set(offer.plan.chains.map((steps) => steps[0]!.itemId));
      const leaving = [...state.get().leaving].filter(
        ([, { round }]) => !round.allLines.some(({ item_id }) => back.has(item_id)),
      );
      change({ undo: null, leaving: new Map(leaving) });
      void moves.runUndo(offer).then((outcome) => {
        moveEnded.emit({ ...outcome, who: offer.label });
        void poll();
      });
    },
    /** Shows lines of the list of the served on the board until the server does. */
    restore: lines.restore,
    dismiss,
    /** Its card has shown what was cancelled of it. */
    dismissOf({ key }: BoardRound) {
      const station = stationPref.get();
      const isShown = (row: VoidedKitchenRow) => roundKey(row) === key && isOfStation(row, station);
      dismiss(state.get().voided.flatMap((row) => (isShown(row) ? row.item_id : [])));
    },
    noteServed(who: string) {
      change({ lastServed: { who, at: clockNow() } });
    },
    forget(key: string) {
      change({ leaving: new Map([...state.get().leaving].filter(([each]) => each !== key)) });
    },
    /** Asks the server again and again until the returned function is called. */
    watch(): () => void {
      stopped = false;
      void poll();
      const endDevice = followDevice(state, lines.raw);
      const unsubscribe = lifecycle.onForeground(() => void poll());
      return () => {
        stopped = true;
        clearTimeout(timer);
        endDevice();
        unsubscribe();
      };
    },
  };
}

let open: { deviceId: string; board: KitchenBoard } | null = null;

export function kitchenBoardOf({ deviceId, outletId }: { deviceId: string; outletId: string }): KitchenBoard {
  if (open?.deviceId !== deviceId) open = { deviceId, board: createKitchenBoard(outletId) };
  return open.board;
}

onKitchenLeft(() => {
  open = null;
});

export const useBoardState = (board: KitchenBoard) => useStore(board.state);
