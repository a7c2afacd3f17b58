/*
 * Checks the guard around printing a receipt again: a key stays busy until all preparations begun
 * for it have ended, and without a connected printer the request is refused and its listeners are
 * told why. Pairings outlive a single test, so each one first sets the device of the '' station.
 */
import { expect, test, vi } from 'vitest';
import { printerLinks } from '../platform/printer/printerLink';
import { SIMULATED_PRINTERS } from './printerDevice';
import { subscribePrintUnsupported } from './printSupport';
import { beginReceiptPrep, guardedReprint, isReceiptBusy } from './receiptReprintGuard';
import { applyStationChanges } from './registry';

test('a receipt is made once at a time, and is free again only when all who make it are done', async () => {
  applyStationChanges([{ station: '', device: SIMULATED_PRINTERS[0]! }]);
  const [first, second] = [beginReceiptPrep('o1'), beginReceiptPrep('o1')];
  first();
  // Ending the same preparation twice counts once; otherwise this call would release what the
  // second one still holds.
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

test('where no printer is connected, whoever asks for paper hears of it', async () => {
  applyStationChanges([{ station: '', device: null }]);
  // Fixes the kinds of link, so that the result doesn't depend on the machine that runs the test.
  const links = vi.spyOn(printerLinks, 'kinds', 'get').mockReturnValue(['usb'] as never);
  const told = vi.fn();
  const end = subscribePrintUnsupported(told);
  const reprint = vi.fn();
  expect(await guardedReprint('o1', reprint)).toBe('unsupported');
  expect([told.mock.calls, reprint.mock.calls]).toEqual([[['printer.connectFirst']], []]);
  end();
  links.mockRestore();
});
