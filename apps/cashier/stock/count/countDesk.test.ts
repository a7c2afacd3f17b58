import { dualOf } from '@meradin/domain/stock/dualUnit';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { changeItem } from '../../../server/src/catalog/itemRows';
import { someGoods } from '../../../server/src/stock/goods.fixture';
import { bookCount, levelOf } from '../../../server/src/stock/ledger';
import { wipeCaches } from '../../api/cache/cacheWipe';
import { setSessionToken } from '../../api/http/tokens';
import { recordFetchOutcome } from '../../api/online/onlineStatus';
import { setActiveTenant } from '../../api/storage/activeTenant';
import { startTillServer } from '../../testing/startTillServer';
import {
  beginCount,
  countDesk,
  enterFigure,
  finishCount,
  followCounts,
  openCountLine,
  readCounts,
  reviewCount,
  saveTyped,
  sendWaiting,
  typeFigure,
} from './countDesk';
import { countedSizes } from './countLines';

const server = await startTillServer();
const PIECES = { label: '', factor: 1, pack: false, decimal: false };

let shop: Awaited<ReturnType<typeof server.business>>;
let stop = () => {};
const follow = async () => {
  stop = followCounts(shop.outlet.id);
  await vi.waitFor(() => expect(countDesk.get().open).toBeDefined());
};
beforeEach(async () => {
  shop = await server.business();
  setSessionToken(shop.owner.token);
  setActiveTenant(shop.tenantId);
  recordFetchOutcome(true);
  await follow();
});
afterEach(() => stop());

const shown = (size: { id: string }) => countedSizes(countDesk.get()).get(size.id)?.quantity;
/** The program ends, and somebody opens it again. */
async function restart() {
  stop();
  await wipeCaches();
  await follow();
}

test('what was counted without a connection outlives the program and arrives once', async () => {
  const [milk, bread] = [someGoods(shop, 10), someGoods(shop, 10)];
  await beginCount({ scope: 'all' });
  server.fail(/entries$/, { dropAnswer: true }, { times: 9 });
  enterFigure(milk.id, 1, 'add');
  await sendWaiting();
  enterFigure(milk.id, 12);
  await sendWaiting();
  enterFigure(milk.id, 1, 'add');
  openCountLine(bread.id, PIECES);
  typeFigure({ text: '7' });
  await restart();
  expect(countDesk.get().typing).toMatchObject({ variantId: bread.id, text: '7' });
  await reviewCount();
  await vi.waitFor(async () => expect(await sendWaiting()).toBe(true));
  await readCounts();
  expect([shown(milk), shown(bread)]).toEqual([13, 7]);
  expect(await finishCount(undefined)).toMatchObject({ counted: 2, differences: 2 });
  expect([milk.left(), bread.left()]).toEqual(['13', '7']);
});

test('chickens are counted by their number, and weigh what others do until somebody weighs them', async () => {
  const { id, item, shelf, left } = someGoods(shop, null);
  changeItem(shop.db, item.id, { kind: 'weight', weight_unit_label: 'kg', dual_unit: { label: 'ekor' } });
  bookCount(shop.db, { ...shelf, at: '2026-01-01T00:00:00.000Z', counted: 4.2, pieces: 3 });
  const unit = { label: 'kg', factor: 1, pack: false, decimal: true };
  const facts = dualOf({
    quantity: '4.2',
    base_unit_label: 'kg',
    held_in_open_bills: null,
    pieces: '3',
    piece_unit_label: 'ekor',
    avg_qty_per_piece: '1.4',
  })!;
  const found = () => countedSizes(countDesk.get()).get(id);
  await beginCount({ scope: 'all' });
  openCountLine(id, unit, facts);
  typeFigure({ both: { facts, pieces: '2' } });
  await restart();
  saveTyped();
  expect(found()).toMatchObject({ quantity: 2.8, pieces: 2, isSent: false });
  await vi.waitFor(async () => expect(await sendWaiting()).toBe(true));
  expect(found()).toMatchObject({ quantity: 2.8, pieces: 2, expected: { quantity: 4.2, pieces: 3 } });
  typeFigure({ both: { facts, pieces: '2' }, text: '2,95' });
  saveTyped();
  await vi.waitFor(async () => expect(await sendWaiting()).toBe(true));
  await readCounts();
  await finishCount(undefined);
  expect([left(), levelOf(shop.db, shelf)?.pieces]).toEqual(['2.95', 2]);
});

test('a count goes on after a restart without a connection', async () => {
  const milk = someGoods(shop, 10);
  await beginCount({ scope: 'all' });
  const mend = server.fail(/stock-counts/, { status: 503 });
  enterFigure(milk.id, 12);
  await restart();
  expect(shown(milk)).toBe(12);
  mend();
  await readCounts();
  await vi.waitFor(async () => expect(await sendWaiting()).toBe(true));
  expect([...countDesk.get().figures.values()]).toMatchObject([{ counted: '12' }]);
});

test('a booking whose answer was lost is the same booking when it is sent again', async () => {
  const milk = someGoods(shop, 10);
  await beginCount({ scope: 'all' });
  enterFigure(milk.id, 8);
  await sendWaiting();
  server.fail(/finish$/, { dropAnswer: true }, { times: 9 });
  await expect(finishCount(undefined)).rejects.toThrow();
  milk.sell(1);
  const done = await vi.waitFor(() => finishCount(undefined));
  expect(done).toMatchObject({ counted: 1, differences: 1 });
  expect([milk.left(), countDesk.get().open]).toEqual(['7', null]);
});

test('figures that come after the end wait for the next count', async () => {
  const milk = someGoods(shop, 10);
  await beginCount({ scope: 'all' });
  const count = countDesk.get().open!;
  await shop.owner.post(`/v1/stock-counts/${count.id}/cancel`, { client_event_id: 'elsewhere' });
  openCountLine(milk.id, PIECES);
  typeFigure({ text: '4' });
  saveTyped();
  expect(await sendWaiting()).toBe(false);
  await readCounts();
  expect(countDesk.get()).toMatchObject({ open: null, waiting: [{ variantId: milk.id, quantity: 4 }] });
  await beginCount({ scope: 'all' });
  await vi.waitFor(() => expect(countDesk.get().figures.get(milk.id)?.counted).toBe('4'));
});
