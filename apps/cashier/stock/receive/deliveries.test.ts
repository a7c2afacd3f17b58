/*
 * Checks the store of deliveries together with a till server that runs for the whole run of these
 * tests. Goods and orders are written straight into the server's database, lines are typed through
 * the store's own functions, and what was sent is read back from the stock ledger. The rows that
 * the store is given are built by hand and don't follow the ledger, so a test that changes the
 * stock has to hand over a changed row as well. Before each test there is a new business and an
 * empty store, since both the server and the store outlive a test.
 */
import { dualOf } from '@meradin/domain/stock/dualUnit';
import { beforeEach, expect, test, vi } from 'vitest';
import { addItem, type ItemRow, itemVariants } from '../../../server/src/catalog/itemRows';
import type { NewRow } from '../../../server/src/core/store/table';
import { outlets } from '../../../server/src/outlet/outlets';
import { bookCount, levelOf, stockMoves } from '../../../server/src/stock/ledger';
import { addOrder, purchaseOrders } from '../../../server/src/stock/purchaseOrders';
import { suppliers } from '../../../server/src/stock/suppliers';
import { clearAllCaches } from '../../api/clearCaches';
import { setSessionToken } from '../../api/http/tokens';
import { recordFetchOutcome } from '../../api/online/onlineStatus';
import { getOpenOrders, refreshOpenOrders } from '../../api/stock/purchaseOrders';
import { setActiveTenant } from '../../api/storage/activeTenant';
import { getStringSync, setStringSync } from '../../api/storage/fastStorage';
import { RECEIPTS_PREFIX } from '../../api/storage/keys';
import type { Translate } from '../../i18n/translate';
import { startTillServer } from '../../testing/startTillServer';
import { type StockEntry, stockDraft } from '../stockDraft';
import type { StockRow } from '../stockRows';
import {
  addGoods,
  addSerialTo,
  changeLine,
  chooseDelivery,
  chosenDelivery,
  costOf,
  deliveries,
  expectOn,
  followGoods,
  followOrders,
  forgetDelivery,
  lackOf,
  markSent,
  NO_ORDER,
  ORDER,
  openLine,
  openProposals,
  payWith,
  proposeMissing,
  proposeOrder,
  receivedOf,
  removeLine,
  sendTo,
  TRANSFER,
} from './deliveries';
import { deletedGoods, sendDelivery } from './sendDelivery';
import { orderText } from './useSendOrder';

const server = await startTillServer();

let shop: Awaited<ReturnType<typeof server.business>>;
beforeEach(async () => {
  shop = await server.business();
  setSessionToken(shop.owner.token);
  setActiveTenant(shop.tenantId);
  recordFetchOutcome(true);
  // The store belongs to its module, so lines of one test would otherwise stand in the next.
  deliveries.set({ chosen: NO_ORDER, all: new Map() });
});

/**
 * The factor says how many of the stock's own unit are in one: two of BOX are 24 pieces.
 */
const PIECES = { label: '', factor: 1, pack: false, decimal: false };
const KG = { label: 'kg', factor: 1, pack: false, decimal: true };
const BOX = { label: 'karton', factor: 12, pack: true, decimal: false };

/** Ten of it are on the shelf. */
function milk(more: Partial<NewRow<ItemRow>> = {}) {
  // What a test passes as more is spread last and wins, as where goods are weighed.
  const about = { name_localized: { 'id-ID': 'Susu' }, kind: 'good', unit_price_minor: 0, is_sellable: true };
  const { id: itemId } = addItem(shop.db, { ...about, is_inventory_tracked: true, ...more });
  const { id: variantId } = shop.db.insert(itemVariants, { item_id: itemId, unit_price_minor: 0 });
  const shelf = { outlet_id: shop.outlet.id, item_variant_id: variantId };
  // Counted in the ledger, so that what is received comes on top: 24 more make 34.
  bookCount(shop.db, { ...shelf, counted: 10, at: new Date().toISOString() });
  const size = {
    variantId,
    label: '',
    codes: [],
    quantity: 10,
    putAside: 0,
    neverCounted: false,
    minimum: undefined,
  };
  const row: StockRow = {
    itemId,
    name: 'Susu',
    categoryId: undefined,
    codes: [],
    class: 'ok',
    reason: null,
    quantity: 10,
    minimum: null,
    sizes: [size],
    uncounted: 0,
    unit: undefined,
    units: [BOX, PIECES],
    tracksBatches: false,
    tracksSerials: false,
  };
  return {
    variantId,
    row,
    size,
    // Read from the ledger at each call, as a string, and for another outlet where its id is
    // given.
    left: (outlet_id = shop.outlet.id) => levelOf(shop.db, { ...shelf, outlet_id })?.quantity,
  };
}

const send = () => sendDelivery(shop.outlet.id, {});
/**
 * The text, the label of its unit ("" for pieces), and what stood there before the order changed.
 */
const lines = () =>
  chosenDelivery(deliveries.get()).lines.map(({ text, unit, was }) => [text, unit.label, was]);

async function order(
  { variantId, row }: ReturnType<typeof milk>,
  quantity_ordered: string,
  more: object = {},
) {
  const { id: supplier_id } = shop.db.insert(suppliers, { name: 'Sumber Susu' });
  // The 24 pieces of most tests are two boxes, as the factor is 12. A test that passes undefined
  // for the factor orders in the stock's own unit.
  const line = {
    item_variant_id: variantId,
    quantity_ordered,
    alt_unit_factor: 12,
    line_subtotal: 36_000,
    ...more,
  };
  const { id } = addOrder(shop.db, {
    outlet_id: shop.outlet.id,
    supplier_id,
    po_number: 'PO-1',
    lines: [line],
  });
  // Asks the server anew each time, so that the order comes back as a new object and proposeOrder
  // doesn't take it for the one it knows.
  const open = async () => {
    await refreshOpenOrders(shop.outlet.id);
    return getOpenOrders(shop.outlet.id)!;
  };
  // Proposing puts the lines under the order's id but doesn't turn to them; only choosing makes
  // them what chosenDelivery returns.
  proposeOrder((await open())[0]!, [row]);
  chooseDelivery(id);
  // Goes past the store, as another till would: the lines here learn of it only through
  // followOrders. The quantity is in the unit of the order, and the order must still be open, as
  // its first line is looked up.
  const receiveElsewhere = async (quantity: string) => {
    const purchase_order_item_id = (await open())[0]!.lines[0]!.id;
    await shop.owner.post(`/v1/purchase-orders/${id}/receive`, {
      client_event_id: crypto.randomUUID(),
      gr_number: 'GR',
      lines: [{ purchase_order_item_id, quantity }],
    });
  };
  return { open, receiveElsewhere };
}

test('a box that is entered while goods are received can be chosen, and what was typed stays', () => {
  const { row, size } = milk();
  // The line begins with pieces only. The row that followGoods gets later has the box, too, and
  // the line's own unit is found in it by label and factor, so it stays chosen.
  const { key } = addGoods({ ...row, units: [PIECES] }, size);
  changeLine(key, { text: '5' });
  followGoods([row]);
  const [line] = chosenDelivery(deliveries.get()).lines;
  expect(line).toMatchObject({ units: [BOX, PIECES], unit: PIECES, text: '5' });
});

test('a lost answer locks what was sent, and pressing again books it once', async () => {
  const goods = milk();
  const { key } = addGoods(goods.row, goods.size);
  changeLine(key, { unit: BOX, text: '2', price: '216000' });
  // The answer is lost up to nine times, so the first try fails and leaves the delivery unsure.
  server.fail('/v1/inventory/receive', { dropAnswer: true }, { times: 9 });
  await expect(send()).rejects.toThrow();
  // Has no effect: changeDelivery leaves an unsure delivery alone, as another number under the
  // same event could be booked beside the first.
  changeLine(key, { text: '3' });
  expect(lines()).toEqual([['2', 'karton', undefined]]);
  // Presses again until an answer comes. The two boxes are booked once: 10 + 24 = 34, where twice
  // would make 58.
  await vi.waitFor(send);
  expect([goods.left(), lines()]).toEqual(['34', []]);
});

// Each case changes one thing about an entry of one box that waits in the stock draft, and tells
// how many entries are left after a delivery of 12 pieces.
test.each<[string, Partial<StockEntry>, string, number]>([
  ['just as many', {}, NO_ORDER, 0],
  ['another number', { text: '2' }, NO_ORDER, 1],
  ['what came yesterday', { at: Date.now() - 86_400_000 }, NO_ORDER, 1],
  ['a count', { intent: 'count' }, NO_ORDER, 1],
  ['a loss', { intent: 'waste' }, NO_ORDER, 1],
  ['what a colleague types', { by: 'somebody else' }, NO_ORDER, 1],
  ['what may have arrived', { isUnsure: true }, NO_ORDER, 1],
  ['what is only ordered', {}, ORDER, 1],
])('of what waits on the shelf, a delivery brings what is just as many: %s', async (_, typed, way, left) => {
  const { row, size, variantId } = milk();
  const about = { variantId, name: 'Susu', unit: BOX, baseUnit: undefined, comesApart: false, eventId: '' };
  const at = Date.now();
  // What the case says is spread last, over an entry that would otherwise be settled.
  stockDraft.set(new Map([[variantId, { ...about, at, intent: 'in', text: '1', price: '', ...typed }]]));
  chooseDelivery(way);
  // Typed in pieces on purpose: 12 pieces and one box are just as many, though neither text nor
  // unit is the same.
  changeLine(addGoods(row, size).key, { unit: PIECES, text: '12' });
  const supplierId = shop.db.insert(suppliers, { name: 'Sumber Susu' }).id;
  await sendDelivery(shop.outlet.id, { supplierId });
  expect(stockDraft.get().size).toBe(left);
});

test('a program that ended while a delivery was sent finds it locked, and books it once', async () => {
  // Ties the store to this outlet's key, under which the test reads below what was kept.
  deliveries.openFor(shop.outlet.id);
  const three = [milk(), milk(), milk()];
  // Each line gets its number before the next is added, because addGoods drops lines that nothing
  // was typed for.
  for (const { row, size } of three) changeLine(addGoods(row, size).key, { text: '24' });
  server.fail('/v1/inventory/receive', { dropAnswer: true }, { times: 9 });
  // Not awaited, so that the storage can be read while the delivery is on its way.
  const sent = send();
  // What the device has kept at this moment is all that the next start knows.
  const kept = getStringSync(RECEIPTS_PREFIX + shop.outlet.id)!;
  await expect(sent).rejects.toThrow();
  await clearAllCaches({ keepOutbox: true });
  // Put back after the clearing, as if the program had ended at the moment when it was read.
  setStringSync(RECEIPTS_PREFIX + shop.outlet.id, kept);

  // Reading turns isSent into isUnsure: after a new start nobody knows whether it arrived.
  deliveries.openFor(shop.outlet.id);
  // Must change nothing, so each of the three still ends at 10 + 24 = 34.
  changeLine(three[0]!.variantId, { text: '1' });
  expect(chosenDelivery(deliveries.get())).toMatchObject({ isUnsure: true, lines: { length: 3 } });
  await vi.waitFor(send);
  expect(three.map((goods) => goods.left())).toEqual(['34', '34', '34']);
  // With no delivery left the store writes null, and nothing stays to be found at the next start.
  expect(getStringSync(RECEIPTS_PREFIX + shop.outlet.id)).toBeNull();
});

test('the price follows into another unit, or is asked for anew', () => {
  const [LITRE, ML] = [
    { label: 'L', factor: 1000, pack: false, decimal: true },
    { label: 'ml', factor: 1, pack: false, decimal: false },
  ];
  const { row, size } = milk();
  const { key } = addGoods({ ...row, units: [LITRE, ML] }, size);
  const line = () => chosenDelivery(deliveries.get()).lines[0]!;
  // Two litres at 65,000 are 130,000.
  changeLine(key, { unit: LITRE, text: '2', price: '65000' });
  expect(costOf(line())).toBe(130_000);
  // A thousandth of 65,000 is 65, a whole price, so it moves along. The text is emptied in the
  // same step, and the price has to outlast that.
  changeLine(key, { unit: ML, text: '' });
  changeLine(key, { text: '2000' });
  expect([line().price, costOf(line())]).toEqual(['65', 130_000]);
  // Here unit and price are both given, and the given price wins over the one worked out for the
  // new unit.
  changeLine(key, { unit: LITRE, text: '2', price: '65500' });
  // 65,500 would be 65.5 for a millilitre, which is no whole price: the field becomes empty, and
  // without an agreed price costOf has nothing to say.
  changeLine(key, { unit: ML, text: '2000' });
  expect(costOf(line())).toBeUndefined();
});

test('chickens come in pieces and weight, and cost what the invoice says for all of them', async () => {
  const { row, size, variantId } = milk({
    kind: 'weight',
    weight_unit_label: 'kg',
    dual_unit: { label: 'ekor' },
  });
  const about = { held_in_open_bills: null, piece_unit_label: 'ekor', base_unit_label: 'kg' };
  // Ten kilograms in five pieces: one weighs two on average.
  const dual = dualOf({ ...about, quantity: '10', pieces: '5', avg_qty_per_piece: '2' })!;
  const { key, both } = addGoods({ ...row, units: [KG] }, { ...size, dual });
  // Paid by the piece and not weighed: the three are taken for 3 × 2 = 6 kg and cost 3 × 60,000. A
  // change replaces both as a whole, so the rest of it is spread in.
  changeLine(key, { price: '60000', both: { ...both!, pieces: '3', basis: 'piece' } });
  const line = () => chosenDelivery(deliveries.get()).lines[0]!;
  expect([receivedOf(line()), costOf(line()), lackOf(line())]).toEqual([6, 180_000, null]);
  // Now there is a weight but no count. By the piece that isn't enough, since an estimated number
  // can't be paid for.
  changeLine(key, { text: '6,3', both: { ...line().both!, pieces: '' } });
  expect(lackOf(line())).toBe('pieces');
  // The price is for all of it now, so a kilogram costs 189,000 / 6.3 = 30,000.
  changeLine(key, { price: '189000', both: { ...line().both!, pieces: '3', basis: 'total' } });
  await send();
  const moves = shop.db.list(stockMoves, { item_variant_id: variantId, kind: 'received' });
  expect(moves).toMatchObject([{ quantity: 6.3, pieces: 3, unit_cost_micros: 30_000 * 1e6 }]);
});

// Ten chickens of 1.4 kg on average are estimated at 14 kg. At 30,000 that would cost 420,000,
// which nobody should pay on a guess, so the weight is asked for. It isn't where the price is only
// last time's, where nothing has come yet, or where the cost is 0.
test.each([
  ['a price that somebody typed', { price: '30000' }, 'weight'],
  ['what was agreed with the order', { owed: { quantity: 14, factor: 1, price: 30_000 } }, 'weight'],
  ['the price of last time', { price: '30000', isLastPrice: true }, null],
  ['goods that are only asked for', { price: '30000', isAsked: true }, null],
  ['a present', { isFree: true }, null],
] as const)('ten chickens that nobody has weighed, by the kilogram: %s', (_, about, lack) => {
  const { row, size } = milk();
  const shelf = { held_in_open_bills: null, piece_unit_label: 'ekor', base_unit_label: 'kg' };
  const dual = dualOf({ ...shelf, quantity: '28', pieces: '20', avg_qty_per_piece: '1.4' })!;
  addGoods({ ...row, units: [KG] }, { ...size, dual });
  const [line] = chosenDelivery(deliveries.get()).lines;
  // Asked about a copy of the line, so the store keeps what addGoods has put there.
  expect(lackOf({ ...line!, both: { ...line!.both!, pieces: '10' }, ...about })).toBe(lack);
});

test('each scan adds one, and the next key starts anew', () => {
  const goods = milk();
  // The third argument makes it a scan; without it, the known line would only be opened again.
  for (const _ of [1, 2, 3]) addGoods(goods.row, goods.size, true);
  expect(chosenDelivery(deliveries.get()).lines).toMatchObject([{ text: '3', isFresh: true }]);
});

test('an order is received as proposed, in pieces where a box is broken', async () => {
  const goods = milk();
  const { open, receiveElsewhere } = await order(goods, '24');
  // 24 pieces divide evenly by 12, so they are proposed as two boxes.
  expect(lines()).toEqual([['2', 'karton', undefined]]);
  // 1.416667 boxes are 17 pieces, which leaves 7. Those fill no box and are proposed in pieces.
  await receiveElsewhere('1.416667');
  followOrders(await open(), [goods.row]);
  // Nothing stands beside the new number, as nobody had typed over the old one.
  expect(lines()).toEqual([['7', '', undefined]]);
  await send();
  // 10 + 17 + 7 = 34, and the order is no longer among the open ones.
  expect([goods.left(), await open()]).toEqual(['34', []]);
});

test('what was typed before the order changed stays beside the new proposal', async () => {
  const goods = milk();
  const { open, receiveElsewhere } = await order(goods, '36');
  const { key } = chosenDelivery(deliveries.get()).lines[0]!;
  // Nine boxes are more than the 36 pieces ordered, so the text is cut back to three.
  changeLine(key, { text: '9' });
  expect(lines()).toEqual([['3', 'karton', undefined]]);
  changeLine(key, { text: '2' });
  // 24 of the 36 pieces have come elsewhere, so the two boxes typed here are more than the 12 that
  // are owed, and the server refuses them.
  await receiveElsewhere('2');
  await expect(send()).rejects.toMatchObject({ body: { error: 'po_received_beyond_owed' } });
  // The refusal is an answer and frees the delivery; were it still fixed, followOrders would pass
  // over it.
  followOrders(await open(), [goods.row]);
  expect(lines()).toEqual([['1', 'karton', '2 karton']]);
  expect(goods.left()).toBe('34');
});

test('how a delivery is paid stays chosen when its order is read again, and what is on its way stays as it was', async () => {
  const goods = milk();
  const { open, receiveElsewhere } = await order(goods, '24');
  payWith({ from: 'drawer', total: '30000' });
  // The order is a new object now, so the lines are built anew while the payment is carried over
  // from before.
  followOrders(await open(), [goods.row]);
  expect(chosenDelivery(deliveries.get()).payment).toEqual({ from: 'drawer', total: '30000' });
  markSent(deliveries.get().chosen);
  // Nothing is owed after this, and followOrders would forget a delivery whose order is gone.
  // Being sent keeps it, lines and all.
  await receiveElsewhere('2');
  followOrders(await open(), [goods.row]);
  expect(lines()).toEqual([['2', 'karton', undefined]]);
});

test('who receives goods that somebody has deleted meanwhile reads which they are', async () => {
  const [goods, gone] = [milk(), milk()];
  changeLine(addGoods(goods.row, goods.size).key, { text: '2' });
  // Another name than the first, or the test couldn't tell which of the two was reported.
  changeLine(addGoods({ ...gone.row, name: 'Susuu' }, gone.size).key, { text: '1' });
  // Deleted only after its line was begun, so the device doesn't know of it when it sends.
  shop.db.remove(itemVariants, gone.variantId);
  expect(deletedGoods(await send().catch((error: unknown) => error))).toBe('Susuu');
});

test('nobody sends more to another outlet than there is', async () => {
  const goods = milk();
  const there = shop.db.insert(outlets, { ...shop.outlet, id: crypto.randomUUID(), name: 'Kemang' });
  chooseDelivery(TRANSFER);
  sendTo(there.id);
  const { key } = addGoods(goods.row, goods.size);
  // There are only ten, and changed cuts the text back to that.
  changeLine(key, { text: '12' });
  expect(lines()).toEqual([['10', '', undefined]]);
  changeLine(key, { text: '6' });
  // Another till has sold some of them since.
  bookCount(shop.db, {
    outlet_id: shop.outlet.id,
    item_variant_id: goods.variantId,
    counted: 5,
    at: new Date().toISOString(),
  });
  // The store learns of the sale only from the row it is handed. Six are more than the five that
  // are left, so the line is cut back again.
  followGoods([{ ...goods.row, sizes: [{ ...goods.size, quantity: 5 }] }]);
  expect(chosenDelivery(deliveries.get()).lines).toMatchObject([{ text: '5', most: 5, isCapped: true }]);
  server.fail('/v1/stock-transfers', { dropAnswer: true }, { times: 2 });
  await vi.waitFor(send);
  // Two lost answers don't move the goods twice: all five leave here and five arrive there.
  expect([goods.left(), goods.left(there.id)]).toEqual(['0', '5']);
});

test('scanned numbers say how many pieces came, and each needs one', () => {
  const { row, size } = milk();
  addGoods({ ...row, tracksSerials: true }, size);
  const line = () => chosenDelivery(deliveries.get()).lines[0]!;
  // The line is read anew for each number, as addSerialTo builds on the serials of the line it is
  // given. Spaces are cut off, and the second SN1 is ignored.
  for (const serial of ['SN1', ' SN2 ', 'SN1']) addSerialTo(line(), serial);
  expect(line()).toMatchObject({ serials: ['SN1', 'SN2'], text: '2' });
  expect(lackOf(line())).toBeNull();
  // Three pieces with two numbers: one is lacking.
  changeLine(line().key, { text: '3' });
  expect(lackOf(line())).toBe('serials');
});

test('ordered goods come at the last price where none was agreed, or at what the bill says now', async () => {
  const goods = milk();
  // One piece cost 2,500 the last time, so a box of 12 is proposed at 30,000.
  const known = { ...goods.row, sizes: [{ ...goods.size, costMicros: 2_500 * 1e6 }] };
  await order({ ...goods, row: known }, '24', { line_subtotal: undefined });
  const line = () => chosenDelivery(deliveries.get()).lines[0]!;
  expect([line().price, costOf(line())]).toEqual(['30000', 60_000]);
  // Three boxes are more than the two ordered. The mark of that goes with the next change.
  changeLine(line().key, { text: '3' });
  expect(line()).toMatchObject({ text: '2', isCapped: true });
  changeLine(line().key, { text: '1', price: '42000' });
  expect(line().isCapped).toBeUndefined();
  await send();
  const [came] = shop.db.list(stockMoves, { item_variant_id: goods.variantId, kind: 'received' });
  // One box at 42,000 is booked as 12 pieces at 3,500.
  expect(came).toMatchObject({ quantity: 12, unit_cost_micros: 3_500 * 1e6 });
});

test('what is on its way isn’t proposed again, and a supplier reads kilograms where they are meant', async () => {
  const eggs = milk({ kind: 'weight', weight_unit_label: 'kg' });
  const sizes = [{ ...eggs.size, quantity: 2 }];
  const row: StockRow = { ...eggs.row, class: 'low', minimum: 4, units: [KG], sizes };
  // Starts from an empty list each time, also because order turns the store to the order's own
  // delivery.
  const proposed = (orders: Parameters<typeof proposeMissing>[1]) => {
    deliveries.set({ chosen: ORDER, all: new Map() });
    proposeMissing([row], orders);
    return lines();
  };
  // Twice the minimum of 4 is 8, and 2 are there.
  expect(proposed([])).toEqual([['6', 'kg', undefined]]);
  const { open } = await order(eggs, '10', { alt_unit_factor: undefined });
  const orders = await open();
  // With 10 kg on their way there will be 12, well above the minimum.
  expect(proposed(orders)).toEqual([]);
  const text = orderText(((key: string) => key) as Translate, orders[0]!, { outlet: 'Tebet', day: '' });
  expect(text).toContain('Susu: 10 kg @');
});

test('the rest of a delivery is awaited for six days, and what nobody has brought yet for as long as it takes', async () => {
  const goods = milk();
  const row: StockRow = { ...goods.row, class: 'low', minimum: 14, units: [PIECES] };
  const { open, receiveElsewhere } = await order(goods, '24', { alt_unit_factor: undefined });
  const daysAgo = (days: number) => new Date(Date.now() - days * 86_400_000).toISOString();
  const [{ id } = { id: '' }] = await open();
  const proposed = async () => {
    deliveries.set({ chosen: ORDER, all: new Map() });
    proposeMissing([row], await open());
    return lines()[0]?.[0];
  };
  // Twenty days old, but nothing of it has come yet, so all 24 are still awaited and none are
  // proposed.
  shop.db.update(purchaseOrders, id, { created_at: daysAgo(20), updated_at: daysAgo(20) });
  expect(await proposed()).toBeUndefined();
  // From now on the day on which a part came counts. The row still says ten, and 20 are to come.
  await receiveElsewhere('4');
  expect(await proposed()).toBeUndefined();
  shop.db.update(purchaseOrders, id, { updated_at: daysAgo(5) });
  expect(await proposed()).toBeUndefined();
  // On the sixth day the rest is given up: twice 14, less the ten that are there, makes 18.
  shop.db.update(purchaseOrders, id, { updated_at: daysAgo(6) });
  expect(await proposed()).toBe('18');
  // It had begun before anybody noted when.
  shop.db.update(purchaseOrders, id, { updated_at: null });
  expect(await proposed()).toBe('18');
});

// Those who wait for 7 and have 2 kept are owed 5, which leaves 5, still above the minimum. Owed
// 18, the shelf would be at -8, and it takes 16 to reach twice 4.
test.each([
  [{ wanted: 7, kept: 2 }, undefined],
  [{ wanted: 20, kept: 2 }, '16'],
])('with ten there and at least four wanted, customers who wait for %j make it %s more', (ordered, more) => {
  const { row, size } = milk();
  deliveries.set({ chosen: ORDER, all: new Map() });
  const sizes = [{ ...size, quantity: 10, ordered }];
  proposeMissing([{ ...row, minimum: 4, units: [PIECES], sizes }], []);
  expect(lines()[0]?.[0]).toBe(more);
});

// Without a minimum the goal is zero after all customers are served: 34 owed and 30 coming leave 4
// to ask for. Goods that ran out are asked for once, unless what is coming makes it just enough.
// Where nobody has counted, only what customers wait for is asked for, less what has come or is
// coming.
test.each<
  [what: string, left: number, ordered: [wanted: number, kept: number], coming: string, more?: string]
>([
  ['72 are wanted, and 38 of them are kept', 0, [72, 38], '0', '34'],
  ['the other 34 are on their way', 0, [72, 38], '34'],
  ['only 30 are', 0, [72, 38], '30', '4'],
  ['three were sold before they come', -3, [0, 0], '3'],
  ['it has run out', 0, [0, 0], '0', '1'],
  ['nobody has counted it, and two customers wait', 0, [3, 1], '0', '2'],
  ['nobody has counted it, and one of two is on its way', 0, [3, 1], '1', '1'],
  ['nobody has counted it, and one of two has come', 1, [3, 1], '0', '1'],
  ['nobody has counted it, or waits', 0, [0, 0], '0'],
])(
  'of goods without a minimum, those are asked for that are missing: %s',
  async (what, quantity, ordered, coming, more) => {
    const goods = milk();
    const [wanted, kept] = ordered;
    // Read from the name of the case: one that is renamed must keep this beginning, or it is set
    // up as counted goods.
    const neverCounted = what.startsWith('nobody has counted');
    const sizes = [{ ...goods.size, quantity, neverCounted, ordered: { wanted, kept } }];
    const about = { class: neverCounted ? 'uncounted' : 'out', units: [PIECES], sizes } as const;
    // For "0" there is no order at all, rather than one of nothing.
    const orders =
      coming === '0' ? [] : await (await order(goods, coming, { alt_unit_factor: undefined })).open();
    deliveries.set({ chosen: ORDER, all: new Map() });
    proposeMissing([{ ...goods.row, ...about }], orders);
    expect(lines()[0]?.[0]).toBe(more);
  },
);

test('who has only looked at what is proposed has said nothing, once the list is opened anew', () => {
  const [bread, coffee] = [milk(), milk()];
  const stock = (left: number): StockRow[] =>
    [bread, coffee].map(({ row, size }) => ({
      ...row,
      class: left > 5 ? 'ok' : 'low',
      minimum: 5,
      units: [PIECES],
      sizes: [{ ...size, quantity: left }],
    }));
  const asked = () => lines().map(([text]) => text);
  deliveries.set({ chosen: ORDER, all: new Map() });
  // Both have 4 of a minimum of 5, so 10 - 4 = 6 are proposed of each.
  proposeMissing(stock(4), []);
  // Typing takes the line out of what is merely proposed; opening the bread's line doesn't.
  changeLine(coffee.variantId, { text: '9' });
  openLine(bread.variantId);
  expectOn('2026-01-27');
  expect(asked()).toEqual(['6', '9']);

  // The expected day is today and not over yet, so it stays. The bread's line is closed.
  openProposals('2026-01-27');
  expect(chosenDelivery(deliveries.get())).toMatchObject({ current: null, expected: '2026-01-27' });
  // They look at it before the server has said that it came.
  openLine(bread.variantId);
  // Enough is there now, but the open line isn't taken away from under somebody's hands.
  proposeMissing(stock(24), []);
  expect(asked()).toEqual(['6', '9']);

  // A day later the expected day is over, and the bread's line is closed again, so the next
  // proposal may drop it. The nine of coffee were typed and stay.
  openProposals('2026-01-28');
  proposeMissing(stock(24), []);
  expect(asked()).toEqual(['9']);
  expect(chosenDelivery(deliveries.get()).expected).toBeUndefined();
});

test('what to order is worked out anew beside what somebody has said', () => {
  const named = ['Payung', 'Roti', 'Kopi', 'Teh', 'Air', 'Gula'] as const;
  const goods = new Map(named.map((name) => [name, milk()]));
  const stock = (left: Partial<Record<(typeof named)[number], number>>): StockRow[] =>
    named.map((name) => {
      const { row, size } = goods.get(name)!;
      const quantity = left[name] ?? 20;
      // All have a minimum of 3 and are filled up to 6: two left make 4, one left makes 5.
      const about = { name, minimum: 3, units: [PIECES], sizes: [{ ...size, quantity }], quantity };
      return { ...row, ...about, class: quantity > 3 ? 'ok' : 'low' };
    });
  const asked = () => chosenDelivery(deliveries.get()).lines.map(({ name, text }) => `${name} ${text}`);
  const keyOf = (name: (typeof named)[number]) => goods.get(name)!.variantId;
  deliveries.set({ chosen: ORDER, all: new Map() });

  proposeMissing(stock({ Payung: 2, Roti: 3, Kopi: 1, Teh: 1, Air: 3 }), []);
  expect(asked()).toEqual(['Payung 4', 'Roti 3', 'Kopi 5', 'Teh 5', 'Air 3']);
  // A price is something said, too: from here on the bread is no mere proposal.
  changeLine(keyOf('Roti'), { price: '9000' });
  // Remembered as unwanted, so that it isn't proposed again while this list lasts.
  removeLine(keyOf('Kopi'));
  // Emptied rather than removed; closing the line below drops it and counts it as unwanted just
  // the same.
  changeLine(keyOf('Teh'), { text: '' });
  openLine(null);
  const [, , , , , sugar] = stock({});
  // Added by hand, so it stands first and stays, though 20 are there.
  addGoods(sugar!, sugar!.sizes[0]!, true);
  openLine(null);

  // Umbrellas and bread have come, of the water even less is left.
  proposeMissing(stock({ Kopi: 0, Teh: 0, Air: 1 }), []);
  expect(asked()).toEqual(['Gula 1', 'Roti 3', 'Air 5']);
  // What was sent is fixed: umbrellas that have run out meanwhile don't get onto it.
  markSent(ORDER);
  proposeMissing(stock({ Payung: 0 }), []);
  expect(asked()).toEqual(['Gula 1', 'Roti 3', 'Air 5']);
  // What was unwanted goes with the list, so coffee can be proposed again. Forgetting also turns
  // back to NO_ORDER, hence the next line.
  forgetDelivery(ORDER);
  chooseDelivery(ORDER);
  proposeMissing(stock({ Kopi: 0 }), []);
  expect(asked()).toEqual(['Kopi 6']);
});

// What comes or is ordered is typed in the unit that fits the reminder, however much is there;
// what goes to another outlet, in the one that fits what lies here.
test.each([
  [NO_ORDER, 0, null, 'kg'],
  [NO_ORDER, -100, null, 'kg'],
  [NO_ORDER, 300, null, 'kg'],
  [NO_ORDER, 300, 2000, 'kg'],
  // Nobody buys yeast by the kilogram.
  [NO_ORDER, 2000, 300, 'gram'],
  [ORDER, 300, null, 'kg'],
  [TRANSFER, 300, 2000, 'gram'],
  [TRANSFER, 2000, 300, 'kg'],
])('“%s”: with %i g there and a reminder at %s, it is typed in %s', (chosen, quantity, minimum, label) => {
  const units = [
    { label: 'kg', factor: 1000, pack: false, decimal: true },
    { label: 'gram', factor: 1, pack: false, decimal: false },
  ];
  const { row, size } = milk();
  deliveries.set({ chosen, all: new Map() });
  expect(addGoods({ ...row, units, minimum }, { ...size, quantity }).unit.label).toBe(label);
});
