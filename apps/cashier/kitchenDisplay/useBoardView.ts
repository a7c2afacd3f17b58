/*
 * Turns the polled state of the board into what the screen draws for the chosen station. Rows are
 * first named in the display's language, then grouped into rounds, then filtered by age. Naming
 * and grouping are memoized, while the filters by time run on each render, because the clocks move
 * without any new rows.
 */
import { FORGOTTEN_MS, PAID_FOLDS_MS } from '@meradin/domain/kitchen/lateness';
import type { VoidedKitchenRow } from '@meradin/wire/kitchen/kitchenTickets';
import { useEffect, useMemo, useState } from 'react';
import { clockNow } from '../api/http/serverClock';
import { syncTone } from './board/boardModel';
import { groupBy } from './board/groupBy';
import { type BoardRound, groupRounds, isOfStation, passChips, roundKey } from './board/rounds';
import { type KitchenBoard, useBoardState } from './kitchenBoard';
import { stationPref } from './preferences';
import { useDishNames } from './useDishNames';

/**
 * Ages move on at this pace even when no answer from the server brings a new render.
 */
const TICK_MS = 5000;

/**
 * Both clocks are read together, so that the pair belongs to one moment.
 */
const read = () => ({ server: clockNow(), local: Date.now() });

/** Two clocks: ages go by the server's, everything that happens on this tablet by its own. */
function useClocks() {
  const [now, setNow] = useState(read);
  useEffect(() => {
    const timer = setInterval(() => setNow(read()), TICK_MS);
    return () => clearInterval(timer);
  }, []);
  return now;
}

/**
 * One shared empty list: a round without voided rows gets the same object on each render, not a
 * new one that looks like a change.
 */
const none: readonly VoidedKitchenRow[] = [];

/** What the board shows of the station that was chosen. */
export function useBoardView(board: KitchenBoard) {
  const state = useBoardState(board);
  const station = stationPref.use();
  const ticks = useClocks();
  // An answer may be newer than the last tick.
  const now = { server: Math.max(ticks.server, clockNow()), local: Math.max(ticks.local, Date.now()) };
  // This function stays the same until the language changes, so the two memos below rerun only for
  // new rows or another language.
  const named = useDishNames();
  const rows = useMemo(() => named(state.rows), [named, state.rows]);
  const voided = useMemo(() => named(state.voided), [named, state.voided]);

  // Grouped twice, because the chosen station fills the board while the forgotten are sought in
  // all stations.
  const grouped = useMemo(
    () => ({
      ofStation: groupRounds(rows, station, board.moves.origins),
      all: groupRounds(rows, '', board.moves.origins),
      chips: passChips(rows, station),
    }),
    [rows, station, board],
  );
  const voidedByRound = useMemo(
    () =>
      groupBy(
        voided.filter((row) => isOfStation(row, station)),
        roundKey,
      ),
    [voided, station],
  );
  /** Paid hours ago: it was served without a tap. */
  const isFolded = ({ paidAtMs }: BoardRound) => paidAtMs !== null && now.server - paidAtMs >= PAID_FOLDS_MS;
  // Taken before the folded rounds are left out: one that was paid long ago has lost its card but
  // can still be cleared from this list.
  const forgotten = grouped.all.filter((round) => now.server - round.sentAtMs >= FORGOTTEN_MS);
  return {
    state,
    station,
    now,
    rounds: grouped.ofStation.filter((round) => !isFolded(round)),
    allRounds: grouped.all.filter((round) => !isFolded(round)),
    chips: grouped.chips,
    forgotten,
    voidedOf: (key: string) => voidedByRound.get(key) ?? none,
    voidedByRound,
    sync: syncTone({
      now: now.local,
      lastOkAt: state.lastOkAt,
      mountedAt: state.startedAt,
      pollFailing: state.pollFailing,
    }),
  };
}
