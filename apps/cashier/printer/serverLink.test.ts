/*
 * Sends slips from the print queue through a till server to a paper printer fixture, and compares
 * what the job says with what came out. Server and printer are started once and shared, so printed
 * slips add up across the tests, and each slip has a label of its own.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { chooseLang } from '../i18n/translate';
import { cutConnection, openShop } from '../session/shop.fixture';
import { startTillServer } from '../testing/startTillServer';
import { concat, init, text } from './escpos';
import { startPaperPrinter } from './paperPrinter.fixture';
import { enqueuePrint, getPrintJobs } from './queue';

const printer = await startPaperPrinter();
const server = await startTillServer({ connections: { printers: printer.device.id } });
const SLIPS = '/v1/network-printers/slips';
afterAll(() => printer.stop());

beforeEach(async () => {
  chooseLang('ID');
  await openShop(server);
});

/** Prints as a browser does, and gives what its cashier reads once the first try is over. */
async function print(label: string, device = printer.device) {
  const payload = concat(init(), text(`${label}\n`));
  const { id } = enqueuePrint({ kind: 'summary', label, payload, device });
  const job = () => getPrintJobs().find((each) => each.id === id)!;
  // A failed try can leave the job pending with lastError set, so waiting for 'done' alone would
  // run into the timeout.
  await vi.waitUntil(() => job().status === 'done' || job().lastError);
  return job();
}

/**
 * The job ends with its first try and isn't left pending for another.
 */
const FINAL = { status: 'failed', attempts: 1 };

test('a browser prints at the printers of the network, and hears what became of each slip', async () => {
  expect(await print('2 Teh')).toMatchObject({ status: 'done' });
  printer.faults.noPaper = true;
  expect(await print('3 Teh')).toMatchObject({ ...FINAL, lastError: 'Kertas printer habis.' });
  printer.faults.noPaper = false;
  printer.faults.breaksAfter = 3;
  expect(await print('4 Teh')).toMatchObject({ ...FINAL, lastError: 'usb_write_partial' });
  printer.faults.breaksAfter = Number.POSITIVE_INFINITY;
  // '3 Teh' is on paper although its job failed: the link reports paper until the answer to the
  // slip itself says otherwise.
  expect(printer.printed()).toEqual(['2 Teh', '3 Teh']);

  // The server refuses this id before any bytes are sent, so the job stays pending instead of
  // failing for good.
  const { lastError, status } = await print('5 Teh', { ...printer.device, id: '127.0.0.1:80' });
  expect([status, lastError]).toEqual([
    'pending',
    expect.stringMatching(/^Server tidak dibuka untuk Dapur\./),
  ]);
});

test('answers that are lost print nothing twice', async () => {
  // Both losses fall within passOn, which repeats the request under the same slip id. The queue
  // therefore counts one attempt.
  server.fail(SLIPS, { dropAnswer: true }, { times: 2 });
  expect(await print('6 Teh')).toMatchObject({ status: 'done', attempts: 1 });
  expect(printer.printed().filter((slip) => slip === '6 Teh')).toHaveLength(1);
});

test('a till that has just lost its connection knows that nothing was sent, and tries again', async () => {
  await print('7 Teh');
  const reconnect = cutConnection(server);
  const waiting = await print('8 Teh');
  expect(waiting).toMatchObject({
    status: 'pending',
    lastError: expect.stringContaining('tidak terhubung ke server, jadi Dapur belum bisa mencetak'),
  });
  // Nothing is queued again here: the pending job goes out by itself after this.
  reconnect();
  await vi.waitUntil(() => printer.printed().at(-1) === '8 Teh');
});
