import { onOrderStreamSignal } from '../../api/stream/streamSignals';
import { tickClearInterval, tickSetInterval } from '../../platform/tickSource';
import { recheckRentalStale, refreshRentalBoard } from './rentalStore';

const STALE_CHECK_MS = 10_000;
/** For a till whose stream is cut: a board that nobody tells of is asked for. */
const POLL_MS = 30_000;

/** Bookings of units are told of like those of tables. */
const TELLING: ReadonlySet<string> = new Set(['rental_board_changed', 'tables_changed', 'connected']);

const followed = new Map<string, { followers: number; end: () => void }>();

/** Keeps an outlet's board in step with the server, once for all who want it, until the returned function is called. */
export function followRentalBoard(outletId: string): () => void {
  const board = followed.get(outletId) ?? { followers: 0, end: follow(outletId) };
  board.followers += 1;
  followed.set(outletId, board);
  let isOver = false;
  return () => {
    if (isOver) return;
    isOver = true;
    board.followers -= 1;
    if (board.followers > 0) return;
    followed.delete(outletId);
    board.end();
  };
}

function follow(outletId: string): () => void {
  void refreshRentalBoard(outletId);
  const endSignals = onOrderStreamSignal((outlet, { kind }) => {
    if (outlet === outletId && TELLING.has(kind)) {
      void refreshRentalBoard(outletId);
    }
  });
  const stale = tickSetInterval(() => recheckRentalStale(outletId), STALE_CHECK_MS);
  const poll = tickSetInterval(() => void refreshRentalBoard(outletId), POLL_MS);
  return () => {
    endSignals();
    tickClearInterval(stale);
    tickClearInterval(poll);
  };
}
