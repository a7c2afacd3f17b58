/*
 * Drives a till against a started server and checks who brings a round that guests ordered by
 * themselves to the kitchen once it is paid: the till while it gets no answer, otherwise the
 * server. A mocked printer gathers the dish rows in one list that both tests share, so each
 * empties it first. The first test opens a tab with held lines, pays it in several ways, sends
 * what is queued and compares the paper with the server's print jobs. The second starts a till
 * again from the disk of the one before it, with a sale still queued.
 */
import { randomUUID } from 'node:crypto';
import { expect, test, vi } from 'vitest';
import { addItem } from '../../server/src/catalog/itemRows';
import { kitchenPrints } from '../../server/src/kitchen/printJobs';
import { aCartLine } from '../order/cartLine.fixture';
import { createPowerCutStore } from '../platform/storage/powerCutStore';
import { linesFromBytes } from '../printer/escposPreview';
import type { PrinterDevice } from '../printer/printerDevice';
import { openCounter } from '../submit/counter.fixture';
import { startTillServer } from '../testing/startTillServer';

const paper: string[] = [];
vi.mock('../printer/openPrinter', () => ({
  canDrive: () => true,
  openPrinter: async (_: PrinterDevice) => ({
    write: async (slip: Uint8Array) => {
      // A ticket's × comes back from the bytes as "x", so this keeps the rows with a count and a
      // dish and drops headings, times and separators.
      paper.push(...linesFromBytes(slip).flatMap(({ text }) => (/ x /.test(text) ? text.trim() : [])));
    },
  }),
}));

const server = await startTillServer();

/**
 * `parts` are the dishes inside a package, `hangs` makes each request fail after a wait, and `cut`
 * is the number of parts one dish is shared in, of which one is paid.
 */
interface About {
  isOffline: boolean;
  isApart: boolean;
  parts?: string[];
  hangs?: boolean;
  qty?: number;
  cut?: number;
}

test.each<[string, About]>([
  ['till', { isOffline: true, isApart: false }],
  ['till, of one who pays apart', { isOffline: true, isApart: true }],
  ['till, of one who pays a package apart', { isOffline: true, isApart: true, parts: ['Es Teh'] }],
  ['till, when no answer comes in the end', { isOffline: false, isApart: false, hangs: true }],
  ['till, also half a kilo', { isOffline: true, isApart: false, qty: 0.5 }],
  ['server, where guests share the dish', { isOffline: true, isApart: true, qty: 1, cut: 2 }],
  ['server', { isOffline: false, isApart: false }],
])('what guests have paid first comes to the kitchen once, by the %s', async (_, about) => {
  const { isOffline, isApart, parts = [], hangs = false, qty = 3, cut } = about;
  // A shared dish is left to the server even while the till is offline, since `printPaidRound`
  // returns as soon as a held line has `cut_parts`.
  const isByTill = !cut && (isOffline || hangs);
  paper.length = 0;
  const shop = await openCounter(server, { pay_mode: 'pay_first' });
  const till = await shop.startSelling();
  const { saveCachedOutlets } = await import('../api/outlet/outlets');
  const { secureStore } = await import('../platform/storage/secureStore');
  const { DEVICE_PAIRING_KEY } = await import('../api/storage/keys');
  const { loadPairing } = await import('../api/device/pairing');
  const { startKitchen } = await import('./startKitchen');
  const { applyStationChanges } = await import('../printer/registry');
  const { cartOfTab } = await import('../submit/cartOfTab');
  const { tenantId, outletId, deviceId, outlet } = shop;
  await saveCachedOutlets([outlet]);
  await secureStore.set(DEVICE_PAIRING_KEY, JSON.stringify({ tenantId, outletId, deviceId }));
  await loadPairing();
  startKitchen();
  applyStationChanges([{ station: '', device: { id: 'till', name: 'till', transport: 'log' } }]);

  // The parts hang on the line 'all' by its local id. On paper the part stands for the package,
  // which has no row of its own.
  const inPackage = parts.map((name) => aCartLine({ name, qty, price: 0, parentLocalId: 'all' }));
  const fish = {
    name_localized: { 'id-ID': 'Gurame' },
    kind: 'weight',
    is_sellable: true,
    unit_price_minor: 0,
  };
  // Half a unit needs an item that is sold by weight, so one is added to the shop's catalog first.
  const sold = qty < 1 ? { itemId: addItem(shop.db, fish).id } : {};
  const { cart, totals } = shop.paid([aCartLine({ id: 'all', qty, ...sold }), ...inPackage]);
  const { buildOpenTabBody } = await import('../submit/openTabBody');
  const { billLines } = await import('../submit/billLines');
  // Held lines keep the kitchen quiet until the payment: the paper must still be empty once the
  // tab is open.
  const lines = billLines(cart.order, totals).map((line) => ({ ...line, hold_for_later: true }));
  const { order_id } = await till.openTab(buildOpenTabBody(cart, outlet, lines), { byGuests: true });
  await till.fetchActiveTabs(outletId);
  const tab = till.findActiveTab(order_id)!;
  const { order, ...bill } = cartOfTab(tab, 'id-ID');
  expect(paper).toEqual([]);
  // One unit of the first line goes to the guest who pays apart; with `cut` 2 it is one of the two
  // parts of that unit.
  const own = [{ order_item_id: tab.lines[0]!.id, units: 1, ...(cut && { cut_parts: cut, parts: 1 }) }];
  const split = { parent_id: order_id, client_event_id: randomUUID(), lines: own };
  const part = shop.paid([{ ...order![0]!, id: 'own', qty: 1 }], { orderId: randomUUID(), baseline: 1 });

  till.setForcedOffline(isOffline);
  if (hangs)
    vi.stubGlobal('fetch', async () => {
      // The till isn't forced offline here: it waits two seconds for each request before it learns
      // that no answer comes.
      await new Promise((resolve) => setTimeout(resolve, 2_000));
      throw new TypeError('Failed to fetch');
    });
  await till.submitSale(isApart ? { ...part, terms: { split } } : shop.paid(order, bill));
  // Who pays apart gets 1 of the 3; otherwise 3 stays "3" and 0.5 is printed as "0,5".
  const count = isApart ? '1' : `${qty}`.replace('.', ',');
  const printed = isByTill ? [expect.stringContaining(`${count} x`)] : [];
  await vi.waitFor(() => expect(paper).toEqual(printed), 30_000);
  for (const name of parts) expect(paper).toEqual([expect.stringContaining(name)]);
  // The real `fetch` has to be back before the drain, or the queued sale couldn't reach the
  // server.
  if (hangs) vi.unstubAllGlobals();
  till.setForcedOffline(false);
  await till.drain({ sendWhileOffline: true });
  expect(shop.booked().at(-1)).toMatchObject({ status: 'closed' });
  // Once the sale has arrived, the server must not print again what the till has printed: no job
  // then, otherwise exactly one.
  expect(shop.db.list(kitchenPrints)).toHaveLength(isByTill ? 0 : 1);
});

test('a ticket that waits for its number comes out after a restart', async () => {
  paper.length = 0;
  const shop = await openCounter(server, { pay_mode: 'pay_first' });
  const start = async (power = createPowerCutStore()) => {
    const till = await shop.startSelling(power);
    const { startKitchen } = await import('./startKitchen');
    const { preload } = await import('../api/preload');
    const { applyStationChanges } = await import('../printer/registry');
    startKitchen();
    for (const job of preload.settings) await job();
    applyStationChanges([{ station: '', device: { id: 'till', name: 'till', transport: 'log' } }]);
    return till;
  };
  const power = createPowerCutStore();
  const before = await start(power);
  // The first sale request is held up for five seconds and fails, so the sale is queued; the one
  // that the drain sends later goes through.
  server.fail('/v1/sales', { delay: 5_000 }, { times: 1 });
  expect(await before.submitSale(shop.paid())).toMatchObject({ kind: 'queued' });
  // The first till can't print any more, so the ticket that comes out is from the restarted one.
  before.slots.printRound = async () => {};
  const next = await start(createPowerCutStore(power.disk));
  expect(paper).toEqual([]);
  await next.drain({ sendWhileOffline: true });
  await vi.waitFor(() => expect(paper).toHaveLength(1));
});
