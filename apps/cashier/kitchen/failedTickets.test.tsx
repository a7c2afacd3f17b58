/*
 * Covers failed kitchen tickets twice: first the functions that pick tickets and printers, with
 * jobs made by hand, then the banner and its sheet, with a ticket sent through the real queue.
 * Only the opening of printers is replaced, so routing, failing and printing elsewhere run as they
 * do in the till. `broken` decides who fails, and `paper` tells who has printed.
 */
import { cleanup, fireEvent, screen, waitFor } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import type { PrinterDevice } from '../printer/printerDevice';
import { ErrPartialWrite } from '../printer/printerErrors';
import type { PrintJob } from '../printer/printJob';
import { cancelJob, getPrintJobs } from '../printer/queue';
import { applyStationChanges } from '../printer/registry';
import { renderInTill } from '../testing/renderInTill';
import { alternativePrinter, failedKitchenTickets, ticketShortName } from './failedTickets';
import { KitchenPrintFailedBanner } from './KitchenPrintFailedBanner';
import { routeKitchenTickets } from './routeKitchenTickets';

/** Printers that break in the middle of a slip, and what the others have printed. */
const broken = new Set<string>();
/**
 * Ids of the printers in the order in which they finished a write; a broken one adds nothing.
 */
const paper: string[] = [];
// Vitest lifts this call above the imports. `broken` and `paper` may be used in it because they
// are read only when something is written, long after they were set.
vi.mock('../printer/openPrinter', () => ({
  canDrive: () => true,
  openPrinter: async ({ id }: PrinterDevice) => ({
    write: async () => {
      if (broken.has(id)) throw new ErrPartialWrite();
      paper.push(id);
    },
  }),
}));

const printer = (id: string): PrinterDevice => ({ id, name: id, transport: 'log' });

let made = 0;
/**
 * A failed kitchen ticket unless `more` says otherwise. The id is made first and raises `made`, so
 * createdAt has the same number and later jobs are newer.
 */
const aJob = (more: Partial<PrintJob> = {}): PrintJob => ({
  id: `${++made}`,
  kind: 'kitchen_ticket',
  label: 'Tiket',
  payload: new Uint8Array(),
  station: 'bar',
  attempts: 5,
  status: 'failed',
  createdAt: made,
  ...more,
});

test('only tickets that a printer could have printed count, and copies of one count once', () => {
  const server = { kitchenJobId: 'k1', slip: { orderNumber: '0042', station: 'Bar' } };
  const jobs = [
    aJob({ kind: 'receipt' }),
    aJob({ status: 'pending' }),
    aJob({ device: printer('till') }),
    aJob({ noPrinter: true }),
    aJob({ tenantId: 'other' }),
    aJob(server),
    aJob({ ...server, slip: { orderNumber: '0042', station: 'Grill' }, station: 'grill' }),
    aJob(server),
    aJob({ label: 'Tiket 0043', tenantId: 'ours' }),
  ];
  // The first five drop out: a receipt, a pending job, one with a fixed device, one without a
  // printer and one of another tenant. Of the rest, two share job k1 and the station Bar and count
  // as one, while Grill stays a ticket of its own.
  const shown = failedKitchenTickets(jobs, 'ours');
  expect(shown.map(ticketShortName)).toEqual(['0042 · Grill', '0042 · Bar', 'Tiket 0043']);
  // Of two copies the newer one is kept, here the eighth job.
  expect(shown[1]).toBe(jobs[7]);
});

// The search goes from the station to the kitchen's printer and then to the till's, and passes
// over the printer that has just failed. In the third row both stations have printer k, so nothing
// is left to offer.
test.each([
  ['its own printer failed', { bar: 'b', __dapur__: 'k', '': 't' }, 'bar', 'k'],
  ['the kitchen’s printer failed', { __dapur__: 'k', '': 't' }, '__dapur__', 't'],
  ['both are the same printer', { __dapur__: 'k', '': 'k' }, '__dapur__', undefined],
  ['there is only the till’s', { '': 't' }, '', undefined],
])('another printer when %s', (_, stations: Record<string, string>, resolvedStation, other) => {
  const printerFor = (station: string) => (stations[station] ? printer(stations[station]) : null);
  expect(alternativePrinter(aJob({ resolvedStation }), printerFor)?.id).toBe(other);
});

// The queue outlives a test, so its jobs are cancelled by hand. Afterwards the kitchen and the
// till have a printer each, which makes "kasir" the alternative when "dapur" fails.
beforeEach(() => {
  cleanup();
  for (const { id } of getPrintJobs()) cancelJob(id);
  broken.clear();
  paper.length = 0;
  applyStationChanges([
    { station: '__dapur__', device: printer('dapur') },
    { station: '', device: printer('kasir') },
  ]);
});

/**
 * Waits for the button to appear, since printing and drawing go on between the taps.
 */
const tap = async (name: string) => fireEvent.click(await screen.findByRole('button', { name }));
/**
 * The banner is the alert, and it is drawn as long as a failed ticket is left.
 */
const isGone = () => waitFor(() => expect(screen.queryByRole('alert')).toBeNull());

/**
 * The printer has to be broken before the ticket is routed, or it would print at once and no
 * banner would appear.
 */
function failTicket(onSlipSettled?: (station: string, isPrinted: boolean) => void) {
  broken.add('dapur');
  const line = { name: 'Latte', qty: 1, modifiers: [], note: '' };
  const about = { orderId: 'o1', tableLabel: 'MEJA 4', cashier: 'Sari', openedAt: new Date().toISOString() };
  routeKitchenTickets({ ...about, orderNumber: '0042', lines: [line], lang: 'ID' }, { onSlipSettled });
  renderInTill(<KitchenPrintFailedBanner />);
}

test('a ticket that failed in the kitchen prints at the till, and whoever waits for it hears of that', async () => {
  const settled = vi.fn();
  failTicket(settled);
  await screen.findByText('1 tiket dapur belum tercetak');
  await tap('Lihat');
  await screen.findByText(/supaya tidak dimasak dua kali/);
  await tap('Cetak di kasir');
  await isGone();
  // Nothing came from the kitchen's printer, and the last report names the till's station, '', as
  // printed.
  expect([paper, settled.mock.lastCall]).toEqual([['kasir'], ['', true]]);
});

test('a ticket that fails there too stays, and two taps drop it', async () => {
  // Now both printers fail, so the ticket has to survive the second attempt.
  broken.add('kasir');
  failTicket();
  await tap('Lihat');
  await tap('Cetak di kasir');
  await screen.findByText(/Bacakan tiketnya/);
  await tap('Dapur sudah tahu, buang tiket');
  // One tap only asks for confirmation; the ticket must still be on the screen.
  expect(screen.queryAllByText('0042').length).toBeGreaterThan(0);
  await tap('Ketuk lagi untuk membuang');
  await isGone();
  // Dropping the ticket prints nothing, and neither attempt had finished a write.
  expect(paper).toEqual([]);
});
