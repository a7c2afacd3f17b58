import { NONCASH_CLASSES } from '@meradin/domain/shift/noncashReconciliation';
import type { HandoverReport, XReport, ZReport } from '@meradin/wire/shift/shiftReports';
import type { Shift } from '@meradin/wire/shift/shifts';
import { createFileCache } from '../cache/fileCache';
import { ApiError } from '../http/apiError';
import { apiFetch } from '../http/client';
import { apiErrorCode, errorStatus } from '../http/errors';
import { emitNoShift } from '../http/sessionEvents';
import { resolveOrderId } from '../outbox/ids/serverIds';
import type { NewOutboxEntry, OutboxEntry } from '../outbox/queue/entry';
import { isEntryHeld } from '../outbox/queue/guard';
import { getLists } from '../outbox/queue/lists';
import { byQueueOrder } from '../outbox/queue/queueOrder';
import { subscribeTakenWrites } from '../write/takenWrites';
import { reportWithWrite, withCashBack } from './reportWithWrite';

export type { XReport } from '@meradin/wire/shift/shiftReports';

/** The report can be here before the answer to a write that it counts already. */
export const isInReport = (report: XReport, write: Pick<NewOutboxEntry, 'clientEventId'>): boolean =>
  report.taken_writes?.includes(write.clientEventId) ?? false;

interface Known {
  shiftId: string;
  /** With what the server has taken from this till since. */
  report: XReport;
  asOf: number;
}

/** Of the running shift, and of the one before it as long as its close isn't settled. */
const cache = createFileCache<readonly Known[]>({ name: 'xreports', field: 'reports' });
const KEPT = 2;

const isSame = (one: string, other: string) => resolveOrderId(one) === resolveOrderId(other);
const knownOf = (shiftId: string) => cache.peek()?.find((known) => isSame(known.shiftId, shiftId));
const withKnown = (known: Known): readonly Known[] =>
  [known, ...(cache.peek() ?? []).filter((other) => !isSame(other.shiftId, known.shiftId))].slice(0, KEPT);

export interface DatedXReport {
  report: XReport;
  /** When the server made it. */
  asOf: number;
  /** The server could not be asked: other tills may have sold since. */
  isCopy: boolean;
}

/** These shifts stay closed: nobody has to ask how they run. */
const closed = new Set<string>();
export const noteShiftClosed = (shiftId: string) => void closed.add(shiftId);
const CLOSED = 'shift_already_closed';

/** One word from the server lets several parts of a screen ask, which need one answer. */
let asked: { shiftId: string; answer: Promise<DatedXReport> } | null = null;

export function fetchXReport(shiftId: string): Promise<DatedXReport> {
  if (asked?.shiftId !== shiftId) {
    asked = { shiftId, answer: askXReport(shiftId) };
    // Whoever asks later may have to know more.
    queueMicrotask(() => {
      asked = null;
    });
  }
  return asked.answer;
}

async function askXReport(shiftId: string): Promise<DatedXReport> {
  if (closed.has(shiftId)) throw new ApiError(CLOSED, 409, { error: CLOSED });
  let failure: unknown;
  let fresh: DatedXReport | undefined;
  // What the server takes meanwhile may be missing from its answer, which is not kept then.
  await cache.refresh(async () => {
    try {
      const path = `/v1/shifts/${encodeURIComponent(shiftId)}/x-report`;
      const report = await apiFetch<XReport>(path, { revalidateBootReuse: true });
      fresh = { report, asOf: Date.now(), isCopy: false };
      return withKnown({ shiftId, report, asOf: fresh.asOf });
    } catch (error) {
      failure = error;
      throw error;
    }
  });
  if (fresh?.report.ended_at) emitNoShift();
  if (fresh) return fresh;
  if (apiErrorCode(failure) === CLOSED) noteShiftClosed(shiftId);
  const status = errorStatus(failure) ?? 0;
  const isRefused = status >= 400 && status < 500 && status !== 429;
  const copy = isRefused ? undefined : await getCachedXReport(shiftId);
  if (copy) return copy;
  throw failure;
}

/** What the device knows of a shift without asking. */
export async function getCachedXReport(shiftId: string): Promise<DatedXReport | undefined> {
  await cache.load();
  return getCachedXReportSync(shiftId);
}

export function getCachedXReportSync(shiftId: string): DatedXReport | undefined {
  const known = knownOf(shiftId);
  return known && { report: known.report, asOf: known.asOf, isCopy: true };
}

const NOTHING_SOLD = {
  gross_sales: 0,
  discounts: 0,
  refund_pretax: 0,
  net_sales_pretax: 0,
  taxes: 0,
  service_charges: 0,
  rounding: 0,
  tips: 0,
  delivery_fees: 0,
  net_sales: 0,
  payment_breakdown: {},
  custom_methods: [],
  tx_count: 0,
  void_count: 0,
  void_amount: 0,
  refund_count: 0,
  refund_amount: 0,
  cash_sales: 0,
};

/**
 * A shift that was opened without the server: all that it takes goes through this till. Does it share the drawer of
 * another till, that one's shift is in there, as far as it is known.
 */
export function beginXReport(shift: Shift, cashier_name: string, sharedShiftId = ''): void {
  const shared = knownOf(sharedShiftId);
  if (shared) {
    const report = { ...shared.report, opened_at: shift.opened_at };
    return void cache.save(withKnown({ shiftId: shift.id, report, asOf: shared.asOf }));
  }
  const report = { ...unsoldReport(shift), cashier_name };
  void cache.save(withKnown({ shiftId: shift.id, report, asOf: Date.parse(shift.opened_at) }));
}

/** Of a drawer with nothing but its float. */
export const unsoldReport = ({
  opened_at,
  opening_float,
  cash_drawer_mode = 'counted',
}: Pick<Shift, 'opened_at' | 'opening_float' | 'cash_drawer_mode'>): XReport => ({
  ...NOTHING_SOLD,
  cashier_name: '',
  opened_at,
  opening_float,
  expected_cash: opening_float,
  cash_drawer_mode,
  noncash_reconcile: { auto: [...NONCASH_CLASSES.auto], none: [...NONCASH_CLASSES.none] },
});

/** Money always belongs to the shift that was opened last. */
const latestKnown = (): Known | undefined =>
  [...(cache.peek() ?? [])].sort((a, b) => (a.report.opened_at < b.report.opened_at ? 1 : -1))[0];

/**
 * Money that the server has just told to give back: who counts without a connection must not look for it in the drawer.
 * What it takes off the sales and their taxes only the server knows.
 */
export function noteCashReturned(cash: number): void {
  const latest = latestKnown();
  if (!latest) return;
  if (cash) void cache.save(withKnown({ ...latest, report: withCashBack(latest.report, cash) }));
  void fetchXReport(latest.shiftId).catch(() => undefined);
}

subscribeTakenWrites((write) => {
  const latest = latestKnown();
  if (!latest || isInReport(latest.report, write) || isOfCountedShift(write)) return;
  const report = reportWithWrite(latest.report, write);
  if (report === latest.report) return;
  // A late answer comes while the write still waits in the queue, whose money is counted as well.
  const taken_writes = [...(report.taken_writes ?? []), write.clientEventId];
  void cache.save(withKnown({ ...latest, report: { ...report, taken_writes } }));
});

/** Its drawer was counted without a connection, and its close waits behind this write. */
const isOfCountedShift = (write: NewOutboxEntry): boolean =>
  getLists().queue.some(
    (entry) =>
      entry.kind === 'closeShift' && !isEntryHeld(entry) && byQueueOrder(write as OutboxEntry, entry) < 0,
  );

export const subscribeXReport = cache.subscribe;

/** The report of a closed shift, whether the server made it or this device. */
export type ZReportSummary = Omit<ZReport, 'expected_close' | 'closing_count'> & {
  expected_cash: number;
  counted_cash: number;
};

export async function fetchZReportSummary(shiftId: string): Promise<ZReportSummary> {
  const path = `/v1/shifts/${encodeURIComponent(shiftId)}/z-report`;
  const { expected_close, closing_count, ...report } = await apiFetch<ZReport>(path);
  return { ...report, expected_cash: expected_close, counted_cash: closing_count };
}

/** With what a shift was handed over, or would be now. */
export const fetchHandoverReport = (shiftId: string): Promise<HandoverReport> =>
  apiFetch(`/v1/shifts/${encodeURIComponent(shiftId)}/handover-report`);
