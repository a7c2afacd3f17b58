import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import { clockNow } from '../api/http/serverClock';
import type { fetchKitchenBoardPoll } from '../api/kitchen/kitchenBoard';
import { playNewOrderSound } from '../shell/newOrderChime';
import { type KitchenTone, newRoundKeys, toneOf, VIBRATION } from './board/arrivals';
import { boardChanges, CHANGE_SHOWN_MS, GONE_SHOWN_MS } from './board/boardChanges';
import { groupRounds, isOfStation } from './board/rounds';
import { isStale, type SavedBoard } from './boardCache';
import type { BoardStore } from './boardState';
import type { MoveController } from './moves/moveController';
import { cuesPref, stationPref } from './preferences';

/** Some days of a busy kitchen. What came before will not come back. */
const MOST_KNOWN = 3000;

/** The same set as long as no line is new: it is asked for every three seconds. */
function rememberLines(known: Set<string> | null, rows: readonly KitchenTicketRow[]): Set<string> {
  const fresh = rows.filter(({ item_id }) => !known?.has(item_id)).map(({ item_id }) => item_id);
  if (known && fresh.length === 0) return known;
  const live = rows.map(({ item_id }) => item_id);
  return new Set([...(known ?? []), ...fresh].slice(-MOST_KNOWN).concat(live));
}

/** The lines as the server told them last, and what each of its answers changes on the board. */
export function createBoardLines(
  board: BoardStore,
  about: { saved: SavedBoard | null; moves: MoveController; isDismissed: (itemId: string) => boolean },
) {
  const { saved, moves, isDismissed } = about;
  let raw: readonly KitchenTicketRow[] = saved?.rows ?? [];
  /** Lines that were taken back from the list of the served. */
  let restored: readonly KitchenTicketRow[] = [];
  let known = saved && !isStale(saved, Date.now()) ? new Set(saved.rows.map((row) => row.item_id)) : null;
  let seenVoids: Set<string> | null = null;

  return {
    raw: () => raw,
    /** With what was tapped here. */
    shown: () => moves.show(raw, restored),
    restore(lines: readonly KitchenTicketRow[]) {
      restored = [...restored, ...lines];
    },
    apply(answer: Awaited<ReturnType<typeof fetchKitchenBoardPoll>>, askedAt: number) {
      const now = Date.now();
      const before = board.get();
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
      const leaving = new Map(
        [...before.leaving].filter(([key, { until }]) => until > now && !live.has(key)),
      );
      if (before.lastOkAt !== null) {
        for (const round of gone)
          leaving.set(round.key, { round, why: 'elsewhere', until: now + GONE_SHOWN_MS });
      }
      board.change({
        rows: isSame(rows, before.rows) ? before.rows : rows,
        voided: answer.voided.filter(({ item_id }) => !isDismissed(item_id)),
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
    },
  };
}

function cue(tone: KitchenTone | null) {
  if (tone && cuesPref.get() === '1') void playNewOrderSound({ force: true, pattern: VIBRATION[tone] });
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
