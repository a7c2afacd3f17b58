/*
 * Runs the online order screens against a till server, from the list of parcels to returns,
 * picking and the chime. Each test opens its own shop on the one server they share, reports orders
 * to it and then works the screen by its visible Indonesian texts. Midway the tests change things
 * behind the till's back, through the database, further news or a failing connection, and check
 * what the screen or the stored row says afterwards.
 */
import { act, fireEvent, screen, waitFor, within } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { marketplaceLines } from '../../server/src/marketplace/rows';
import { refreshMkInbox } from '../api/marketplace/marketplaceOrders';
import { refreshOutletsCache } from '../api/outlet/outlets';
import { emitStreamSignal } from '../api/stream/streamSignals';
import { SessionContext } from '../session/SessionContext';
import { cutConnection, openShop } from '../session/shop.fixture';
import { signInWith } from '../session/signInWith';
import { getStaffSession } from '../session/staffSession';
import { setWebChime } from '../shell/newOrderChime';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { openMarketplace } from './marketplace.fixture';
import { OnlineOrderNews } from './OnlineOrderNews';
import { OnlineOrdersView } from './OnlineOrdersView';

const server = await startTillServer();

/**
 * The order of steps matters: prepare runs before the sign-in and the first render, so its orders
 * are already waiting when the till first looks. The chime test rests on this.
 */
async function open(prepare: (hear: ReturnType<typeof openMarketplace>) => void, left = 10) {
  const { shop, person } = await openShop(server, { vertical: 'retail' });
  const hear = openMarketplace(shop, left);
  prepare(hear);
  await refreshOutletsCache();
  await signInWith(person, '1234');
  const session = { session: getStaffSession()!, signOutForKitchen: async () => {} };
  renderInTill(
    <SessionContext value={session}>
      <OnlineOrderNews />
      <OnlineOrdersView />
    </SessionContext>,
  );
  return { ...shop, hear };
}

const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));
/**
 * The plus buttons of the outcomes answer to the same name, so the button is sought within the
 * group of its outcome.
 */
const more = (outcome: string) =>
  fireEvent.click(
    within(screen.getByRole('group', { name: outcome })).getByRole('button', { name: /Tambah/ }),
  );

/**
 * Leaves the form for returned goods open for three umbrellas, the quantity of the default line.
 * The row is read through a function, so that each check sees what is stored at that moment.
 */
async function openReturn() {
  const shop = await open((hear) => {
    hear('A1', { status: 'shipped' });
    hear('A1', { status: 'returned' });
  });
  fireEvent.click(await screen.findByRole('button', { name: 'Selesai 1' }));
  press('Catat barang retur');
  const line = () => shop.db.first(marketplaceLines, {})!;
  return { ...shop, line };
}

test('what came back is written down once, though the answer got lost and an older list arrives late', async () => {
  const { outlet, line } = await openReturn();
  more('Masih bagus');
  more('Rusak');
  more('Tidak kembali');
  // The damaged piece counts at its cost of 32,000, the missing one at the listing's price of
  // 55,000.
  screen.getByText('1 Payung rusak, rugi Rp 32.000');
  screen.getByText('1 Payung tidak kembali, klaim Rp 55.000 ke Shopee');

  // With the answer dropped, the till cannot tell whether the outcome arrived. Sending it again
  // must not add to it: the row has to end at one of each, not two.
  server.fail(/outcome$/, { dropAnswer: true }, { times: 1 });
  press('Simpan');
  await screen.findByText(/belum menjawab/);
  // Nobody may change what may have arrived.
  expect(screen.queryByRole('button', { name: /Tambah/ })).toBeNull();
  // It was asked for before the server had the outcome.
  server.fail('/v1/marketplace/orders', { delay: 500 }, { times: 1 });
  // This read is held up for half a second, and the pause of 100 ms lets it go out before the
  // repeat. It is awaited only after the success message, to check that its answer does not bring
  // back the button for noting returns.
  const late = refreshMkInbox(outlet.id);
  await new Promise((done) => setTimeout(done, 100));
  press('Kirim lagi');
  await screen.findByText('Barang retur dicatat');
  await act(() => late);
  expect(line().returned).toEqual({ good: 1, damaged: 1, not_returned: 1 });
  expect(screen.queryByRole('button', { name: 'Catat barang retur' })).toBeNull();
});

test('whoever is slower reads what the other till wrote down, and begins anew', async () => {
  const { db, line } = await openReturn();
  press('Semua kembali dan masih bagus');
  // The other till's entry goes straight into the row while this form still counts on three open
  // pieces. Saving is then turned down and the form starts over with two pieces already damaged.
  // One is left, so the same button now means 1, and the row ends at 1 good and 2 damaged.
  db.update(marketplaceLines, line().id, { returned: { good: 0, damaged: 2, not_returned: 0 } });
  press('Simpan');
  await screen.findByText(/ada orang lain yang mencatat/);
  screen.getByText('2 sudah dicatat rusak');
  expect(screen.getByRole('button', { name: 'Simpan' }).getAttribute('aria-disabled')).toBe('true');
  press('Semua kembali dan masih bagus');
  press('Simpan');
  await screen.findByText('Barang retur dicatat');
  expect(line().returned).toEqual({ good: 1, damaged: 2, not_returned: 0 });
});

test('the most urgent parcel comes first, says what is missing and cancelled, and stays readable offline', async () => {
  const inHours = (hours: number) => new Date(Date.now() + hours * 3_600_000).toISOString();
  // A1 needs 3 less 1 cancelled, so 2, and the other parcel the default 3: together 5 with only 2
  // on the shelf. The second is 2.5 hours late and must come first, although it was heard of last.
  await open((hear) => {
    hear('A1', { ship_by_at: inHours(30), lines: [{ external_id: 'payung', quantity: 3, cancelled: 1 }] });
    hear('INV/1/ABC123', { ship_by_at: inHours(-2.5) });
  }, 2);
  fireEvent.click(await screen.findByRole('button', { name: 'Dikemas 2' }));
  const cards = () => screen.getAllByTestId(/^online-order-/).map(({ textContent }) => textContent);
  expect(cards()).toEqual([
    expect.stringMatching(/#ABC123.*perlu 5, tercatat 2/),
    expect.stringMatching(/2× Payung.*Batal 1/),
  ]);
  // The tests share this server, so the connection is mended before the test ends.
  const mend = cutConnection(server);
  await screen.findByTestId('online-orders-offline');
  expect(cards()).toHaveLength(2);
  mend();
});

test('who fetches the goods reads what a buyer has cancelled meanwhile', async () => {
  const { hear, outlet } = await open((hear) => {
    hear('A1', {});
    hear('B2', {});
  });
  fireEvent.click(await screen.findByRole('button', { name: 'Dikemas 2' }));
  press('Ambil barang untuk 2 paket');
  const list = await screen.findByRole('dialog');
  await within(list).findByText(/#B2/);
  // This changes only the server's side. The refresh brings new orders to the till, and the sheet,
  // still open, must then fetch its list again and drop B2 but keep A1.
  hear('B2', { status: 'cancelled' });
  await act(() => refreshMkInbox(outlet.id));
  await waitFor(() => expect(within(list).queryByText(/#B2/)).toBeNull());
  within(list).getByText(/#A1/);
});

test('the till rings for what is new since it looked, not for what waited before', async () => {
  const ring = vi.fn();
  setWebChime(ring);
  // A1 belongs to the first count the till gets, and shouldChime stays silent without an earlier
  // count to compare with.
  const { outlet, hear } = await open((hear) => void hear('A1', { cancel_requested: true }));
  await screen.findByRole('button', { name: 'Dikemas 1' });
  const changed = () => emitStreamSignal(outlet.id, { kind: 'marketplace_orders_changed' });
  changed();
  // The pause outlasts the 400 ms that keepReading waits after a signal, so a wrong ring would
  // have had time to sound.
  await new Promise((done) => setTimeout(done, 600));
  expect(ring).not.toHaveBeenCalled();
  hear('A2');
  // Two signals in quick succession stand for one new order. In keepReading the second restarts
  // the timer of the first, and one rise of the count may ring only once.
  changed();
  changed();
  await waitFor(() => expect(ring).toHaveBeenCalledTimes(1));
});
