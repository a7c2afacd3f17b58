/*
 * Types stock figures into the draft as a cashier would, saves them through a running till server,
 * and compares the outcome with that server's own ledger. Draft, session and clock are shared
 * state of the program, so the setup gives each test a new business and an empty draft. Tests
 * about time move a faked clock, because a figure counts from when it was typed and not from when
 * it was sent.
 */
import fc from 'fast-check';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { addItem, itemVariants } from '../../server/src/catalog/itemRows';
import { bookCount, bookMove, levelOf, stockMoves } from '../../server/src/stock/ledger';
import { stockMovements } from '../../server/src/stock/stockMovements';
import { openTill } from '../../server/src/testing/bills';
import { clearAllCaches } from '../api/clearCaches';
import { noteServerClock } from '../api/http/serverClock';
import { setSessionToken } from '../api/http/tokens';
import { recordFetchOutcome } from '../api/online/onlineStatus';
import { setActiveTenant } from '../api/storage/activeTenant';
import { writtenAt } from '../api/write/newWrite';
import { anAccount } from '../session/shop.fixture';
import { enterAsOwner, lockStaff } from '../session/staffSession';
import { startTillServer } from '../testing/startTillServer';
import { saveStock } from './saveStock';
import { changeEntry, leftBehind, markClosed, readyEntries, stockDraft } from './stockDraft';

/**
 * One server for the whole file; the tests are kept apart by their businesses.
 */
const server = await startTillServer();

let shop: Awaited<ReturnType<typeof server.business>>;
beforeEach(async () => {
  shop = await server.business();
  setSessionToken(shop.owner.token);
  setActiveTenant(shop.tenantId);
  recordFetchOutcome(true);
  // The draft lives in a module and would carry figures over from the test before.
  stockDraft.set(new Map());
});

const PIECES = { label: '', factor: 1, pack: false, decimal: false };
/**
 * Two of these are 24 pieces.
 */
const BOX = { label: 'karton', factor: 12, pack: true, decimal: false };

/** Twelve of it are on the shelf. */
function cake(name: string) {
  const about = { name_localized: { 'id-ID': name }, kind: 'good', unit_price_minor: 0, is_sellable: true };
  const { id: item_id } = addItem(shop.db, { ...about, is_inventory_tracked: true });
  const { id: variantId } = shop.db.insert(itemVariants, { item_id, unit_price_minor: 0 });
  // The opening twelve are booked straight into the ledger, so they don't depend on the saving
  // that is under test.
  const shelf = { outlet_id: shop.outlet.id, item_variant_id: variantId };
  bookCount(shop.db, { ...shelf, counted: 12, at: new Date().toISOString() });
  const row = {
    variantId,
    name,
    unit: PIECES,
    baseUnit: undefined,
    comesApart: false,
    intent: 'count' as const,
  };
  return {
    variantId,
    shelf,
    // A change is laid over what is typed already: a later change of the text alone keeps intent,
    // unit and price.
    type: (change: Parameters<typeof changeEntry>[1]) => changeEntry(row, change),
    // The ledger gives quantities as strings, hence '36' and not 36 in the expectations.
    left: () => levelOf(shop.db, shelf)?.quantity,
  };
}
const save = () => saveStock(shop.outlet.id);
const typed = () => [...stockDraft.get().values()].map(({ name, text }) => `${name} ${text}`);

test('what was counted, received and thrown away is saved together', async () => {
  // From twelve each: a count of 0 differs by -12, two boxes of 12 make 36, three thrown away
  // leave 9. Throwing away 0 is nothing to save, so Roti is missing from the saved ones and stays
  // at 12.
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
  // 120000 rupiah for a box of 12 is 10000 for a piece, and a rupiah has a million micros.
  expect(shop.db.first(stockMoves, { kind: 'received' })?.unit_cost_micros).toBe(10_000_000_000);
  expect(shop.db.first(stockMovements, { movement_type: 'waste' })?.note).toBe('Kulkas mati');
});

/**
 * With nine steps and the save at the end, a count typed first can be sent 36 minutes later.
 */
const STEP_MS = 4 * 60_000;
const does = fc.constantFrom('counts', 'sells', 'throws away', 'saves', 'is counted by another till');

test('however late it is saved, whoever typed what lay there has the books say what lies there', async () => {
  // Only Date is faked; real timers go on, so requests to the server can still finish.
  vi.useFakeTimers({ now: Date.now(), toFake: ['Date'] });
  await fc.assert(
    fc.asyncProperty(fc.array(does, { minLength: 2, maxLength: 9 }), async (steps) => {
      // All runs share one test, and beforeEach comes just once before them.
      stockDraft.set(new Map());
      const soap = cake('Sabun');
      // What really lies on the shelf; the books have to agree with it in the end. If 12 are
      // counted, one is sold and the count is saved after that, the books must say 11.
      let there = 12;
      // The added save brings in whatever is still only typed.
      for (const step of [...steps, 'saves']) {
        vi.setSystemTime(Date.now() + STEP_MS);
        const at = new Date().toISOString();
        if (step === 'counts') soap.type({ intent: 'count', text: String(there) });
        else if (step === 'saves') expect((await save()).failure).toBeUndefined();
        else if (step === 'is counted by another till')
          bookCount(shop.db, { ...soap.shelf, at, counted: there });
        else {
          // A sale and a throwing away both take one piece, but the sale is booked at once while
          // the waste waits in the draft for a save.
          there -= 1;
          if (step === 'sells') bookMove(shop.db, { ...soap.shelf, at, kind: 'sold', quantity: -1 });
          else {
            // Another entry of the same goods takes the place of this one.
            await save();
            soap.type({ intent: 'waste', text: '1' });
          }
        }
      }
      expect(soap.left()).toBe(String(there));
    }),
    { numRuns: Number(process.env.RUNS ?? 20), seed: Number(process.env.SEED ?? 7) },
  );
});

test('a count stays behind the sale before it, though an answer that came late had set the clock back', async () => {
  const soap = cake('Sabun');
  // Later than the opening count, so that the sale below doesn't fall behind it.
  vi.useFakeTimers({ now: Date.now() + STEP_MS, toFake: ['Date'] });
  // Stands in for a response; whatever header is asked for, it gives a server time that lies
  // lateMs back.
  const answer = (lateMs: number) =>
    noteServerClock({ headers: { get: () => new Date(Date.now() - lateMs).toISOString() } });
  answer(0);
  // The sale gets its time here, while the clock is right, but is booked only after the count has
  // been saved.
  const at = writtenAt();
  // This answer is five seconds old. Taken at its word, it would put the count before the sale.
  answer(5_000);
  soap.type({ intent: 'count', text: '11' });
  vi.setSystemTime(Date.now() + 1_000);
  answer(0);
  await save();
  // The count of 11 was made with the sale already done. Were it ordered before the sale, the
  // books would fall to 10.
  bookMove(shop.db, { ...soap.shelf, at, kind: 'sold', quantity: -1 });
  expect(soap.left()).toBe('11');
});

test('nobody saves what somebody else is typing, and it is there when they are back', async () => {
  const [soap, tea] = ['Sabun', 'Teh'].map(cake);
  const account = anAccount(shop);
  // The same account and shop under another user, so only the person differs.
  const enters = (userID: string) => enterAsOwner({ ...account, user: { ...account.user, userID } });
  // The session outlives the test and has to be closed for those after it.
  onTestFinished(() => lockStaff());
  enters('Sari');
  soap!.type({ intent: 'count', text: '4' });
  enters('Budi');
  tea!.type({ intent: 'in', text: '24' });
  expect((await save()).saved.map(({ entry }) => entry.name)).toEqual(['Teh']);
  enters('Sari');
  expect((await save()).saved.map(({ entry }) => entry.name)).toEqual(['Sabun']);
});

test('what was typed before a longer break is asked about, not what goes on', () => {
  vi.useFakeTimers({ now: Date.now(), toFake: ['Date'] });
  // Minutes count from the entry before: Roti comes 11 after Susu, Teh 8 after Roti, Kopi 9 after
  // Teh. Only the 11 is a break, so Roti still belongs to the work going on, though it is 17
  // minutes old at the end.
  for (const [name, minutes] of [
    ['Susu', 0],
    ['Roti', 11],
    ['Teh', 8],
    ['Kopi', 9],
  ] as const) {
    vi.setSystemTime(Date.now() + minutes * 60_000);
    cake(name).type({ intent: 'count', text: '4' });
  }
  expect(leftBehind(readyEntries(stockDraft.get())).map(({ name }) => name)).toEqual(['Susu']);
});

test('what was closed is asked about once somebody has gone on with other goods', () => {
  vi.useFakeTimers({ now: Date.now(), toFake: ['Date'] });
  const left = () => leftBehind(readyEntries(stockDraft.get())).map(({ name }) => name);
  cake('Susu').type({ intent: 'count', text: '4' });
  // Susu is the only entry so far, so the first key is its own.
  markClosed([...stockDraft.get().keys()][0]!);
  expect(left()).toEqual([]);
  // Five seconds are no break: it is the closing that makes Susu count as left behind.
  vi.setSystemTime(Date.now() + 5_000);
  cake('Minyak').type({ intent: 'in', text: '12' });
  expect(left()).toEqual(['Susu']);
});

test('after a count only tills that hold sales are mentioned, not one that is off', async () => {
  const till = await openTill(shop);
  // Any request will do: the header tells the server which till speaks and how many sales it still
  // holds.
  const tell = (unsent: number) => till.get('/v1/outlets', { 'X-Till': `${till.deviceId} ${unsent}` });
  const countedBeside = async () => {
    cake('Donat').type({ intent: 'count', text: '7' });
    return (await save()).unsynced;
  };
  await tell(0);
  // Ten minutes without a word from the other till, whose last word was that it holds nothing.
  vi.useFakeTimers({ now: Date.now() + 600_000, toFake: ['Date'] });
  expect(await countedBeside()).toBe(0);
  await tell(2);
  // One till, not its two sales.
  expect(await countedBeside()).toBe(1);
  vi.useRealTimers();
});

test('without an answer a figure stays as it was sent, and is booked once', async () => {
  const donut = cake('Donat');
  donut.type({ intent: 'in', text: '6' });
  // The till can't tell whether the delivery was booked, so the entry must go out again unchanged.
  server.fail('/v1/inventory/receive', { dropAnswer: true }, { times: 9 });
  expect((await save()).left).toMatchObject([{ name: 'Donat' }]);
  // Ignored, because the 6 may be in the books already.
  donut.type({ text: '5' });
  expect(typed()).toEqual(['Donat 6']);
  // Saves again until an answer gets through. 12 and 6 make 18; a second booking would show 24.
  await vi.waitFor(async () => expect((await save()).saved).toHaveLength(1));
  expect([donut.left(), typed()]).toEqual(['18', []]);
});

test('what is corrected while others are sent is booked as corrected, and what is on its way once', async () => {
  const [donut, pie] = ['Donat', 'Pie'].map(cake);
  for (const each of [donut!, pie!]) each.type({ intent: 'in', text: '6' });
  // Not awaited: saveStock runs up to its first request before it returns, so Donat is on its way
  // and Pie is not.
  const saving = save();
  donut!.type({ text: '60' });
  pie!.type({ text: '7' });
  // Donat was sent as 6 and ends at 18; Pie is read again when its turn comes, so its 7 counts and
  // makes 19.
  expect((await saving).left).toEqual([]);
  expect([donut!.left(), pie!.left(), typed()]).toEqual(['18', '19', []]);
});

test('a refusal stops there, and the figure can be changed', async () => {
  const [bolu, gone, pie] = ['Bolu', 'Donat', 'Pie'].map(cake);
  for (const each of [bolu!, gone!, pie!]) each.type({ intent: 'count', text: '5' });
  // With the size gone from the server, its count is refused, which is an answer, unlike a lost
  // connection.
  shop.db.remove(itemVariants, gone!.variantId);
  const { saved, left } = await save();
  // Pie comes after the refused one and wasn't sent, so it keeps its twelve.
  expect([saved.length, left.map(({ name }) => name), pie!.left()]).toEqual([1, ['Donat', 'Pie'], '12']);
  gone!.type({ text: '6' });
  expect(typed()).toEqual(['Donat 6', 'Pie 5']);
});

test('typed figures outlive the program, at their own outlet', async () => {
  stockDraft.openFor(shop.outlet.id);
  cake('Donat').type({ intent: 'in', text: '6' });
  // Stands in for a restart: what is held in memory goes, and the typed figures have to come back
  // from storage.
  await clearAllCaches({ keepOutbox: true });
  stockDraft.openFor('another');
  expect(typed()).toEqual([]);
  stockDraft.openFor(shop.outlet.id);
  expect(typed()).toEqual(['Donat 6']);
});
