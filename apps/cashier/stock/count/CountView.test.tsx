/*
 * Drives the count view from the outside, through button names, typed digits and scanned barcodes,
 * against a till server shared by the tests. openStore makes a fresh shop with three goods and
 * returns the view unrendered, so a test can change the data first. After the last press, several
 * tests read the stock levels straight from the shop's database, which checks the whole way from
 * pad to ledger. Since booking happens asynchronously, those checks wait.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { categories } from '../../../server/src/catalog/categories';
import { addItem, changeItem, itemVariants } from '../../../server/src/catalog/itemRows';
import { bookCount, levelOf } from '../../../server/src/stock/ledger';
import { stockCounts } from '../../../server/src/stock/stockCounts';
import type { TestBusiness } from '../../../server/src/testing/startTestServer';
import { clearAllCaches } from '../../api/clearCaches';
import { refreshOutletsCache } from '../../api/outlet/outlets';
import { ToastHost } from '../../kit/toast/ToastHost';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, openShop } from '../../session/shop.fixture';
import { enterAsOwner, lockStaff } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { scanCode } from '../../testing/scanCode';
import { startTillServer } from '../../testing/startTillServer';
import { StockView } from '../StockView';
import { CountView } from './CountView';

const server = await startTillServer();
// The server and the modules outlive a single test. Caches and the staff session have to be
// emptied, or the next shop would start with what the last one left.
afterEach(async () => {
  await clearAllCaches();
  await lockStaff();
});

/**
 * Waits for the button to appear, so a press can follow directly on one that changes the screen. A
 * string has to match the whole accessible name, while a pattern may match a part.
 */
const press = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }));

/** Three kinds of goods, 12 of each. */
async function openStore(outlet?: Partial<Outlet>, isCounted = true, view = <CountView />) {
  // A fixed window size keeps the layout from depending on the environment the tests run in.
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  const { shop } = await openShop(server, outlet);
  const shelves = ['Air', 'Bolu', 'Coklat'].map((name, at) => {
    const about = { name_localized: { 'id-ID': name }, kind: 'good', unit_price_minor: 0, is_sellable: true };
    // The last digit of the barcode is the position in the list: Air ends in 0, Bolu in 1 and
    // Coklat in 2. The scans in the tests rely on this.
    const item = addItem(shop.db, { ...about, is_inventory_tracked: true, barcode: `899100210000${at}` });
    const { id } = shop.db.insert(itemVariants, { item_id: item.id, unit_price_minor: 0 });
    const shelf = { outlet_id: shop.outlet.id, item_variant_id: id };
    // Books the 12 that later counts are compared with. With isCounted false the goods have no
    // booked quantity, which makes the next count their first.
    if (isCounted) bookCount(shop.db, { ...shelf, counted: 12, at: new Date().toISOString() });
    return shelf;
  });
  const till = (
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      {view}
      <ToastHost />
    </SessionContext>
  );
  return { shop, shelves, till };
}

test('typed, confirmed and scanned in one go, looked through and booked', async () => {
  const { shop, shelves, till } = await openStore();
  const first = renderInTill(till);
  await press('Semua barang, 3');
  await press(/^Air, /);
  await press('1');
  // The tablet turns.
  first.unmount();
  // Rendering the same view again must find the "1" typed before. The typed figure lives in the
  // countDesk store and not in a component, so the next digit makes it 10.
  renderInTill(till);
  await press('0');
  screen.getByRole('status', { name: 'Tercatat 12 pcs, Kurang 2 pcs' });
  await press('Simpan & lanjut');
  await press('Sama: 12 pcs');
  // The digits of a code stand where a figure was begun.
  await press('7');
  // The scan first saves the 7 for Coklat, whose pad is open, and then adds one to the 12 of Bolu.
  scanCode('8991002100001');
  await press('Tinjau selisih');
  await screen.findByRole('button', { name: /^Coklat, Seharusnya 12 pcs, ada 7 pcs/ });
  await press('Selesaikan 3 barang');
  await screen.findByText(/^Opname selesai: 3 barang, 3 selisih/);
  // Air was typed as 10, Bolu confirmed at 12 and scanned once more for 13, and Coklat typed as 7.
  // None equals the booked 12, hence three differences.
  await waitFor(() =>
    expect(shelves.map((shelf) => levelOf(shop.db, shelf)?.quantity)).toEqual(['10', '13', '7']),
  );
});

test('what lies in the storeroom, too, takes the place of the shop only until somebody says so', async () => {
  const { shop, shelves, till } = await openStore();
  // The functions are called in any order and repeatedly. Each call stands for one more scan of
  // that item.
  const [air, bolu, coklat] = [0, 1, 2].map((at) => () => scanCode(`899100210000${at}`));
  const type = async (text: string) => {
    for (const digit of text) await press(digit);
  };
  // The pattern is anchored at the end, so only the figure in the last place of the row's label
  // can match, not the booked quantity before it.
  const shown = (figure: string) =>
    screen.findByRole('button', { name: new RegExp(`^Air, .*, ${figure} pcs$`) });
  renderInTill(till);
  await press('Semua barang, 3');
  await screen.findByRole('button', { name: /^Air, / });
  air!();
  await type('24');
  // The scan was one of those 24: there is nothing to add them to.
  expect(screen.queryByRole('button', { name: /^Tambah jadi/ })).toBeNull();
  // Scanning another item saves what was typed for Air.
  bolu!();
  await shown('24');
  // The 24 took the place of the single scanned piece only, which is no loss worth announcing.
  expect(screen.queryByText(/diganti/)).toBeNull();

  air!();
  // The scan raised 24 to 25, but that piece is among the 12 being typed. Adding therefore offers
  // 24 + 12 = 36 and not 37.
  await type('12');
  await screen.findByRole('button', { name: 'Tambah jadi 36 pcs' });
  // Leaving by a scan instead of pressing the add button means replacement: Air drops to 12. The
  // notice names both figures and still offers the 36.
  coklat!();
  await screen.findByText('Air: 24 pcs diganti 12 pcs');
  await shown('12');
  await press('Tambah jadi 36 pcs');
  await shown('36');

  // An empty shelf adds nothing, and takes nothing away.
  air!();
  await type('0');
  // The scan before made it 37. The typed 0 takes that one back, and the sum is 36 + 0.
  await press('Tambah jadi 36 pcs');
  await shown('36');
  air!();
  await type('0');
  coklat!();
  await shown('0');
  // This time the 0 had already replaced the figure, and the button that restores the sum comes
  // from the notice.
  await press('Tambah jadi 36 pcs');
  // Two more, one by one, and a box of ten behind them.
  air!();
  await shown('37');
  air!();
  await shown('38');
  // After two scans in a row, both pieces stand on their own: 36 + 2 = 38, and the typed 10 comes
  // on top for 48. After a single scan that piece would have been part of the 10.
  await type('10');
  await press('Tambah jadi 48 pcs');
  await shown('48');

  await press('Tinjau 3 selisih');
  await screen.findByRole('button', { name: /^Air, Seharusnya 12 pcs, ada 48 pcs/ });
  await press('Selesaikan 3 barang');
  await waitFor(() => expect(levelOf(shop.db, shelves[0]!)?.quantity).toBe('48'));
});

test.each([
  ['count', <CountView key="" />],
  ['stock', <StockView key="" />],
])(
  'half a bottle can be typed where the books hold a part of one, and nowhere else: %s',
  async (pad, view) => {
    const { shop, shelves, till } = await openStore(undefined, true, view);
    // Air now has 8.6 on the books, which brings the decimal key to its pad. Typing 8.5 is 0.1
    // short. Bolu still has a whole 12, so its pad must lose the key again.
    bookCount(shop.db, { ...shelves[0]!, counted: 8.6, at: new Date().toISOString() });
    renderInTill(till);
    if (pad === 'count') await press('Semua barang, 3');
    await press(/^Air, /);
    for (const key of ['8', 'Koma', '5']) await press(key);
    screen.getByRole('status', { name: 'Tercatat 8,6 pcs, Kurang 0,1 pcs' });
    await press(/^Bolu, /);
    await waitFor(() => expect(screen.queryByRole('button', { name: 'Koma' })).toBeNull());
  },
);

/** Weighed and counted: 8 of them, of 12 kg. */
async function keepChickens({ db, owner }: TestBusiness, shelf: { item_variant_id: string }) {
  // The helper gets only the variant, while both the change of kind and the request need the item
  // it belongs to.
  const { item_id } = db.get(itemVariants, shelf.item_variant_id);
  changeItem(db, item_id, { kind: 'weight', weight_unit_label: 'kg' });
  const outlets = [{ ...shelf, pieces: '8' }];
  const dual = { client_event_id: crypto.randomUUID(), label: 'ekor', outlets };
  expect((await owner.post(`/v1/items/${item_id}/dual-unit`, dual)).status).toBe(204);
}

// The digit typed after returning begins the number anew: 7 becomes 6, not 76.
test('whoever comes back from the weight of chickens to their number types another one', async () => {
  const { shop, shelves, till } = await openStore();
  await keepChickens(shop, shelves[0]!);
  renderInTill(till);
  await press('Semua barang, 3');
  await press(/^Air, /);
  await press('7');
  await press(/^Beratnya, /);
  await press('9');
  await press(/^Ada di rak, 7 ekor/);
  await press('6');
  await screen.findByRole('button', { name: /^Ada di rak, 6 ekor/ });
});

test('of chickens in two freezers, those that were weighed keep their weight', async () => {
  const { shop, shelves, till } = await openStore();
  await keepChickens(shop, shelves[0]!);
  renderInTill(till);
  await press('Semua barang, 3');
  await press(/^Air, /);
  await press('6');
  await press(/^Beratnya, /);
  await press('9');
  scanCode('8991002100001');
  scanCode('8991002100000');
  await press('3');
  scanCode('8991002100001');
  await screen.findByText('Air: 6 ekor diganti 3 ekor');
  await press('Tambah jadi 9 ekor');
  await press('Tinjau selisih');
  await screen.findByRole('button', { name: /^Air, Seharusnya 8 ekor, ada 9 ekor/ });
  await press('Selesaikan 2 barang');
  // The 6 weighed ones keep their 9 kg. The 3 added without a weight come in at 1.5 kg each, which
  // is both 12 / 8 from the books and 9 / 6 from the scale: 9 + 4.5 = 13.5.
  await waitFor(() => expect(levelOf(shop.db, shelves[0]!)).toMatchObject({ quantity: '13.5', pieces: 9 }));
});

test('goods without a category stand beside the category “Lainnya”', async () => {
  const { shop, shelves, till } = await openStore();
  const others = shop.db.insert(categories, { name_localized: { 'id-ID': 'Lainnya' }, display_order: 0 });
  const { item_id } = shop.db.get(itemVariants, shelves[0]!.item_variant_id);
  // Moves only Air into the category, which leaves Bolu and Coklat for the choice without one.
  changeItem(shop.db, item_id, { category_id: others.id });
  renderInTill(till);
  await screen.findByRole('button', { name: 'Lainnya, 1' });
  screen.getByRole('button', { name: 'Tanpa kategori, 2' });
});

test('a first count has nothing to agree with', async () => {
  const { till } = await openStore(undefined, false);
  renderInTill(till);
  await press('Semua barang, 3');
  await press(/^Air, Belum dihitung/);
  await press('7');
  await press('Simpan & lanjut');
  // Exactly one part may stand between name and figure, and that is the note on who counted. A
  // booked quantity or "uncounted" would add text there.
  const row = await screen.findByRole('button', { name: /^Air, [^,]+, 7 pcs$/ });
  expect(row.textContent).not.toContain('Belum dihitung');
  await press('Tinjau selisih');
  await screen.findByText('Hitungan pertama: 1 barang');
  expect(screen.queryByText('Semua yang dihitung cocok.')).toBeNull();
});

test('a count that somebody left says since when, and can be cancelled before anything is counted', async () => {
  const { shop, shelves, till } = await openStore();
  // Written straight into the database, as if another device had begun it. Its scope holds one
  // variant, hence 0 of 1, and 13:01 UTC appears as 20.01 in the outlet's time.
  shop.db.insert(stockCounts, {
    outlet_id: shop.outlet.id,
    scope: 'moved',
    moved_ids: [shelves[0]!.item_variant_id],
    status: 'open',
    opened_at: '2020-01-31T13:01:00.000Z',
    user_id: shop.owner.user.id,
    counted: 0,
    skipped: 0,
  });
  renderInTill(till);
  await screen.findByText('0 dari 1 dihitung, sejak 31 Jan 2020 20.01 · Ibu Uji');
  await press('Tinjau selisih');
  await press('Batalkan opname');
  // Cancelling takes a second press on a button that asks first. Only then can a new count with
  // all 3 goods begin.
  await press('Buang semua hitungan?');
  await press('Semua barang, 3');
  await screen.findByText(/^0 dari 3 dihitung/);
});

test('whoever counts blind learns what the books say only from the review', async () => {
  const { till } = await openStore({ stock_count_blind: true });
  // The setting has to be in the outlets cache before the view is drawn.
  await refreshOutletsCache();
  renderInTill(till);
  await press('Semua barang, 3');
  // The plain string has to be the whole label, so this press already proves that neither a booked
  // quantity nor a figure is read out.
  await press('Air');
  await press('7');
  expect(document.body.textContent).not.toContain('12 pcs');
  await press('Simpan & lanjut');
  await screen.findByRole('button', { name: /^Air, [^,]+, 7 pcs$/ });
  await press('Tinjau selisih');
  await screen.findByRole('button', { name: /^Air, Seharusnya 12 pcs, ada 7 pcs/ });
});
