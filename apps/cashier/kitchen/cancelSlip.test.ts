/*
 * Prints cancel slips through the real queue to a simulated printer and judges them by the
 * returned outcome and the number of jobs added. What has been claimed is kept in storage and also
 * in the module's memory. Just the storage is emptied before each test, so tests need keys of
 * their own.
 */
import { beforeEach, expect, test } from 'vitest';
import { deleteSync, setStringSync } from '../api/storage/fastStorage';
import { KITCHEN_CANCEL_PRINTED_KEY } from '../api/storage/keys';
import { chooseLang } from '../i18n/translate';
import { SIMULATED_PRINTERS } from '../printer/printerDevice';
import { getPrintJobs } from '../printer/queue';
import { setPrinterForStation } from '../printer/registry';
import { type CancelSlip, cancelSlipState, printKitchenCancel } from './cancelSlip';

const HOUR = 3_600_000;
/**
 * Gives each slip a new key; a repeated one would be skipped as already claimed.
 */
let sequence = 0;

const aSlip = (more: Partial<CancelSlip> = {}): CancelSlip => ({
  key: `void|${++sequence}`,
  orderId: 'o1',
  orderNumber: '0042',
  lines: [{ quantity: 1, kitchen_name: 'Latte', kitchenState: 'preparing' }],
  ...more,
});

beforeEach(() => {
  chooseLang('ID');
  setPrinterForStation('', SIMULATED_PRINTERS[0]!);
  deleteSync(KITCHEN_CANCEL_PRINTED_KEY);
});

// The served dish and the one waiting for its course are filtered out by their state; the last is
// left to the display.
test.each([
  ['is being made', {}, 'printed'],
  ['was served', { lines: [{ quantity: 1, kitchenState: 'served' }] }, 'skipped'],
  ['waits for its course', { lines: [{ quantity: 1, kitchenState: '', course_no: 2 }] }, 'skipped'],
  ['stands on the kitchen’s display', { kitchenPrintMode: 'kitchen_device' }, 'skipped'],
])('a cancelled dish that %s: %o', async (_, more, outcome) => {
  // Jobs of earlier tests are still in the queue, so the difference counts.
  const before = getPrintJobs().length;
  expect(await printKitchenCancel(aSlip(more))).toBe(outcome);
  expect(getPrintJobs().length - before).toBe(outcome === 'printed' ? 1 : 0);
});

test('the kitchen hears of a cancel once, also from a queue that lives longer than the program', async () => {
  const slip = aSlip();
  // Both calls are under way before either claims the key; the claim itself has no await, so
  // exactly one gets it.
  expect(await Promise.all([printKitchenCancel(slip), printKitchenCancel(slip)])).toEqual([
    'printed',
    'skipped',
  ]);
  // Writes what an earlier run of the program would have left: a key in storage that the module's
  // memory doesn't know.
  const printedAgo = (hours: number) =>
    setStringSync(KITCHEN_CANCEL_PRINTED_KEY, JSON.stringify({ 'void|old': Date.now() - hours * HOUR }));
  printedAgo(47);
  expect(await printKitchenCancel(aSlip({ key: 'void|old' }))).toBe('skipped');
  // Has to come after the 47 hours: a refused claim leaves no trace in memory, but a granted one
  // would block the key from then on.
  printedAgo(49);
  expect(await printKitchenCancel(aSlip({ key: 'void|old' }))).toBe('printed');
});

// Null, undefined and an empty state all count as unknown; then the course decides between "sent"
// and nothing.
test.each([
  [[undefined, 'ready'], {}, 'ready'],
  [[null, ''], {}, 'sent'],
  [[], { courseNo: 2 }, ''],
])('of %j and %o the slip says %j', (known, line, state) => {
  expect(cancelSlipState(known, line)).toBe(state);
});
