import type { OutboxEntry } from '../../api/outbox/queue/entry';
import { unsoldReport } from '../../api/shift/shiftReports';
import type { PriorClosedShift } from '../../api/shift/shifts';
import { queuedOfShift, withQueuedShiftCash } from '../running/queuedWrites';
import { priorDrawerCount } from './openingFloat';

/**
 * How the last shift ended, with the cash that this till has taken since: its sales wait for the next shift, and their
 * money lies in the drawer already. A count has found whatever came before it.
 */
export function withUnsentCash(
  prior: PriorClosedShift,
  outlet_id: string,
  queue: readonly OutboxEntry[],
): PriorClosedShift {
  const opening_float = priorDrawerCount(prior);
  if (opening_float === null) return prior;
  const { shift_id: id, closed_at, auto_closed } = prior;
  const since = queuedOfShift(queue, { id, outlet_id }).filter(
    ({ enqueuedAt }) => auto_closed || Date.parse(enqueuedAt) > Date.parse(closed_at),
  );
  const { expected_cash } = withQueuedShiftCash(unsoldReport({ opened_at: closed_at, opening_float }), since);
  return expected_cash === opening_float ? prior : { ...prior, in_drawer_minor: expected_cash };
}
