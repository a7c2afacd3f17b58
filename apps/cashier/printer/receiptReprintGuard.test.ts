import { expect, test } from 'vitest';
import { SIMULATED_PRINTERS } from './printerDevice';
import { beginReceiptPrep, guardedReprint, isReceiptBusy } from './receiptReprintGuard';
import { applyStationChanges } from './registry';

test('a receipt is made once at a time, and is free again only when all who make it are done', async () => {
  applyStationChanges([{ station: '', device: SIMULATED_PRINTERS[0]! }]);
  const [first, second] = [beginReceiptPrep('o1'), beginReceiptPrep('o1')];
  first();
  first();
  expect(isReceiptBusy('o1')).toBe(true);
  const copies: string[] = [];
  const reprint = (key: string) =>
    guardedReprint(key, async () => {
      copies.push(key);
    });
  expect([await reprint('o1'), await reprint('o2')]).toEqual(['still_printing', 'queued']);
  second();
  expect(await reprint('o1')).toBe('queued');
  expect(copies).toEqual(['o2', 'o1']);
});
