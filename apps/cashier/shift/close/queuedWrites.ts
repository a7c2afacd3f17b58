import type { OutboxEntry } from '../../api/outbox/entry';
import { isEntryHeld } from '../../api/outbox/guard';
import { movesMoney } from '../../api/outbox/kinds';
import { wasAcked } from '../../api/outbox/memos';
import { byQueueOrder } from '../../api/outbox/queueOrder';
import { reportWithWrite } from '../../api/reportWithWrite';
import type { XReport } from '../../api/shiftReports';

/** The money of the running shift that the server doesn't have yet, out of the whole queue. */
export function queuedOfShift(queue: readonly OutboxEntry[], outletId: string): OutboxEntry[] {
  const waiting = queue
    .filter((entry) => movesMoney(entry) && !isEntryHeld(entry) && !wasAcked(entry.clientEventId))
    .sort(byQueueOrder);
  // What was taken before a queued close lies in a drawer that has been counted.
  const lastClose = waiting.map(({ kind }) => kind).lastIndexOf('closeShift');
  return waiting
    .slice(lastClose + 1)
    .filter((entry) => entry.kind !== 'openShift' && (outletOf(entry) ?? outletId) === outletId);
}

/** Undefined for what names a bill or a shift instead. */
function outletOf(entry: OutboxEntry): string | undefined {
  if (entry.kind === 'expense') return entry.outletId;
  return entry.kind === 'sale' ? (entry.body.outlet_id as string) : undefined;
}

/** The report with the money that is in the drawer already. */
export const withQueuedShiftCash = (report: XReport, queued: readonly OutboxEntry[]): XReport =>
  queued.reduce(reportWithWrite, report);
