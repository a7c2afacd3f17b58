import { beforeEach, expect, test, vi } from 'vitest';
import { addItem, itemVariants } from '../../server/src/catalog/itemRows';
import { bookCount, levelOf, stockMoves } from '../../server/src/stock/ledger';
import { stockMovements } from '../../server/src/stock/stockMovements';
import { openTill } from '../../server/src/testing/bills';
import { clearAllCaches } from '../api/clearCaches';
import { setSessionToken } from '../api/http/tokens';
import { recordFetchOutcome } from '../api/online/onlineStatus';
import { setActiveTenant } from '../api/storage/activeTenant';
import { startTillServer } from '../testing/startTillServer';
import { saveStock } from './saveStock';
import { changeEntry, stockDraft } from './stockDraft';

const server = await startTillServer();

let shop: Awaited<ReturnType<typeof server.business>>;
beforeEach(async () => {
  shop = await server.business();
  setSessionToken(shop.owner.token);
  setActiveTenant(shop.tenantId);
  recordFetchOutcome(true);
  stockDraft.set(new Map());
});

const PIECES = { label: '', factor: 1, pack: false, decimal: false };
const BOX = { label: 'karton', factor: 12, pack: true, decimal: false };

/** Twelve of it are on the shelf. */
function cake(name: string) {
  const about = { name_localized: { 'id-ID': name }, kind: 'good', unit_price_minor: 0, is_sellable: true };
  const { id: item_id } = addItem(shop.db, { ...about, is_inventory_tracked: true });
  const { id: variantId } = shop.db.insert(itemVariants, { item_id, unit_price_minor: 0 });
  const shelf = { outlet_id: shop.outlet.id, item_variant_id: variantId };
  bookCount(shop.db, { ...shelf, counted: 12, at: new Date().toISOString() });
  const row = {
    variantId,
    name,
    unit: PIECES,
    baseUnit: undefined,
    comesApart: false,
    neverCounted: false,
  };
  return {
    variantId,
    type: (change: Parameters<typeof changeEntry>[1]) => changeEntry(row, change),
    left: () => levelOf(shop.db, shelf)?.quantity,
  };
}
const save = () => saveStock(shop.outlet.id);
const typed = () => [...stockDraft.get().values()].map(({ name, text }) => `${name} ${text}`);

test('what was counted, received and thrown away is saved together', async () => {
  const [counted, received, wasted, empty] = ['Bolu', 'Donat', 'Pie', 'Roti'].map(cake);
  counted!.type({ intent: 'count', text: '0' });
  received!.type({ intent: 'in', text: '2', unit: BOX, price: '120000' });
  wasted!.type({ intent: 'waste', text: '3', reason: 'basi', note: 'Kulkas mati' });
  empty!.type({ intent: 'waste', text: '0' });
  expect((await save()).saved.map(({ entry, delta }) => [entry.name, delta])).toEqual([
    ['Bolu', -12],
    ['Donat', undefined],
    ['Pie', undefined],
  ]);
  expect([counted, received, wasted, empty].map((each) => each!.left())).toEqual(['0', '36', '9', '12']);
  expect(shop.db.first(stockMoves, { kind: 'received' })?.unit_cost_micros).toBe(10_000_000_000);
  expect(shop.db.first(stockMovements, { movement_type: 'waste' })?.note).toBe('Kulkas mati');
});

test('after a count only tills that hold sales are mentioned, not one that is off', async () => {
  const till = await openTill(shop);
  const tell = (unsent: number) => till.get('/v1/outlets', { 'X-Till': `${till.deviceId} ${unsent}` });
  const countedBeside = async () => {
    cake('Donat').type({ intent: 'count', text: '7' });
    return (await save()).unsynced;
  };
  await tell(0);
  vi.useFakeTimers({ now: Date.now() + 600_000, toFake: ['Date'] });
  expect(await countedBeside()).toBe(0);
  await tell(2);
  expect(await countedBeside()).toBe(1);
  vi.useRealTimers();
});

test('without an answer a figure stays as it was sent, and is booked once', async () => {
  const donut = cake('Donat');
  donut.type({ intent: 'in', text: '6' });
  server.fail('/v1/inventory/receive', { dropAnswer: true }, { times: 9 });
  expect((await save()).left).toMatchObject([{ name: 'Donat' }]);
  donut.type({ text: '5' });
  expect(typed()).toEqual(['Donat 6']);
  await vi.waitFor(async () => expect((await save()).saved).toHaveLength(1));
  expect([donut.left(), typed()]).toEqual(['18', []]);
});

test('what is corrected while others are sent is booked as corrected, and what is on its way once', async () => {
  const [donut, pie] = ['Donat', 'Pie'].map(cake);
  for (const each of [donut!, pie!]) each.type({ intent: 'in', text: '6' });
  const saving = save();
  donut!.type({ text: '60' });
  pie!.type({ text: '7' });
  expect((await saving).left).toEqual([]);
  expect([donut!.left(), pie!.left(), typed()]).toEqual(['18', '19', []]);
});

test('a refusal stops there, and the figure can be changed', async () => {
  const [bolu, gone, pie] = ['Bolu', 'Donat', 'Pie'].map(cake);
  for (const each of [bolu!, gone!, pie!]) each.type({ intent: 'count', text: '5' });
  shop.db.remove(itemVariants, gone!.variantId);
  const { saved, left } = await save();
  expect([saved.length, left.map(({ name }) => name), pie!.left()]).toEqual([1, ['Donat', 'Pie'], '12']);
  gone!.type({ text: '6' });
  expect(typed()).toEqual(['Donat 6', 'Pie 5']);
});

test('typed figures outlive the program, at their own outlet', async () => {
  stockDraft.openFor(shop.outlet.id);
  cake('Donat').type({ intent: 'in', text: '6' });
  await clearAllCaches({ keepOutbox: true });
  stockDraft.openFor('another');
  expect(typed()).toEqual([]);
  stockDraft.openFor(shop.outlet.id);
  expect(typed()).toEqual(['Donat 6']);
});
