import { renamedStation } from '@meradin/domain/kitchen/station';
import type { DeviceSelf } from '@meradin/wire/device/devices';
import type { KitchenTicketRow, VoidedKitchenRow } from '@meradin/wire/kitchen/kitchenTickets';
import { apiErrorCode, errorStatus } from '../api/http/errors';
import { clockNow } from '../api/http/serverClock';
import {
  advanceKitchenState,
  fetchKitchenBoardPoll,
  fetchKitchenDeviceMe,
  fetchKitchenTickets,
} from '../api/kitchen/kitchenBoard';
import { setDisplayOffset } from '../api/outlet/wallOffset';
import { createChannel } from '../platform/createChannel';
import { createStore, useStore } from '../platform/createStore';
import { lifecycle } from '../platform/lifecycle';
import { playNewOrderSound } from '../shell/newOrderChime';
import { type KitchenTone, newRoundKeys, toneOf, VIBRATION } from './board/arrivals';
import { boardChanges, CHANGE_SHOWN_MS, GONE_SHOWN_MS, type LineChange } from './board/boardChanges';
import { type BoardRound, groupRounds, isOfStation, roundKey } from './board/rounds';
import { boardCacheGen, isStale, loadBoardCache, saveBoardCache } from './boardCache';
import { onKitchenLeft } from './kitchenPairing';
import { createMoveController, type Outcome, type UndoOffer } from './moves/moveController';
import type { MovePlan } from './moves/plans';
import { cuesPref, printStationsPref, seenCancelsPref, stationPref, utcOffsetPref } from './preferences';

const POLL_MS = 3000;
const DEVICE_CHECK_MS = 60_000;
const DEVICE_RETRY_MS = 5000;
/** So long a card that was made ready keeps its place: the next tap must not hit its neighbour. */
export const PLACEHOLDER_MS = 2500;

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

export type KitchenBoard = ReturnType<typeof createKitchenBoard>;

/** Some days of a busy kitchen. What came before will not come back. */
const MOST_KNOWN = 3000;
const MOST_SEEN = 100;

/** The same set as long as no line is new: it is asked for every three seconds. */
function rememberLines(known: Set<string> | null, rows: readonly KitchenTicketRow[]): Set<string> {
  const fresh = rows.filter(({ item_id }) => !known?.has(item_id)).map(({ item_id }) => item_id);
  if (known && fresh.length === 0) return known;
  const live = rows.map(({ item_id }) => item_id);
  return new Set([...(known ?? []), ...fresh].slice(-MOST_KNOWN).concat(live));
}

/** Refusals that only a new code helps against. */
const isUnpaired = (error: unknown) => errorStatus(error) === 401 || apiErrorCode(error) === 'device_revoked';

/** All that a kitchen's display knows. It outlives the screen, which a tablet may draw anew at any time. */
function createKitchenBoard(outletId: string) {
  const saved = loadBoardCache(outletId);
  const offset = utcOffsetPref.get();
  if (offset) setDisplayOffset(Number(offset));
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
  const change = (next: Partial<BoardState>) => state.set((now) => ({ ...now, ...next }));
  const moveEnded = createChannel<Outcome & { who: string }>('kitchen move');

  let raw: readonly KitchenTicketRow[] = saved?.rows ?? [];
  /** Lines that were taken back from the list of the served. */
  let restored: readonly KitchenTicketRow[] = [];
  let known = saved && !isStale(saved, Date.now()) ? new Set(saved.rows.map((row) => row.item_id)) : null;
  let seenVoids: Set<string> | null = null;
  const dismissedVoids = new Set(seenCancelsPref.get().split(' '));

  const moves = createMoveController({
    advance: ({ itemId, from, to }) => advanceKitchenState(itemId, to, from),
    refetch: () => fetchKitchenTickets(outletId),
    serverNow: clockNow,
    onChange: () => change({ rows: moves.show(raw, restored) }),
  });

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
      apply(answer, askedAt);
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

  function apply(answer: Awaited<ReturnType<typeof fetchKitchenBoardPoll>>, askedAt: number) {
    const now = Date.now();
    const before = state.get();
    const station = stationPref.get();
    const tickets = keepUnchanged(raw, answer.tickets);
    moves.observe(tickets, askedAt);
    const rows = moves.show(tickets, restored);
    const rounds = groupRounds(rows, station, moves.origins);
    const fresh = newRoundKeys(known, rounds, clockNow(), groupRounds(before.rows, station));
    const voidIds = new Set(answer.voided.map(({ item_id }) => item_id));
    const { lines, gone } = boardChanges(raw, tickets, {
      now,
      serverNow: clockNow(),
      isOwn: moves.isOwn,
      voided: voidIds,
    });

    const isNewVoid = answer.voided.some(
      (row) => seenVoids?.has(row.item_id) === false && isOfStation(row, station),
    );
    // A cook who looked a minute ago would call out the old table, or make too few.
    const isChanged = rounds.some((round) => round.lines.some(({ item_id }) => lines.has(item_id)));
    cue(isNewVoid ? 'alarm' : (toneOf(rounds, fresh) ?? (isChanged ? 'arrival' : null)));
    seenVoids = voidIds;
    known = rememberLines(known, rows);
    raw = tickets;

    const stillShown = [...before.changes].filter(([, { at }]) => now - at < CHANGE_SHOWN_MS);
    const live = new Set(groupRounds(rows, '').map(({ key }) => key));
    const leaving = new Map([...before.leaving].filter(([key, { until }]) => until > now && !live.has(key)));
    if (before.lastOkAt !== null) {
      for (const round of gone)
        leaving.set(round.key, { round, why: 'elsewhere', until: now + GONE_SHOWN_MS });
    }
    change({
      rows: isSame(rows, before.rows) ? before.rows : rows,
      voided: answer.voided.filter(({ item_id }) => !dismissedVoids.has(item_id)),
      arrivals: fresh.length
        ? new Map([...fresh.map((key) => [key, now] as const), ...before.arrivals].slice(0, MOST_KNOWN))
        : before.arrivals,
      arrivedAt: fresh.length || isChanged ? now : before.arrivedAt,
      changes:
        lines.size || stillShown.length < before.changes.size
          ? new Map([...stillShown, ...lines])
          : before.changes,
      leaving,
      lastOkAt: now,
      pollFailing: false,
    });
  }

  function cue(tone: KitchenTone | null) {
    if (tone && cuesPref.get() === '1') void playNewOrderSound({ force: true, pattern: VIBRATION[tone] });
  }

  async function checkDevice(): Promise<void> {
    if (stopped || state.get().unpaired) return;
    const device = await fetchKitchenDeviceMe().catch(() => null);
    if (stopped) return;
    if (device) {
      utcOffsetPref.set(String(device.utc_offset_min));
      setDisplayOffset(device.utc_offset_min);
      change({ device });
      const { kitchen_stations: known, renamed_stations: renamed } = device;
      const nameOf = (station: string) => renamedStation(station, { known, renamed });
      printStationsPref.follow(nameOf);
      stationPref.set(nameOf(stationPref.get()) ?? stationPref.get());
      // Another outlet's station would show an empty board for ever.
      const station = stationPref.get();
      const isKnown = ['', ...device.kitchen_stations, ...raw.map((row) => row.kitchen_station ?? '')].some(
        (name) => station !== '' && isOfStation({ kitchen_station: name }, station),
      );
      if (station && !isKnown) stationPref.set('');
    }
    deviceTimer = setTimeout(checkDevice, state.get().device ? DEVICE_CHECK_MS : DEVICE_RETRY_MS);
  }
  let deviceTimer: ReturnType<typeof setTimeout> | undefined;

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
    restore(lines: readonly KitchenTicketRow[]) {
      restored = [...restored, ...lines];
    },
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
      void checkDevice();
      const unsubscribe = lifecycle.onForeground(() => void poll());
      return () => {
        stopped = true;
        clearTimeout(timer);
        clearTimeout(deviceTimer);
        unsubscribe();
      };
    },
  };
}

/** Every answer brings new objects. A card redraws only when a line of its own is another. */
function keepUnchanged(before: readonly KitchenTicketRow[], next: readonly KitchenTicketRow[]) {
  if (before === next) return next;
  const old = new Map(before.map((row) => [row.item_id, row]));
  return next.map((row) => {
    const was = old.get(row.item_id);
    return was && JSON.stringify(was) === JSON.stringify(row) ? was : row;
  });
}

const isSame = (a: readonly KitchenTicketRow[], b: readonly KitchenTicketRow[]) =>
  a.length === b.length && a.every((row, at) => row === b[at]);

let open: { deviceId: string; board: KitchenBoard } | null = null;

export function kitchenBoardOf({ deviceId, outletId }: { deviceId: string; outletId: string }): KitchenBoard {
  if (open?.deviceId !== deviceId) open = { deviceId, board: createKitchenBoard(outletId) };
  return open.board;
}

onKitchenLeft(() => {
  open = null;
});

export const useBoardState = (board: KitchenBoard) => useStore(board.state);
