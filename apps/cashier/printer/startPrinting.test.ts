/*
 * Checks that a printer stored only after `startPrinting` is still found once the settings jobs
 * have run.
 */
import { expect, test } from 'vitest';
import { preload } from '../api/preload';
import { setStringSync } from '../api/storage/fastStorage';
import { receiptActions } from '../payment/receiptActions';
import { DEFAULT_STATION, type PrinterDevice } from './printerDevice';
import { getActivePrinter } from './registry';
import { startPrinting } from './startPrinting';

test('a start finds the printer of the last run, though the storage opens after it', async () => {
  const printer: PrinterDevice = { id: 'p1', name: 'Struk', transport: 'lan' };
  startPrinting();
  // Stored after the start on purpose: a start that read the printer at once would miss it, and
  // the expectations below would fail.
  setStringSync('meradin.cashier.printer.stations.v1', JSON.stringify({ [DEFAULT_STATION]: printer }));
  await Promise.all(preload.settings.map((job) => job()));
  expect(getActivePrinter()).toEqual(printer);
  expect(receiptActions.get().hasPrinter).toBe(true);
});
