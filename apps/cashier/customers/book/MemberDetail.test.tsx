/*
 * Runs the members screen against a started till server and checks what a member's page shows
 * about debts, searching, taken numbers and sales elsewhere. Most tests go through `openMembers`,
 * which gives Budi a debt of 28,000 and leaves Citra without one, so the unpaid heading tells
 * which of the two is open. Others set up their own shop and call `open` directly.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { debts } from '../../../server/src/customers/debts';
import { customers } from '../../../server/src/customers/rows';
import { outlets } from '../../../server/src/outlet/outlets';
import { cash, openShop as openPreorders } from '../../../server/src/preorder/shop.fixture';
import { aSale, openTill } from '../../../server/src/testing/bills';
import { pairSelfFromSession } from '../../api/device/pairing';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { setSession } from '../../session/merchantSession';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, cutConnection, openShop } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { MembersView } from './MembersView';

const server = await startTillServer();
// Pins the window to a wide 1280 by 800, so the layout doesn't depend on the test environment's
// own size.
beforeEach(() => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
});

/**
 * Waits for the button to appear and fails if there is none or more than one, so a name has to be
 * unambiguous.
 */
const press = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }));

type Shop = Awaited<ReturnType<typeof openShop>>['shop'];

/**
 * `change` runs after the sale is posted and before the outlets are cached and the screen drawn.
 * It can therefore still alter the debt in the database, and what it returns is the list of
 * outlets the till will know.
 */
async function openMembers(change: (shop: Shop) => Outlet[] = ({ outlet }) => [outlet]) {
  const { shop } = await openShop(server);
  const till = await openTill(shop);
  const about = { tier: 'reguler', loyalty_points: 0, notes: '' };
  const budi = shop.db.insert(customers, { ...about, name: 'Budi', phone: '+628120000101' });
  shop.db.insert(customers, { ...about, name: 'Citra', phone: '+628120000102' });
  const payment = { method: 'tab', amount: 28_000 };
  await till.post('/v1/sales', aSale(shop.outlet.id, { payment, bon: { customer_id: budi.id } }));
  await saveCachedOutlets(change(shop));
  open(shop);
}

/**
 * Renders as the owner; the test about a taken number counts on the merge hint being offered to
 * this session.
 */
const open = (shop: Shop) =>
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <MembersView />
    </SessionContext>,
  );

test('without a connection, a member whose page was never opened still owes what the list says', async () => {
  await openMembers();
  await screen.findByText('Citra');
  // Cut only once the list is there, but before Budi is pressed, so his record can't be fetched
  // and the list row is all there is to go by.
  const mend = cutConnection(server);
  await press(/Budi/);
  await screen.findByText(/^Koneksi terputus\. Utang/);
  // More than one match means that the amount isn't just in a single place, such as the list.
  expect(screen.getAllByText(/28\.000/).length).toBeGreaterThan(1);
  mend();
});

test('whoever searches before there is a member can go on typing', async () => {
  const { shop } = await openShop(server);
  await saveCachedOutlets([shop.outlet]);
  open(shop);
  await screen.findByText(/^Belum ada member/);
  const search = screen.getByRole('textbox');
  search.focus();
  fireEvent.change(search, { target: { value: 'D' } });
  await screen.findByText('Tidak ada member yang cocok');
  // Compares the element itself: if the first letter made the screen mount a new search field, the
  // focus would be lost and this would fail.
  expect(document.activeElement).toBe(search);
});

test('whoever looks for somebody else closes the member who was there before', async () => {
  await openMembers();
  await press(/Budi/);
  await screen.findByText('Belum dibayar');
  const lookFor = (value: string) =>
    fireEvent.change(screen.getAllByRole('textbox')[0]!, { target: { value } });
  // "bud" still matches Budi and must leave his page open; "cit" no longer does and must close it.
  lookFor('bud');
  expect(screen.queryByText('Belum dibayar')).not.toBeNull();
  lookFor('cit');
  expect(screen.queryByText('Belum dibayar')).toBeNull();
});

test('a number that somebody else has leads to them', async () => {
  await openMembers();
  await press(/Citra/);
  await press(/^Ubah/);
  screen.getByText(/^Terdaftar dua kali\?/);
  // Typed the local way, with a leading 0 and spaces, while Budi's is stored with +62. It is
  // recognised as taken only if it is normalised first.
  fireEvent.change(screen.getByLabelText('Nomor HP'), { target: { value: '0812 0000 101' } });
  await press('Simpan');
  await screen.findByText('Nomor ini sudah punya member:');
  await press('Pilih Budi');
  // The sheet has to be gone first; the unpaid heading then proves that the page is Budi's, as
  // Citra owes nothing.
  await waitFor(() => expect(screen.queryByText('Nomor ini sudah punya member:')).toBeNull());
  await screen.findByText('Belum dibayar');
});

test('what is owed to another outlet names it, and says when by its clock, as the receipt does', async () => {
  await openMembers(({ db, outlet }) => {
    const { id: _here, ...same } = outlet;
    const there = db.insert(outlets, { ...same, name: 'Jayapura', utc_offset_min: 540 });
    const year = new Date().getUTCFullYear();
    // At 540 minutes ahead, 16:00 UTC on 31 December is 01.00 on 1 January. On a clock seven hours
    // ahead it would still be 23.00 on the old day, so a wrong offset shows in the day, the year
    // and the hour.
    db.update(debts, db.first(debts, {})!.id, {
      outlet_id: there.id,
      created_at: `${year - 3}-12-31T16:00:00.000Z`,
    });
    return [outlet, there];
  });
  await press(/Budi/);
  await screen.findByText(/^0001 · Jayapura · 1 Jan \d{4} 01\.00/);
});

test('what somebody has fetched without paying all of it is owed, and not among what is paid', async () => {
  const shop = await openPreorders(server);
  // Session and pairing have to be in place before the screen is drawn, because the page takes its
  // outlet id from the pairing.
  await setSession(anAccount(shop));
  await pairSelfFromSession(shop.outlet.id);
  const { id: customer_id } = shop.db.insert(customers, {
    name: 'Dewi',
    tier: 'reguler',
    loyalty_points: 0,
    notes: '',
  });
  const { order_id } = await shop.order({}, { customer_id });
  // Collected with 30,000 in cash, the order still has 105,000 open. It must stand under the
  // unpaid heading, and the heading for paid purchases must not appear at all.
  await shop.act(order_id, 'collect', { ...cash(30_000), queued: true }, shop.till.outbox);
  open(shop);
  await press(/Dewi/);
  await screen.findByText('Belum dibayar');
  expect(screen.getAllByText(/105\.000/)).toHaveLength(2);
  expect(screen.queryByText('Sudah dibayar di sini')).toBeNull();
});
