import { wasAcked } from '../../api/outbox/ids/memos';
import type { OutboxEntry } from '../../api/outbox/queue/entry';
import { isEntryHeld } from '../../api/outbox/queue/guard';
import { movesMoney } from '../../api/outbox/queue/kinds';
import { byQueueOrder } from '../../api/outbox/queue/queueOrder';
import { reportWithWrite } from '../../api/shift/reportWithWrite';
import { isInReport, type XReport } from '../../api/shift/shiftReports';
import type { Shift } from '../../api/shift/shifts';

/** The money of a shift that the server doesn't have yet, out of the whole queue. */
export function queuedOfShift(
  queue: readonly OutboxEntry[],
  { id, outlet_id }: Pick<Shift, 'id' | 'outlet_id'>,
): OutboxEntry[] {
  const waiting = queue
    .filter((entry) => movesMoney(entry) && !isEntryHeld(entry) && !wasAcked(entry.clientEventId))
    .sort(byQueueOrder);
  // Shifts follow each other in the queue; without its opening there, this one was opened before.
  const from = waiting.findIndex((entry) => entry.kind === 'openShift' && entry.localShiftId === id) + 1;
  const own = waiting.slice(from);
  const end = own.findIndex(({ kind }) => kind === 'openShift' || kind === 'closeShift');
  return own
    .slice(0, end < 0 ? own.length : end)
    .filter((entry) => !isLook(entry) && (outletOf(entry) ?? outlet_id) === outlet_id);
}

/** Whoever only counts the drawer moves no money. */
const isLook = (entry: OutboxEntry): boolean =>
  entry.kind === 'tillMovement' && entry.countedMinor !== undefined;

/** Undefined for what names a bill or a shift instead. */
function outletOf(entry: OutboxEntry): string | undefined {
  if (entry.kind === 'expense' || entry.kind === 'serviceBookingPay' || entry.kind === 'staffPayout')
    return entry.outletId;
  if (entry.kind === 'serviceBookingCreate') return entry.body.outlet_id as string;
  if (entry.kind === 'topUp') return entry.body.outlet_id;
  return entry.kind === 'sale' ? (entry.body.outlet_id as string) : undefined;
}

/** The report with the money that is in the drawer already. */
export const withQueuedShiftCash = (report: XReport, queued: readonly OutboxEntry[]): XReport =>
  queued.filter((write) => !isInReport(report, write)).reduce(reportWithWrite, report);
