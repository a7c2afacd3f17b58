import { createFollower } from '../../api/cache/createFollower';
import { onOrderStreamSignal } from '../../api/stream/streamSignals';
import { allOf } from '../../platform/allOf';
import { tickClearInterval, tickSetInterval } from '../../platform/tickSource';
import { recheckRentalStale, refreshRentalBoard } from './rentalStore';

const STALE_CHECK_MS = 10_000;
/** For a till whose stream is cut: a board that nobody tells of is asked for. */
const POLL_MS = 30_000;

/** Bookings of units are told of like those of tables. */
const TELLING: ReadonlySet<string> = new Set(['rental_board_changed', 'tables_changed', 'connected']);

/** Keeps an outlet's board in step with the server, once for all who want it, until the returned function is called. */
export const followRentalBoard = createFollower((outletId) => {
  void refreshRentalBoard(outletId);
  const stale = tickSetInterval(() => recheckRentalStale(outletId), STALE_CHECK_MS);
  const poll = tickSetInterval(() => void refreshRentalBoard(outletId), POLL_MS);
  return allOf([
    onOrderStreamSignal((outlet, { kind }) => {
      if (outlet === outletId && TELLING.has(kind)) void refreshRentalBoard(outletId);
    }),
    () => tickClearInterval(stale),
    () => tickClearInterval(poll),
  ]);
});
