/*
 * Runs the till's and the kitchen display's printing code against a real test server, with only
 * the printer connection replaced. A test sends orders, starts a print loop or a watcher, and then
 * compares the slips in `paper` with the jobs in the server's database. The loops work in the
 * background, so most results are polled for rather than read at once. The client modules keep
 * their state between tests, which is why the hooks reset the paper, faults, pairings and token.
 */
import { randomUUID } from 'node:crypto';
import fc from 'fast-check';
import { afterEach, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { devices } from '../../../server/src/core/identity';
import { kitchenPrints } from '../../../server/src/kitchen/printJobs';
import { outlets } from '../../../server/src/outlet/outlets';
import { aLine, anOrder, openTill } from '../../../server/src/testing/bills';
import { setKitchenModeToken } from '../../api/http/tokens';
import { fetchOverduePrints } from '../../api/kitchen/kitchenPrints';
import { refreshOutletsCache, saveCachedOutlets } from '../../api/outlet/outlets';
import { removePref, setBoolPref } from '../../api/outlet/settingsPrefs';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { emitStreamSignal } from '../../api/stream/streamSignals';
import { chooseLang } from '../../i18n/translate';
import { printStatus, startKitchenPrintLoop, stopPrinting } from '../../kitchenDisplay/printing/printLoop';
import { pageTimers, setTickSource } from '../../platform/tickSource';
import { linesFromBytes } from '../../printer/escposPreview';
import { type PrinterDevice, SIMULATED_PRINTERS } from '../../printer/printerDevice';
import { ErrNoPaper, ErrPartialWrite } from '../../printer/printerErrors';
import { getPrintJobs } from '../../printer/queue';
import { applyStationChanges } from '../../printer/registry';
import { openShop } from '../../session/shop.fixture';
import { startTillServer } from '../../testing/startTillServer';
import { printKitchenCancel } from '../cancelSlip';
import { roundPrinting, setPrintState } from '../printStates';
import { jobTicket } from './jobTicket';
import { printOverdueHere, watchOverduePrints } from './overduePrints';
import { notePrinted } from './printedLines';

const server = await startTillServer();

/** The head and the dishes of each ticket. */
const paper: string[] = [];
/**
 * Breaks every printer at once, while an entry in `printers` affects the one with that id.
 */
let fault: Error | null = null;
/** What each printer does with a slip that it gets. */
const printers = new Map<string, () => Promise<void>>();
// Vitest lifts this call above the imports, so the factory may touch `fault`, `printers` and
// `paper` only inside `write`, which runs later.
vi.mock('../../printer/openPrinter', () => ({
  canDrive: () => true,
  openPrinter: async ({ id }: PrinterDevice) => ({
    write: async (slip: Uint8Array) => {
      if (fault) throw fault;
      await printers.get(id)?.();
      const lines = linesFromBytes(slip).map(({ text }) => text.trim());
      // Keeps the first line with text and each line with a quantity or a move: "1 x Teh", "Tetap
      // dibuat 1 x" and "4 ke 7" all match. A slip that throws before this point leaves no trace
      // in `paper`.
      paper.push([lines.find(Boolean), ...lines.filter((text) => / x( |$)| ke /.test(text))].join(', '));
    },
  }),
}));

let shop: Awaited<ReturnType<typeof openShop>>['shop'];
let tablet: ReturnType<typeof shop.device>;
beforeEach(async () => {
  chooseLang('ID');
  paper.length = 0;
  fault = null;
  printers.clear();
  ({ shop } = await openShop(server, { uses_kds: true, kitchen_print_mode: 'kitchen_device' }));
  // The till reads its outlet from this cache, so a change made straight in the database stays
  // unknown to it until the cache is saved or refreshed.
  await saveCachedOutlets([shop.db.get(outlets, shop.outlet.id)]);
  tablet = shop.device('kds');
  shop.db.update(devices, tablet.deviceId, { print_capable: true });
  // This one printer takes the slips of all stations until a test pairs another.
  applyStationChanges([{ station: '', device: { id: 'till', name: 'till', transport: 'lan' } }]);
});
// The token makes the client code act as the kitchen's tablet, and would do so in the next test
// too.
afterEach(() => setKitchenModeToken(null, null));

/**
 * The two dishes belong to different stations, so one order yields two slips. `about` is spread
 * last and can override any field of the order.
 */
const send = async (about = {}) => {
  const lines = [aLine({ open_name: 'Teh', kitchen_station: 'Bar' }), aLine({ open_name: 'Soto' })];
  const order = { ...anOrder(shop.outlet.id, { lines }), kitchen_print_client_mode: 'kitchen_device' };
  await shop.owner.post('/v1/orders', { ...order, ...about });
};
const jobs = () => shop.db.list(kitchenPrints);
/**
 * Moves every job a minute into the past and removes its lease, which spares the tests the real
 * wait.
 */
const makeLate = () => {
  for (const { id } of jobs()) {
    const created_at = new Date(Date.now() - 60_000).toISOString();
    shop.db.update(kitchenPrints, id, { created_at, leased_until: null });
  }
};
/**
 * Drops a leading order number and sorts, for tests in which the order of the slips doesn't
 * matter.
 */
const tickets = () => paper.map((ticket) => ticket.replace(/^\d+, /, '')).sort();

test('the kitchen’s display prints each round once, also when its word of that gets lost', async () => {
  setKitchenModeToken(tablet.token!, shop.tenantId);
  await send();
  // Both slips come out while the release calls fail, so the server can't know of them. Once the
  // calls work again the job must end with still two slips on paper, not four.
  const mend = server.fail(/print\/release/, { status: 503 });
  const stop = startKitchenPrintLoop();
  await expect.poll(tickets).toEqual(['1 x Soto', '1 x Teh']);
  await expect.poll(() => printStatus.get().lastPrinted).not.toBeNull();
  mend();
  makeLate();
  await expect.poll(() => jobs()[0]!.ended_at).not.toBeNull();
  expect(paper).toHaveLength(2);
  stop();
});

test('a display that leaves the kitchen hands back what its printer hasn’t taken', async () => {
  setKitchenModeToken(tablet.token!, shop.tenantId);
  fault = new Error('Gagal sambung');
  await send();
  startKitchenPrintLoop();
  await expect.poll(() => jobs()[0]!.holder_id).toBe(tablet.deviceId);
  // Waits for a real attempt at printing, so that the stop hits a job which the queue has already
  // begun.
  await expect.poll(() => getPrintJobs().some(({ attempts }) => attempts > 0)).toBe(true);
  stopPrinting();
  await expect.poll(() => jobs()[0]).toMatchObject({ holder_id: null, ended_at: null });
  // Nothing unfinished may stay in the queue, or it could still come out here after another device
  // has taken the job.
  expect(getPrintJobs().filter(({ status }) => status !== 'done')).toEqual([]);
});

test('of a display’s two printers the one that fails holds up no other, and gets its ticket once it works', async () => {
  // Runs timers fifty times as fast: an interval of 30 seconds fires every 600 ms. `Date.now`
  // isn't affected.
  const soon = (ms: number) => ms / 50;
  // Registered before the change, so the normal timers come back even if the test fails.
  onTestFinished(() => setTickSource(null));
  setTickSource({
    ...pageTimers,
    setInterval: (callback, ms) => setInterval(callback, soon(ms)),
    setTimeout: (callback, ms) => setTimeout(callback, soon(ms)),
  });
  setKitchenModeToken(tablet.token!, shop.tenantId);
  applyStationChanges([{ station: 'Bar', device: { id: 'bar', name: 'bar', transport: 'log' } }]);
  let isOff = true;
  printers.set('bar', async () => {
    if (isOff) throw new Error('Gagal sambung');
  });
  await send();
  const stop = startKitchenPrintLoop();
  await expect.poll(() => printStatus.get().problem).toBe('one_failed');
  await send();
  await expect.poll(tickets, { timeout: 15_000 }).toEqual(['1 x Soto', '1 x Soto']);
  // Each job has one of its two lines printed, the soup; the tea still waits for the bar's
  // printer.
  await expect.poll(() => jobs().every(({ printed_ids }) => printed_ids.length === 1)).toBe(true);
  expect(printStatus.get().problem).toBe('one_failed');

  isOff = false;
  // Keeps the real clock for the mock, which would otherwise call itself without end. The jump of
  // 31 seconds lets waits that are measured by the clock run out, since only the timers were sped
  // up.
  const now = Date.now.bind(Date);
  vi.spyOn(Date, 'now').mockImplementation(() => now() + 31_000);
  await expect.poll(tickets).toEqual(['1 x Soto', '1 x Soto', '1 x Teh', '1 x Teh']);
  await expect.poll(() => printStatus.get().problem).toBeNull();
  stop();
});

test('a till prints what the kitchen’s device hasn’t, once, and says so on paper', async () => {
  await send();
  await send({ client_event_id: 'mine' });
  // The till notes that it has printed this round itself, so taking the job over only dismisses
  // it. Of four possible slips, the two of the first order remain.
  await setPrintState('mine', { state: 'printed' });
  makeLate();
  const stop = watchOverduePrints();
  await expect.poll(() => jobs().every(({ ended_at }) => ended_at)).toBe(true);
  expect(paper).toEqual(['SALINAN DAPUR, 1 x Teh', 'SALINAN DAPUR, 1 x Soto']);
  stop();
});

const cancel = (key: string) =>
  printKitchenCancel({
    key,
    orderId: 'o1',
    orderNumber: '0042',
    lines: [{ quantity: 1, kitchen_name: 'Soto', kitchenState: 'pending' }],
  });

test('a cancel goes to the kitchen’s device, or on paper when that is off or out of reach', async () => {
  expect(await cancel('line|off')).toBe('printed');
  // The claim is the sign that the tablet is at work. Before it the till prints the cancel itself,
  // and after it leaves the slip to the tablet.
  await tablet.post('/v1/kitchen/print/claim', { limit: 1 });
  expect(await cancel('line|on')).toBe('skipped');
  // Without an answer about the owner the till prints: a second slip does less harm than a cancel
  // that nobody sees.
  const mend = server.fail(/print\/owner/, { status: 503 });
  expect(await cancel('line|away')).toBe('printed');
  mend();
  await expect.poll(() => paper).toEqual(['BATAL, 1 x Soto', 'BATAL, 1 x Soto']);
});

test('the ticket of a delivery platform names the number that its driver asks for', async () => {
  const platform = { sales_platform: 'gofood', platform_order_ref: 'F-20431234' };
  await send({ fulfillment_type: 'takeaway', ...platform });
  makeLate();
  const { body } = await shop.owner.get(`/v1/kitchen/print/overdue?outlet_id=${shop.outlet.id}`);
  // The label takes the last four digits of the reference, so F-20431234 becomes 1234.
  expect(jobTicket(body.jobs[0], 'ID').tableLabel).toBe('GOFOOD 1234');
});

test('what may be on paper already is marked, and what surely is doesn’t come again', async () => {
  await send();
  makeLate();
  const [job] = jobs();
  // A job that has had a holder may be on paper already, hence the heading that asks the kitchen
  // to check.
  shop.db.update(kitchenPrints, job!.id, { holder_id: tablet.deviceId });
  // The first line, the tea, is noted as printed, so the claim brings only the soup to paper. A
  // second call finds nothing left.
  notePrinted(job!.id, [job!.line_ids[0]!], true);
  const { body } = await shop.owner.get(`/v1/kitchen/print/overdue?outlet_id=${shop.outlet.id}`);
  expect(await printOverdueHere(body.jobs[0])).toBe('printed');
  expect(paper).toEqual(['CETAK ULANG: CEK, 1 x Soto']);
  expect(await printOverdueHere(body.jobs[0])).toBe('gone');
});

describe('where tills print', () => {
  const table = async (code: string) =>
    (await shop.owner.post('/v1/tables', { outlet_id: shop.outlet.id, code })).body.id as string;
  const phone = { kitchen_needs_printer: true };
  const event = () => ({ client_event_id: randomUUID() });
  /** A waiter’s phone sends a tea and a soup. */
  const sendByPhone = async (table_id?: string) => {
    const lines = [aLine({ open_name: 'Teh', quantity: 2 }), aLine({ open_name: 'Soto' })];
    const order = { ...anOrder(shop.outlet.id, { lines, table_id }), ...phone };
    return (await shop.owner.post('/v1/orders', { ...order, kitchen_print_client_mode: 'cashier' })).body;
  };
  // Opens another till that has lately claimed printing and has real paper, not a screen.
  const printElsewhere = async () =>
    shop.db.update(devices, (await openTill(shop)).deviceId, {
      print_claimed_at: new Date().toISOString(),
      prints_on_screen: false,
    });
  const allOnPaper = () => expect.poll(() => jobs().every(({ ended_at }) => ended_at)).toBe(true);
  let stop = () => {};
  beforeEach(async () => {
    // Runs after the outer hook, which had set the outlet up for a kitchen device; the cache is
    // saved again so that the till sees the change.
    shop.db.update(outlets, shop.outlet.id, { uses_kds: false, kitchen_print_mode: 'cashier' });
    await saveCachedOutlets([shop.db.get(outlets, shop.outlet.id)]);
  });
  afterEach(() => stop());

  test('what a phone sends, cancels and moves comes out here, once, also when an answer gets lost', async () => {
    await printElsewhere();
    const [from, to] = [await table('4'), await table('7')];
    const { order_id, line_ids } = await sendByPhone(from);
    // The server carries out the claim but its answer is lost, so the job has a holder and no
    // paper. The second watcher gets it again, marked as a possible repeat.
    server.fail(/print\/fallback-claim/, { dropAnswer: true }, { times: 1 });
    stop = watchOverduePrints();
    await expect.poll(() => jobs()[0]!.holder_id).not.toBeNull();
    stop();
    makeLate();
    stop = watchOverduePrints();
    await allOnPaper();
    stop();
    expect(paper).toEqual(['CETAK ULANG: CEK, 2 x Teh, 1 x Soto']);

    paper.length = 0;
    // One of two teas is cancelled, so the slip also says that one is still to be made.
    const cancel = { ...event(), ...phone, cancel_qty: 1, reason: 'Salah' };
    await shop.owner.post(`/v1/order-items/${line_ids[0]}/split-cancel`, cancel);
    await shop.owner.patch(`/v1/orders/${order_id}/table`, { ...event(), ...phone, table_id: to });
    stop = watchOverduePrints();
    await allOnPaper();
    expect(paper).toEqual(['BATAL, 1 x Teh, Tetap dibuat 1 x', 'PINDAH, 4 ke 7']);
  });

  test('a phone with the simulated printer shows all orders, until another till has paper for them', async () => {
    // Its slips pass through the same mocked connection, so they count in `paper` too.
    applyStationChanges([{ station: '', device: SIMULATED_PRINTERS[0]! }]);
    await sendByPhone();
    stop = watchOverduePrints();
    await allOnPaper();
    expect(paper).toEqual(['0001, 2 x Teh, 1 x Soto']);
    await refreshOutletsCache();
    expect(getTillOutlet()).toMatchObject({ has_printing_till: true, has_paper_till: false });

    await printElsewhere();
    await sendByPhone();
    emitStreamSignal(shop.outlet.id, { kind: 'kitchen_overdue' });
    await setPrintState('shown', { state: 'printed' });
    // The till still goes by its cached outlet here and learns of the other till's paper only with
    // the refresh below.
    expect(roundPrinting('shown')).toEqual({ kitchen_printed: true, kitchen_till_prints: true });
    await refreshOutletsCache();
    expect(roundPrinting('shown')).toEqual({ kitchen_needs_printer: true });
    expect(await cancel('line|phone')).toBe('skipped');
    // The second job is left open for the till with paper, and nothing more came out here.
    expect([paper.length, jobs()[1]!.ended_at]).toEqual([1, null]);

    onTestFinished(() => removePref('receipt.printOnNewOrder'));
    setBoolPref('receipt.printOnNewOrder', false);
    expect(roundPrinting('new')).toEqual({});
  });

  test('an older server, which refuses to hear of a simulated printer, gives it the tickets as before', async () => {
    await sendByPhone();
    // The fault is used up by the first request, so the job can only come from a second one that
    // the client makes by itself.
    server.fail(/print\/overdue/, { status: 400 }, { times: 1 });
    expect(await fetchOverduePrints(shop.outlet.id, true, true)).toMatchObject([{ by_tills: true }]);
  });

  const troubles = {
    'has no paper': async () => {
      throw new ErrNoPaper('printer.error.noPaper');
    },
    'breaks off': async () => {
      throw new ErrPartialWrite();
    },
    'never answers': () => new Promise<void>(() => {}),
  };
  const order = (open_name: string, kitchen_station: string) => {
    const lines = [aLine({ open_name, kitchen_station })];
    return shop.owner.post('/v1/orders', {
      ...anOrder(shop.outlet.id, { lines }),
      ...phone,
      kitchen_print_client_mode: 'cashier',
    });
  };

  test.each(Object.entries(troubles))(
    'a printer that %s gets each ticket once, and holds up no other',
    async (_, trouble) => {
      const device = (id: string) => ({ id, name: id, transport: 'log' as const });
      applyStationChanges([
        { station: 'Bar', device: device('bar') },
        { station: '', device: device('kitchen') },
      ]);
      let tries = 0;
      printers.set('bar', () => {
        tries += 1;
        return trouble();
      });
      stop = watchOverduePrints();
      await fc.assert(
        fc.asyncProperty(fc.array(fc.boolean(), { minLength: 1, maxLength: 5 }), async (evening) => {
          paper.length = 0;
          const before = tries;
          // For an evening of [true, false] the orders are coffee, coffee, soup, soup: two
          // coffees, and 2 + 2 - 2 = 2 soup slips expected.
          const coffees = [true, ...evening].filter(Boolean).length;
          // Starts with a coffee, so the bar's printer is in trouble before the first soup, and
          // ends with a soup, which must still get through.
          for (const isCoffee of [true, ...evening, false]) {
            await order(isCoffee ? 'Kopi' : 'Soto', isCoffee ? 'Bar' : 'Dapur');
            emitStreamSignal(shop.outlet.id, { kind: 'kitchen_overdue' });
          }
          await expect.poll(() => paper.length).toBe(evening.length + 2 - coffees);
          expect(paper.every((ticket) => ticket.endsWith('1 x Soto'))).toBe(true);
          // An upper bound, as a coffee queued behind a stuck slip may not have reached the
          // printer yet. Tries are counted from `before` because the runs share one shop.
          expect(tries - before).toBeLessThanOrEqual(coffees);
        }),
        { numRuns: 4 },
      );
    },
  );

  test('a till without a printer hears of it once it is late, if another one prints as a rule', async () => {
    applyStationChanges([{ station: '', device: null }]);
    const late = async () => {
      makeLate();
      return (await fetchOverduePrints(shop.outlet.id, false)).length;
    };
    await sendByPhone();
    // No till was printing when this order was sent, so it isn't reported, not even after another
    // till starts. Only the order sent after that counts, though `makeLate` ages both.
    expect(await late()).toBe(0);
    // Somebody had told the kitchen.
    await printElsewhere();
    expect(await late()).toBe(0);
    await sendByPhone();
    expect(await late()).toBe(1);
  });
});
