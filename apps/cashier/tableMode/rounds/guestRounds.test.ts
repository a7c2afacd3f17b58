/*
 * Runs guest orders from a table device through to the rows of a test server, and checks both
 * ends. openCafe fills the server, start brings up a till on a given store, handOver begins the
 * guests' run, and takeBack ends it for the staff. The tests share one server but open a café
 * each, so they count rows in their own café's db. The last test starts a second till on the disk
 * of the first, to see what survives a power cut.
 */
import { randomUUID } from 'node:crypto';
import { expect, test } from 'vitest';
import { orderItems, orders, payments } from '../../../server/src/bills/rows';
import { items as itemRows } from '../../../server/src/catalog/itemRows';
import { guestRounds } from '../../../server/src/guests/roundRows';
import { outlets } from '../../../server/src/outlet/outlets';
import { floorTables } from '../../../server/src/tables/tables';
import { DEVICE_PAIRING_KEY } from '../../api/storage/keys';
import { createPowerCutStore } from '../../platform/storage/powerCutStore';
import { openCounter } from '../../submit/counter.fixture';
import { startTillServer } from '../../testing/startTillServer';
import { aMenuItem } from '../../till/menuItem.fixture';

const server = await startTillServer();

/** A café with a tea for 18.000 and a donut for 12.000, and its table 5. */
async function openCafe() {
  const shop = await openCounter(server);
  const { db, outletId } = shop;
  const item = (name: string, unit_price_minor: number) => {
    const row = { name_localized: { 'id-ID': name }, kind: 'menu_item', unit_price_minor, is_sellable: true };
    // The id of the inserted row replaces the fixture's, so that the till's catalog and the
    // server's order items speak of the same dish.
    return { ...aMenuItem(name, unit_price_minor), id: db.insert(itemRows, row).id };
  };
  const [tea, donut] = [item('Es Teh', 18_000), item('Donat', 12_000)];
  const table = db.insert(floorTables, { outlet_id: outletId, code: '5', cleaning_status: 'clean' });
  return { ...shop, tea, donut, table: { id: table.id, code: '5' } };
}
type Cafe = Awaited<ReturnType<typeof openCafe>>;

/** The program as it starts on a device with this disk. */
async function start(cafe: Cafe, power = createPowerCutStore()) {
  const till = await cafe.startSelling(power);
  // Imported here and not at the top: static imports would load these modules before a test has a
  // store to start them with.
  const { saveCachedOutlets } = await import('../../api/outlet/outlets');
  const { secureStore } = await import('../../platform/storage/secureStore');
  const { loadPairing } = await import('../../api/device/pairing');
  const { catalogLoad } = await import('../../catalog/catalogStore');
  const { buildCatalogMaps } = await import('../../catalog/catalogMaps');
  const { projectCatalog } = await import('../../catalog/projectCatalog');
  const { loadTexts } = await import('../../i18n/translate');
  await loadTexts();
  const { tenantId, outletId, deviceId, outlet, tea, donut } = cafe;
  // placeRound refuses with till_refused unless the till's outlet is the one of the run and the
  // catalog is ok, so both are set up before any order.
  await saveCachedOutlets([outlet]);
  // Stored first, because loadPairing comes next and needs a pairing to load.
  await secureStore.set(DEVICE_PAIRING_KEY, JSON.stringify({ tenantId, outletId, deviceId }));
  await loadPairing();
  // Replaces the till's whole catalog. Tests call it again to change what is on sale in the middle
  // of a run.
  const sell = (items: (typeof tea)[]) =>
    catalogLoad.set({ status: 'ok', data: projectCatalog(buildCatalogMaps(items, []), 'id-ID') });
  sell([tea, donut]);
  return {
    ...till,
    ...(await import('../../submit/cartOfTab')),
    ...(await import('../handBack')),
    ...(await import('../keptRounds')),
    ...(await import('../run')),
    ...(await import('../takeBackFromGuests')),
    ...(await import('./guestBill')),
    ...(await import('./guestRounds')),
    ...(await import('./useMergedBill')),
    sell,
  };
}
type Till = Awaited<ReturnType<typeof start>>;

/**
 * Without a billId the first order looks for an open bill at the table and otherwise begins a new
 * one. The time in since also identifies the run: changeRun and placeRound go by it.
 */
function handOver({ beginRun }: Till, { outletId, table }: Cafe, billId: string | null = null): void {
  const data = { name: 'Kopi Serambi', sections: [] };
  const view = { data, lang: 'id', layout: 'mix', style: 'kafe' } as const;
  beginRun({ outletId, table, billId, since: Date.now(), rounds: [], view });
}

/**
 * Three dishes for 48,000: 2 × 18,000 + 12,000. Each call draws a new cid and so makes a new
 * order; to send the same order again, a test must reuse the object.
 */
const twoTeasAndADonut = ({ tea, donut }: Cafe, cid: string = randomUUID()) => ({
  cid,
  lines: [
    { itemId: tea.id, qty: 2, modifierIds: [] },
    { itemId: donut.id, qty: 1, modifierIds: [] },
  ],
});
/**
 * One pair of quantity and item for each order row on the server, so a dish that was booked twice
 * shows up as a further pair.
 */
const cooked = ({ db }: Cafe) =>
  db.list(orderItems).map(({ quantity, item_id }) => [Number(quantity), item_id]);

/**
 * The steps of the staff in their order: the run ends, the PIN is noted, and then the till takes
 * over what the guests left.
 */
async function takeBack(till: Till, { outletId }: Cafe) {
  till.endRun();
  till.noteMejaPinShown();
  return till.takeBackFromGuests(outletId);
}

test('guests order on one bill, each order once, and staff find it with the table', async () => {
  const cafe = await openCafe();
  const till = await start(cafe);
  handOver(till, cafe);
  const round = twoTeasAndADonut(cafe);
  // The second call comes while the first is under way and gets the same promise by its cid, so
  // both are ok though the order is booked once.
  const answers = await Promise.all([till.placeOrder(round), till.placeOrder(round)]);
  expect(answers).toMatchObject([{ ok: true }, { ok: true }]);
  await till.placeOrder({ ...twoTeasAndADonut(cafe), note: 'Tanpa es' });

  // The first order's cid becomes the batch_id of its rows. In the second, the note for the whole
  // order stands on the first dish alone, as one dish of a station is enough.
  expect(cafe.db.list(orderItems).map(({ batch_id, note }) => [batch_id === round.cid, note])).toEqual([
    [true, undefined],
    [true, undefined],
    [false, 'Catatan tamu: Tanpa es'],
    [false, undefined],
  ]);
  // The first order wrote its bill's id into the run, and the second waited for it in the queue,
  // so it found that bill.
  expect(cafe.booked()).toHaveLength(1);
  const bill = till.guestBill(till.tableRun.get()!);
  expect(bill.total).toBe(96_000);
  expect(bill.lines).toMatchObject([{ qty: 2, amount: 36_000, byGuests: true }, {}, {}, {}]);
  // Such as a deposit for the table: they have ordered no less.
  const order_id = till.tableRun.get()!.billId!;
  // More than the 96,000 that the two orders cost: the guests' bill must show 96,000 as paid, not
  // 100,000.
  const ahead = { deposit: true, method: 'cash', amount: 100_000, processed_at: new Date().toISOString() };
  cafe.db.insert(payments, { ...ahead, order_id, user_id: randomUUID() });
  await till.fetchActiveTabs(cafe.outletId);
  expect(till.guestBill(till.tableRun.get()!)).toMatchObject({ total: 96_000, paid: 96_000 });

  // Two orders of three dishes make 6. All four lines are on the bill already, so the cart's
  // baseline is 4 and nothing is left in it as a draft.
  expect(await takeBack(till, cafe)).toMatchObject({ record: { rounds: 2, dishes: 6 }, dishesInCart: 0 });
  expect(till.getCart()).toMatchObject({ baseline: 4, table: cafe.table });
  expect(till.peekMejaHandBack()).toBeNull();
});

test('what has run out is named, and nothing is cooked', async () => {
  const cafe = await openCafe();
  const till = await start(cafe);
  handOver(till, cafe);
  till.sell([cafe.tea, { ...cafe.donut, temp_out_until: '2099-01-01T00:00:00Z' }]);
  const round = twoTeasAndADonut(cafe);
  // One missing dish refuses the whole order. The tea could be had, but isn't booked without the
  // donut.
  const refusal = { ok: false, code: 'items_unavailable', itemIds: [cafe.donut.id] };
  expect(await till.placeOrder(round)).toEqual(refusal);
  expect(cooked(cafe)).toEqual([]);
  till.sell([cafe.tea, cafe.donut]);
  // The same cid goes through now, because a refused placement is forgotten. One that succeeded
  // would give its old answer again.
  expect(await till.placeOrder(round)).toMatchObject({ ok: true });
});

test('a tablet that was forgotten at its table orders nothing once the outlet has closed', async () => {
  const cafe = await openCafe();
  const till = await start(cafe);
  handOver(till, cafe);
  // The time of day so many hours from now, as HH:MM at UTC+7. At 03:00 UTC, clock(6) gives 16:00
  // and clock(-2) gives 08:00.
  const clock = (hours: number) => new Date(Date.now() + (hours + 7) * 3_600_000).toISOString().slice(11, 16);
  const { saveCachedOutlets } = await import('../../api/outlet/outlets');
  const closedSince = async (hours: number) =>
    saveCachedOutlets([{ ...cafe.outlet, opens_at: clock(6), closes_at: clock(-hours) }]);
  // The device was handed over three hours ago. The run is found by its old since, and the order
  // below then reads the new one.
  till.changeRun(till.tableRun.get()!.since, (run) => ({ ...run, since: Date.now() - 3 * 3_600_000 }));
  // Closed two hours ago, after the handover of three hours ago, so the run counts as forgotten.
  // With a closing four hours ago the handover is the later of the two, and the order passes.
  await closedSince(2);
  expect(await till.placeOrder(twoTeasAndADonut(cafe))).toMatchObject({ ok: false, code: 'till_refused' });
  // Somebody has lent it since: they are there, and serve.
  await closedSince(4);
  expect(await till.placeOrder(twoTeasAndADonut(cafe))).toMatchObject({ ok: true });
});

test('after their bill was paid elsewhere guests order on a new one', async () => {
  const cafe = await openCafe();
  const till = await start(cafe);
  handOver(till, cafe);
  await till.placeOrder(twoTeasAndADonut(cafe));
  // cartOfTab gives the order lines and the rest of the bill together; paid takes them apart.
  const { order, ...bill } = till.cartOfTab(till.findActiveTab(till.tableRun.get()!.billId!)!, 'id-ID');
  await till.submitSale(cafe.paid(order, bill));
  // The run still names the paid bill. That must lead to a second bill and not to a refusal.
  expect(await till.placeOrder(twoTeasAndADonut(cafe))).toMatchObject({ ok: true });
  expect(cafe.booked().map(({ status }) => status)).toEqual(['closed', 'open']);
});

test('guests who were moved with the device sit at the new table, also once they have paid', async () => {
  const cafe = await openCafe();
  const till = await start(cafe);
  handOver(till, cafe);
  await till.placeOrder(twoTeasAndADonut(cafe));
  const run = () => till.tableRun.get()!;
  const { id: table_id } = cafe.db.insert(floorTables, {
    outlet_id: cafe.outletId,
    code: '20',
    cleaning_status: 'clean',
  });
  // Moved on the server alone, as another till would do it. The device learns of it with the fetch
  // that follows.
  cafe.db.update(orders, run().billId!, { table_id });
  await till.fetchActiveTabs(cafe.outletId);
  const moved = till.findActiveTab(run().billId!)!;
  // Writes the new table into the run. Once the bill is paid there is no tab left to take the
  // table from, so the next order relies on this.
  till.followBill(run(), moved);
  const { order, ...bill } = till.cartOfTab(moved, 'id-ID');
  await till.submitSale(cafe.paid(order, bill));
  expect(till.guestBill(run()).tableCode).toBe('20');
  await till.placeOrder(twoTeasAndADonut(cafe));
  expect(cafe.db.list(orders).map((each) => each.table_id)).toEqual([table_id, table_id]);

  // One that the device still keeps from before they moved comes to the same place.
  const kept = { ...twoTeasAndADonut(cafe), note: '', outletId: cafe.outletId, at: Date.now(), billId: null };
  till.mejaKeptRounds().put({ ...kept, tableId: cafe.table.id, since: run().since });
  expect(await takeBack(till, cafe)).toMatchObject({ dishesInCart: 3 });
  expect(till.getCart().table).toEqual({ id: table_id, code: '20' });
});

test('where others have eaten who play elsewhere by now, guests order on a bill of their own', async () => {
  const cafe = await openCafe();
  const till = await start(cafe);
  handOver(till, cafe);
  await till.placeOrder(twoTeasAndADonut(cafe));
  await takeBack(till, cafe);
  const { awayBills } = await import('../../bills/awayBills');
  // Marks every bill so far as away. The new run has no billId, so it searches the bills of the
  // table and must pass over this one.
  awayBills.set(cafe.db.list(orders).map(({ id }) => id));
  handOver(till, cafe);
  await till.placeOrder(twoTeasAndADonut(cafe));
  expect(cafe.booked()).toHaveLength(2);
});

test('without a connection the order waits, says so, and reaches the bill once', async () => {
  const cafe = await openCafe();
  const till = await start(cafe);
  handOver(till, cafe);
  till.setForcedOffline(true);
  // Offline there is no point in waiting for the server's word, so the answer comes at once.
  expect(await till.placeOrder(twoTeasAndADonut(cafe))).toMatchObject({ ok: true, stand: 'unsent' });
  const states = () => till.guestBill(till.tableRun.get()!).lines.map(({ state }) => state);
  expect(states()).toEqual(['waiting', 'waiting']);
  till.setForcedOffline(false);
  await till.drain();
  expect(states()).toEqual([undefined, undefined]);
  // Two rows, not four: sending the queue doesn't book the order again.
  expect(cooked(cafe)).toHaveLength(2);
});

// The till waits up to 3,000 ms for the server, so an answer after 2,500 still counts. Null drops
// the answer altogether, and guests then read that their order is unsent.
test.each([
  ['order_first', 0, 'inKitchen'],
  ['order_first', 2_500, 'inKitchen'],
  ['pay_first', 900, 'unpaid'],
  ['pay_first', null, 'unsent'],
] as const)('with %s and an answer after %s ms guests read: %s', async (pay_mode, delay, stand) => {
  const about = { pay_mode, uses_kds: true, kitchen_print_mode: 'kitchen_device' } as const;
  const cafe = await openCafe();
  const outlet = cafe.db.update(outlets, cafe.outletId, about);
  const till = await start({ ...cafe, outlet });
  handOver(till, cafe);
  const mend = server.fail('/v1/orders', delay === null ? { dropAnswer: true } : { delay });
  expect(await till.placeOrder(twoTeasAndADonut(cafe))).toMatchObject({ ok: true, stand });
  // The server is shared, so the fault has to be lifted before the next test.
  mend();
});

test('where people pay first, the kitchen begins once these guests have, too, and the other tills ring', async () => {
  const cafe = await openCafe();
  cafe.db.update(outlets, cafe.outletId, { pay_mode: 'pay_first' });
  // The setting goes into the server's row and into the till's copy, as each of them decides by
  // its own.
  const till = await start({ ...cafe, outlet: { ...cafe.outlet, pay_mode: 'pay_first' } });
  handOver(till, cafe);
  const round = twoTeasAndADonut(cafe);
  expect(await till.placeOrder(round)).toMatchObject({ ok: true, stand: 'unpaid' });
  const states = () => cafe.db.list(orderItems).map(({ kitchen_state }) => kitchen_state);
  // Booked but held: the rows exist before the payment, and the kitchen doesn't begin on them.
  expect(states()).toEqual(['held', 'held']);
  expect(cafe.db.list(guestRounds)).toMatchObject([{ id: round.cid, table_code: '5', due_at: null }]);
  const { order, ...bill } = till.cartOfTab(till.findActiveTab(till.tableRun.get()!.billId!)!, 'id-ID');
  await till.submitSale(cafe.paid(order, bill));
  expect(states()).toEqual(['served', 'served']);
});

test('where a display tells how far the kitchen is, guests see it on their bill', async () => {
  const cafe = await openCafe();
  cafe.db.update(outlets, cafe.outletId, { uses_kds: true });
  const till = await start({ ...cafe, outlet: { ...cafe.outlet, uses_kds: true } });
  handOver(till, cafe);
  await till.placeOrder(twoTeasAndADonut(cafe));
  const states = () => till.guestBill(till.tableRun.get()!).lines.map(({ state }) => state);
  expect(states()).toEqual(['inKitchen', 'inKitchen']);
  const [teas] = cafe.db.list(orderItems);
  // Changed straight in the database, so the guests' bill shows it only after the tabs are fetched
  // again.
  cafe.db.update(orderItems, teas!.id, { kitchen_state: 'ready' });
  const { fetchActiveTabs } = await import('../../api/bills/tabsCache');
  await fetchActiveTabs(cafe.outletId);
  expect(states()).toEqual(['ready', 'inKitchen']);
});

// The power fails after so many writes to the disk.
test.each([1, 2, 3, 4, 5, 6, 7, 8])(
  'no dish is lost or cooked twice: cut after %i writes',
  async (writes) => {
    // Each cut is tried with a working line, with no request leaving the till, and with a request
    // that arrives but whose answer is lost. The last is where a dish could be cooked twice.
    for (const fault of [null, 'noRequest', 'noAnswer'] as const) {
      const cafe = await openCafe();
      const power = createPowerCutStore();
      const before = await start(cafe, power);
      handOver(before, cafe);
      before.setForcedOffline(fault === 'noRequest');
      if (fault === 'noAnswer') server.fail('/v1/orders', { dropAnswer: true }, { times: 1 });
      // Counted from here, after the handover, so that the cut falls into the placing of the
      // order.
      power.cutAfter(writes);
      // The cut may make the placing fail. What counts is what the next start finds on the disk.
      await before.placeOrder(twoTeasAndADonut(cafe)).catch(() => undefined);
      await new Promise((resolve) => setTimeout(resolve, 10));

      // A new program on the old disk: nothing but what was written before the cut carries over.
      const after = await start(cafe, createPowerCutStore(power.disk));
      await after.takeUpWrites();
      after.restoreMejaHandBack();
      expect(after.mejaHandBackAwaitingPin()).toBe(true);
      await takeBack(after, cafe);
      await after.drain();
      // Lines before the baseline are on the bill already and would be counted twice together with
      // the cooked ones.
      const drafts = after.getCart().order.slice(after.getCart().baseline);
      const dishes = [...cooked(cafe).map(([qty]) => qty), ...drafts.map(({ qty }) => qty)];
      // Exactly one order, in the kitchen or in the cart: an empty list means lost, and [2, 1, 2,
      // 1] means twice. The fault is compared along with it so that a failure names its case.
      expect([fault, dishes]).toEqual([fault, [2, 1]]);
    }
  },
);
