/*
 * Runs the print queue against two paper printers started anew for each test, with a fresh disk
 * under it. startTill loads the modules again over that same disk, which is how a restart is
 * played, and its print helper gathers outcomes as "label: result" strings. The tests compare what
 * came out on paper, those outcomes and the jobs left in the queue. Several switch on printer
 * faults or fake the clock, so that long waits pass quickly.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createPowerCutStore } from '../platform/storage/powerCutStore';
import type { PrinterDevice } from './printerDevice';
import type { PrintRequest } from './printJob';

let disk: ReturnType<typeof createPowerCutStore>;
vi.mock('../platform/storage/fastStore', () => ({
  // A getter, because the disk is replaced before each test: a plain property would keep the store
  // that was there when this factory ran.
  get fastStore() {
    return disk.store;
  },
}));
vi.mock('../platform/printer/printerLink', async () => {
  // Vitest hoists vi.mock above the imports, so the factory loads the fixture itself.
  const { nodeLinks } = await import('./paperPrinter.fixture');
  return { printerLinks: nodeLinks };
});

type Printer = Awaited<ReturnType<typeof import('./paperPrinter.fixture').startPaperPrinter>>;
let kitchen: Printer;
let cashier: Printer;

/** A run of the till: what was in memory is gone, what was stored stays. */
async function startTill(pairings?: Record<string, PrinterDevice>) {
  // The queue keeps its jobs, retry timers and busy lanes in module variables, so only fresh
  // modules forget them. The disk lives in this file and survives.
  vi.resetModules();
  const registry = await import('./registry');
  if (pairings) {
    registry.applyStationChanges(Object.entries(pairings).map(([station, device]) => ({ station, device })));
  }
  const escpos = await import('./escpos');
  const queue = await import('./queue');
  const outcomes: string[] = [];
  return {
    ...queue,
    outcomes,
    // The request is spread last, so a test can replace the kind, the payload or even the
    // callbacks.
    print: (text: string, request: Partial<PrintRequest> = {}) =>
      queue.enqueuePrint({
        kind: 'receipt',
        label: text,
        payload: escpos.concat(escpos.init(), escpos.text(`${text}\n`)),
        onDone: () => outcomes.push(`${text}: done`),
        onFailed: (error) => outcomes.push(`${text}: ${error}`),
        ...request,
      }),
  };
}

/**
 * Tests rely on a connection to this address failing.
 */
const OFF: PrinterDevice = { id: '127.0.0.1:1', name: 'Mati', transport: 'lan' };

beforeEach(async () => {
  disk = createPowerCutStore();
  const { startPaperPrinter } = await import('./paperPrinter.fixture');
  [kitchen, cashier] = await Promise.all([startPaperPrinter(), startPaperPrinter()]);
});

afterEach(async () => {
  vi.useRealTimers();
  await Promise.all([kitchen.stop(), cashier.stop()]);
});

test.each([
  ['its own station', { bar: 'kitchen', __dapur__: 'cashier' }, 'kitchen'],
  ['the kitchen', { __dapur__: 'kitchen', '': 'cashier' }, 'kitchen'],
  ['the cashier', { '': 'cashier' }, 'cashier'],
] as const)('prints a ticket for the bar at %s', async (_where, stations, expected) => {
  const printers = { kitchen, cashier };
  const till = await startTill(
    Object.fromEntries(Object.entries(stations).map(([station, name]) => [station, printers[name].device])),
  );
  // The capital and the trailing space are deliberate: the ticket must still find the pairing
  // stored as "bar".
  till.print('2 x Teh', { kind: 'kitchen_ticket', station: 'Bar ' });
  await vi.waitFor(() => expect(till.outcomes).toEqual(['2 x Teh: done']));
  expect(printers[expected].printed()).toEqual(['2 x Teh']);
});

test('a printer that is off holds up only its own slips, and never lets a ticket go elsewhere', async () => {
  const till = await startTill({ __dapur__: OFF, '': cashier.device });
  const ticket = till.print('2 x Teh', { kind: 'kitchen_ticket', station: 'bar' });
  till.print('Struk 1');
  till.print('Struk 2');
  await vi.waitFor(() => expect(cashier.printed()).toEqual(['Struk 1', 'Struk 2']));
  // The first attempt has failed and the next is 1000 ms away, so the ticket is pending again. It
  // waits in its own lane, which is why both receipts got past it.
  expect(till.getPrintJobs().find(({ id }) => id === ticket.id)).toMatchObject({
    status: 'pending',
    attempts: 1,
  });
});

test('sends a slip again only when the printer took nothing of it', async () => {
  const till = await startTill({ '': cashier.device });
  till.print('Struk 1');
  await vi.waitFor(() => expect(till.outcomes).toHaveLength(1));
  // The link goes between two slips, so nothing of the second was taken and sending it again
  // cannot print it twice.
  cashier.dropLinks();
  till.print('Struk 2');
  await vi.waitFor(() => expect(cashier.printed()).toEqual(['Struk 1', 'Struk 2']));

  cashier.faults.noPaper = true;
  till.print('Struk 3');
  await vi.waitFor(() => expect(till.outcomes.at(-1)).toBe('Struk 3: Kertas printer habis.'));
  // Running out of paper is final after one attempt, since the slip may still come out once there
  // is paper.
  expect(till.getPrintJobs().at(-1)).toMatchObject({ status: 'failed', attempts: 1 });
});

test('a link that breaks after the slip was taken fails that slip and no other', async () => {
  const till = await startTill({ '': cashier.device });
  const first = till.print('Struk 1');
  const second = till.print('Struk 2');
  await vi.waitFor(() => expect(till.outcomes).toHaveLength(2));
  // Both slips already count as done. A break reported through onLateFailure within 15 seconds
  // turns a done slip back into a failed one, and here that may happen only to the second.
  cashier.dropLinks();
  const statusOf = ({ id }: { id: string }) => till.getPrintJobs().find((job) => job.id === id)?.status;
  await vi.waitFor(() => expect(statusOf(second)).toBe('failed'));
  expect(statusOf(first)).toBe('done');
});

test('a slip whose link breaks while the till asks for paper waits for a person', async () => {
  const till = await startTill({ '': cashier.device });
  cashier.faults.breaksWhenAsked = true;
  const slip = till.print('Struk 1');
  await vi.waitFor(() => expect(till.outcomes).toHaveLength(1));
  expect(till.outcomes[0]).not.toBe('Struk 1: done');
  // Part of the slip may be on paper by now, so one attempt is all it gets, though a receipt is
  // otherwise allowed five.
  expect(till.getPrintJobs().find(({ id }) => id === slip.id)).toMatchObject({
    status: 'failed',
    attempts: 1,
  });
});

test('a printer that was still busy with a long slip is asked for paper again', async () => {
  const till = await startTill({ '': cashier.device });
  cashier.faults.answersLate = true;
  till.print('Logo '.repeat(2000));
  await vi.waitFor(() => expect(till.outcomes).toHaveLength(1));
  // One late answer must not stop the till from asking: the next slip still has to find out that
  // the paper is gone.
  Object.assign(cashier.faults, { answersLate: false, noPaper: true });
  till.print('Struk 2');
  await vi.waitFor(() => expect(till.outcomes.at(-1)).toBe('Struk 2: Kertas printer habis.'));
});

test.each([
  ['has lost its power', 'Struk 2', 'usb_write_partial'],
  ['may still be feeding a long slip', 'Logo '.repeat(2000), 'done'],
  ['may take 20 seconds for a strip of labels', 'Kemeja\x1dV\x01'.repeat(24), 'done'],
])('a printer that answered and is silent now %s', async (_why, slip, outcome) => {
  const till = await startTill({ '': cashier.device });
  till.print('Struk 1');
  await vi.waitFor(() => expect(till.outcomes).toEqual(['Struk 1: done']));
  cashier.faults.answersLate = true;
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // Set after the clock is faked, so it counts fake time: the answer comes after 200 turns of the
  // loop below, at 100 ms each.
  setTimeout(() => cashier.answer(), 20_000);
  till.print(slip, { payload: Buffer.from(slip) });
  // Real input and output take turns with fake time. setImmediate is not faked and lets socket
  // events through before the clock moves on; one big jump could fire timeouts before the bytes
  // had arrived.
  while (till.outcomes.length < 2) {
    await new Promise(setImmediate);
    vi.advanceTimersByTime(100);
  }
  expect(till.outcomes[1]).toBe(`${slip}: ${outcome}`);
});

test('after a restart, tickets print by themselves, old receipts wait for a person, and no drawer opens', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const before = await startTill({ '': OFF });
  before.print('2 x Teh', { kind: 'kitchen_ticket', station: 'bar' });
  before.print('Struk 1');
  before.print('Laci', { volatile: true });
  before.print('Tes', { device: cashier.device, kind: 'summary' });
  // Three minutes is past the 120 seconds within which a receipt still prints unasked. A kitchen
  // ticket goes by its own limit, STALE_PAPER_MS, and prints by itself below.
  vi.advanceTimersByTime(180_000);

  const till = await startTill({ '': kitchen.device });
  till.restorePrintJobs();
  await vi.waitFor(() => expect(kitchen.printed()).toEqual(['2 x Teh']));
  const unprinted = () => till.getPrintJobs().filter(({ status }) => status !== 'done');
  await vi.waitFor(() => expect(unprinted()).toHaveLength(1));
  const [waiting] = unprinted();
  expect(waiting).toMatchObject({ label: 'Struk 1', status: 'failed' });

  // The person's request: it sets the attempts back to zero and starts the queue.
  till.retryFailed(waiting!.id);
  await vi.waitFor(() => expect(kitchen.printed()).toEqual(['2 x Teh', 'Struk 1']));
});

test('in the morning nobody is asked for yesterday’s receipts, but for all that somebody waits for', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const evening = await startTill({ '': OFF });
  evening.print('Struk siang');
  evening.print('2 x Teh', { kind: 'kitchen_ticket' });
  evening.print('Nota 12', { kind: 'titipan_nota' });
  evening.print('Kantong 12', { kind: 'bag_label' });
  // Imported after startTill, so that it gets the same queue module as this run of the till.
  const { printMemberCard } = await import('../membership/sale/memberSlips');
  void printMemberCard({ tenantName: 'Gym', memberName: 'Ayu', memberNo: '7' }, 'member-card:7');
  vi.advanceTimersByTime(3 * 3_600_000);
  evening.print('Struk malam');
  // "Struk siang" is now 13 hours old, past the 12 hours that a receipt is kept, while "Struk
  // malam" is 10 hours old and stays. The other kinds have no such limit.
  vi.advanceTimersByTime(10 * 3_600_000);

  const till = await startTill({ '': cashier.device });
  till.restorePrintJobs();
  const left = till.getPrintJobs().map(({ label, status }) => `${label}: ${status}`);
  expect(left).toEqual([
    '2 x Teh: failed',
    'Nota 12: failed',
    'Kantong 12: failed',
    'KARTU MEMBER: failed',
    'Struk malam: failed',
  ]);
});

test('a drawer that could not open within 15 seconds stays shut', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  const till = await startTill({ '': OFF });
  till.print('Laci', { volatile: true });
  // Volatile as well, but kitchen tickets are exempt from expiry, so this one must outlast the
  // drawer's 15 seconds.
  till.print('2 x Teh', { kind: 'kitchen_ticket', volatile: true });
  await vi.advanceTimersByTimeAsync(16_000);
  await vi.waitFor(() => expect(till.getPrintJobs().map(({ label }) => label)).toEqual(['2 x Teh']));
});

test('gives up after five attempts, and says when no printer is paired at all', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  const till = await startTill({});
  till.print('2 x Teh', { kind: 'kitchen_ticket', station: 'bar' });
  // The waits between five attempts add up to 1 + 2 + 5 + 10 = 18 seconds, so 30 covers them and
  // the 50 ms before the first.
  await vi.advanceTimersByTimeAsync(30_000);
  expect(till.outcomes).toEqual(['2 x Teh: Belum ada printer aktif.']);
  expect(till.getPrintJobs()).toMatchObject([{ status: 'failed', attempts: 5, noPrinter: true }]);
});

test('a full queue never loses an unprinted ticket', async () => {
  const till = await startTill({ '': OFF });
  // Five more than the queue's limit of 200. Only done jobs and failed tests or receipts make
  // room, so the list has to grow past its limit.
  const tickets = Array.from({ length: 205 }, (_, n) => till.print(`Tiket ${n}`, { kind: 'kitchen_ticket' }));
  expect(till.getPrintJobs()).toHaveLength(tickets.length);
});

test('a waiting slip can be called off, and its receipt counts as printing until then', async () => {
  const till = await startTill({ '': cashier.device });
  till.print('Struk 1', { orderKey: 'order-1' });
  const copy = till.print('Struk 1b', { orderKey: 'order-1' });
  // Sending starts 50 ms after a slip is queued, so the copy is still pending here. Once it was
  // being sent, this would return false.
  expect(till.cancelJob(copy.id)).toBe(true);
  expect(till.outcomes).toEqual(['Struk 1b: cancelled']);
  expect(till.receiptStillPrinting('order-1')).toBe(true);
  await vi.waitFor(() => expect(till.receiptStillPrinting('order-1')).toBe(false));
});

test('the drawer opens before the slips that its payment brings', async () => {
  const till = await startTill({ '': cashier.device });
  till.print('Tiket', { kind: 'kitchen_ticket' });
  till.print('Struk');
  // Queued last but first out: by the time the queue starts, all three are listed, and jobs that
  // expire are taken before the others.
  till.print('Laci', { volatile: true });
  await vi.waitFor(() => expect(till.outcomes).toEqual(['Laci: done', 'Tiket: done', 'Struk: done']));
});
