/*
 * Runs a till with its outbox, print states and print queue against printers that exist only as a
 * list of slips, and checks that an owed round reaches paper once per station. startTill wires the
 * parts together, owe prints the round, and checkLater lets time pass so that what is still owed
 * is tried again. Faults are set per printer and cleared to bring it back. A restart is played by
 * starting a second till on the first one's disk.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startOutbox } from '../api/outbox/outbox.fixture';
import { createPowerCutStore } from '../platform/storage/powerCutStore';
import { linesFromBytes } from '../printer/escposPreview';
import type { PrinterDevice } from '../printer/printerDevice';
// Loaded with the file, so that the first test doesn't spend its time on it.
import './startKitchen';

/** What went wrong at a printer, by its id; and the dishes on its paper. */
const faults = new Map<string, Error>();
const paper: string[] = [];

// vi.mock is hoisted above the imports, so this factory can run before faults and paper exist.
// They are touched only inside write, which is called later.
vi.mock('../printer/openPrinter', () => ({
  canDrive: () => true,
  openPrinter: async ({ id }: PrinterDevice) => ({
    write: async (slip: Uint8Array) => {
      // Looked up at each write, so clearing the map mends a printer that is already open. A fault
      // throws before anything is added to paper.
      const fault = faults.get(id);
      if (fault) throw fault;
      const dishes = linesFromBytes(slip).filter(({ text }) => / x /.test(text));
      // The list of dishes is joined with commas by the template, so one entry is one slip,
      // however many dishes it has.
      paper.push(`${id}: ${dishes.map(({ text }) => text.trim())}`);
    },
  }),
}));

const printer = (id: string): PrinterDevice => ({ id, name: id, transport: 'log' });
const off = new Error('Gagal sambung');

/**
 * Latte goes to the bar, whose key matches although it is written Bar here; Soto names no station
 * and goes to the printer paired with the empty one.
 */
const lines = ['Latte', 'Soto'].map((name, at) => ({
  is_open_item: true,
  open_name: name,
  quantity: 1,
  kitchen_station: at === 0 ? 'Bar' : undefined,
}));

/**
 * Given a store, the till starts from what that store holds, which is how a test carries a round
 * over a restart.
 */
async function startTill(power?: Parameters<typeof startOutbox>[0]) {
  const outbox = await startOutbox(power);
  const { startKitchen } = await import('./startKitchen');
  const { applyStationChanges } = await import('../printer/registry');
  const { preload } = await import('../api/preload');
  const { chooseLang } = await import('../i18n/translate');
  chooseLang('ID');
  startKitchen();
  applyStationChanges([
    { station: 'bar', device: printer('bar') },
    { station: '', device: printer('till') },
  ]);
  const { restorePrintJobs, ...queue } = await import('../printer/queue');
  restorePrintJobs();
  for (const job of preload.settings) await job();
  const { checkUnsyncedOnce } = await import('../api/outbox/refused/unsyncedRounds');
  return {
    ...outbox,
    ...queue,
    stateOf: async () => (await outbox.slots.getPrintState('round-1'))?.state,
    owe: () =>
      outbox.slots.printOwedRound('round-1', { lines, tableCode: '4' }, { orderId: 'o1' }, { offline: true }),
    /** As the till does by itself. */
    async checkLater() {
      // The async form also lets promises settle between timers. The first stretch lets earlier
      // tries finish; the second gives the tickets that the check has queued time to print.
      await vi.advanceTimersByTimeAsync(21_000);
      await checkUnsyncedOnce();
      await vi.advanceTimersByTimeAsync(21_000);
    },
  };
}

beforeEach(() => {
  // Only these are faked; other timers and the promises run as usual.
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  faults.clear();
  paper.length = 0;
});
afterEach(() => {
  vi.useRealTimers();
});

test('only the station that has no ticket gets one, as soon as its printer answers', async () => {
  const till = await startTill();
  faults.set('bar', off);
  await till.owe();
  await till.checkLater();
  expect(paper).toEqual(['till: 1 x Soto']);
  // The slip from the till has taken Soto off the stored ticket, so only Latte is still owed.
  expect(await till.stateOf()).toBe('pending');

  faults.clear();
  await till.checkLater();
  // A second check after the success would show a ticket that is printed twice.
  await till.checkLater();
  expect(paper).toEqual(['till: 1 x Soto', 'bar: 1 x Latte']);
  expect(await till.stateOf()).toBe('printed');
  // printOwedRound cancels the round's earlier tickets before it queues new ones, so the bar's
  // first failure must not linger.
  expect(till.getPrintJobs().filter(({ status }) => status === 'failed')).toEqual([]);
});

test('what a person prints again is not printed by itself, too', async () => {
  const till = await startTill();
  faults.set('bar', off);
  await till.owe();
  await vi.advanceTimersByTimeAsync(20_000);
  faults.clear();
  // The retried ticket still reports to onSlipSettled of its round, which marks the round as
  // printed, so the check finds nothing owed.
  till.retryFailed(till.getPrintJobs().find(({ status }) => status === 'failed')!.id);
  await till.checkLater();
  expect(paper).toEqual(['till: 1 x Soto', 'bar: 1 x Latte']);
});

test('a ticket that may be on paper waits for a person', async () => {
  const till = await startTill();
  const { ErrPartialWrite } = await import('../printer/printerErrors');
  // An error after which paper may exist doesn't put the round back to pending, unlike a failed
  // connection, so no check picks it up even when the printer works again.
  faults.set('bar', new ErrPartialWrite());
  await till.owe();
  await vi.advanceTimersByTimeAsync(100);
  faults.clear();
  await till.checkLater();
  expect(paper).toEqual(['till: 1 x Soto']);
  expect(till.getPrintJobs().map(({ status }) => status)).toContain('failed');
});

test('a restart while the printer is off loses no ticket and prints none twice', async () => {
  const power = createPowerCutStore();
  const first = await startTill(power);
  faults.set('bar', off);
  await first.owe();
  await vi.advanceTimersByTimeAsync(100);

  // Stops the first till, which would otherwise go on printing beside the second. The paper is
  // kept, so the expectation covers both runs.
  vi.clearAllTimers();
  const till = await startTill(createPowerCutStore(power.disk));
  faults.clear();
  await till.checkLater();
  await till.checkLater();
  expect(paper).toEqual(['till: 1 x Soto', 'bar: 1 x Latte']);
});

test('what the kitchen never got last evening waits in the morning for somebody to say so', async () => {
  const power = createPowerCutStore();
  const first = await startTill(power);
  for (const id of ['bar', 'till']) faults.set(id, off);
  await first.owe();
  await vi.advanceTimersByTimeAsync(100);
  vi.clearAllTimers();
  // Eleven hours must exceed STALE_PAPER_MS, as that is what makes the tickets ask before they
  // print. Setting the clock fires no timers, so nothing is tried during the night.
  vi.setSystemTime(Date.now() + 11 * 3_600_000);
  const till = await startTill(createPowerCutStore(power.disk));
  faults.clear();
  await till.checkLater();
  await till.checkLater();
  expect(paper).toEqual([]);
  const waiting = till.getPrintJobs();
  // One ticket for each station, both held although their printers answer by now.
  expect(waiting.map(({ status }) => status)).toEqual(['failed', 'failed']);
  for (const { id } of waiting) till.retryFailed(id);
  await till.checkLater();
  expect([paper.length, await till.stateOf()]).toEqual([2, 'printed']);
});

test('a till without a printer leaves what it sends late to the kitchen’s device', async () => {
  const till = await startTill();
  const { applyStationChanges } = await import('../printer/registry');
  // Unpaired before the round is owed, so that no ticket can be made for it here.
  applyStationChanges([
    { station: 'bar', device: null },
    { station: '', device: null },
  ]);
  await till.owe();
  expect(till.slots.roundPrinting('round-1')).toEqual({ kitchen_needs_printer: true });
  await till.slots.onKitchenRoundAck('round-1', 'kitchen', { localOrderId: 'o1', lines });
  await till.checkLater();
  expect([till.getPrintJobs(), await till.stateOf()]).toEqual([[], 'none']);
});

test('a round that the kitchen’s display prints is not printed here', async () => {
  const till = await startTill();
  await till.slots.setPrintState('round-1', { state: 'pending' });
  await till.slots.onKitchenRoundAck('round-1', 'kitchen', { localOrderId: 'o1', lines });
  await till.checkLater();
  expect([paper, await till.stateOf()]).toEqual([[], 'none']);

  // The first answer settled the round as none, and onKitchenRoundAck prints only what is pending,
  // so the state is set back before the till is named as owner.
  await till.slots.setPrintState('round-1', { state: 'pending' });
  await till.slots.onKitchenRoundAck('round-1', 'cashier', { localOrderId: 'o1', lines });
  await till.checkLater();
  expect(paper).toHaveLength(2);
});

test('the parts of a package are owed each by its station, and the package itself by none', async () => {
  const till = await startTill();
  faults.set('bar', off);
  const of = (name: string, more: object) => ({ is_open_item: true, open_name: name, quantity: 1, ...more });
  // The package is linked to its parts by p. When Mie is printed, Es Teh stays owed and the
  // package is stored with it for its name, but it isn't counted as owed; otherwise the round
  // could never become printed.
  const parts = [
    of('Paket Berdua', { local_id: 'p' }),
    of('Es Teh', { parent_local_id: 'p', kitchen_station: 'Bar' }),
    of('Mie', { parent_local_id: 'p' }),
  ];
  const owe = { orderId: 'o1' };
  await till.slots.printOwedRound('round-1', { lines: parts, tableCode: '4' }, owe, { offline: true });
  await vi.advanceTimersByTimeAsync(60_000);
  expect(await till.stateOf()).toBe('pending');
  faults.clear();
  await till.checkLater();
  expect(paper).toEqual(['till: 1 x Mie', 'bar: 1 x Es Teh']);
  expect(await till.stateOf()).toBe('printed');
});
