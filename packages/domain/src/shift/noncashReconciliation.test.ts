import { expect, test } from 'vitest';
import {
  buildReconRows,
  findCancelOut,
  frozenReconRows,
  localReconciliation,
  NONCASH_CLASSES,
  noncashStepApplies,
  reconRow,
  reconSummary,
  reconTotal,
} from './noncashReconciliation.ts';

const takings = (payment_breakdown: Record<string, number>) => ({
  payment_breakdown,
  noncash_reconcile: NONCASH_CLASSES,
});
const day = takings({ cash: 900, gopay: 40, qris: 300, stored_value: 500, tab: 70, manual_edc: 0 });
const row = (method: string, recorded: number, counted: number | null) =>
  reconRow({ method, recorded, counted, auto: false });

test('compares what comes from elsewhere, the largest by hand first', () => {
  expect(buildReconRows(day, { qris: 280 })).toEqual([
    { method: 'qris', recorded: 300, counted: 280, diff: -20, auto: false },
    { method: 'gopay', recorded: 40, counted: null, diff: null, auto: false },
    { method: 'stored_value', recorded: 500, counted: 500, diff: 0, auto: true },
  ]);
});

test.each([
  [day, true],
  [takings({ cash: 900, stored_value: 500 }), false],
  [takings({ qris: 0 }), false],
  [{ payment_breakdown: { qris: 300 } }, false],
])('%o asks for more than cash: %s', (report, expected) => {
  expect(noncashStepApplies(report)).toBe(expected);
});

test('keeps what was counted, also for a method that came to nothing', () => {
  const kept = localReconciliation(day, { qris: 300, manual_edc: 15 });
  expect(kept).toEqual([
    { method: 'qris', recorded_minor: 300, counted_minor: 300, auto: false },
    { method: 'gopay', recorded_minor: 40, counted_minor: null, auto: false },
    { method: 'manual_edc', recorded_minor: 0, counted_minor: 15, auto: false },
    { method: 'stored_value', recorded_minor: 500, counted_minor: null, auto: true },
  ]);
  expect(reconSummary(kept)).toEqual({ kind: 'differ', count: 1 });
  expect(reconTotal(frozenReconRows(kept!))).toEqual({
    recorded: 800,
    counted: 815,
    diff: 15,
    unchecked: 1,
    allMatch: false,
  });
  expect(localReconciliation(day, undefined)).toBeUndefined();
});

test('nothing compared is no agreement', () => {
  expect(reconSummary(localReconciliation(day, {}))).toEqual({ kind: 'skipped' });
  const total = reconTotal([row('qris', 300, null), row('gopay', 40, null)]);
  expect(total).toEqual({ recorded: 340, counted: null, diff: null, unchecked: 2, allMatch: false });
});

test.each<[string, number[], [string, string, number] | null]>([
  ['a pair', [-50, 50, 30], ['a', 'b', 50]],
  ['the larger of two pairs', [-20, 20, 70, -70], ['d', 'c', 70]],
  ['the first of equal ones', [-50, 50, 50], ['a', 'b', 50]],
  ['no pair', [-20, 30, 0], null],
])('finds %s', (_, diffs, expected) => {
  const rows = diffs.map((diff, at) => row('abcd'[at]!, 100, 100 + diff));
  const pair = findCancelOut(rows);
  expect(pair && [pair.over.method, pair.under.method, pair.amount]).toEqual(expected);
});
