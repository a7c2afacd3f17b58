/*
 * Runs the board of active orders against a test server with its own tables. Orders are placed by
 * request, the rendered board is worked through its button labels, and the outcome is read from
 * the server's rows, the cart, the queue of unsent steps and the current view. Each test gets a
 * new shop with somebody signed in and an empty cart, and afterwards the queue is drained before
 * the till locks. Steps that follow one another wait in between, because the board ignores a press
 * that comes too soon after a button has appeared.
 */
import { randomUUID } from 'node:crypto';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { orderItems, orders } from '../../server/src/bills/rows';
import { modifierGroups, modifiers } from '../../server/src/catalog/itemRows';
import { outlets } from '../../server/src/outlet/outlets';
import { aClose, aLine, anOrder, aSale, openTill } from '../../server/src/testing/bills';
import { drain } from '../api/outbox/drain';
import { getLists } from '../api/outbox/queue/lists';
import { saveCachedOutlets } from '../api/outlet/outlets';
import { getCart, swapCart } from '../cart/cartStore';
import { ECHO_MS } from '../kit/modal/useIsSeen';
import { AskedManager } from '../session/approval/AskedManager';
import { SessionContext } from '../session/SessionContext';
import { cutConnection, openShop } from '../session/shop.fixture';
import { signInWith } from '../session/signInWith';
import { getStaffSession, lockStaff } from '../session/staffSession';
import { getView, openView } from '../shell/currentView';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { ActiveOrdersView } from './ActiveOrdersView';

/**
 * Started once, before the tests, and shared by them; only the shop in it is new for each.
 */
const server = await startTillServer();
let shop: Awaited<ReturnType<typeof openShop>>['shop'];
let cashier: Awaited<ReturnType<typeof openTill>>;

const toKitchen = { kitchen_print_client_mode: 'cashier' } as const;

beforeEach(async () => {
  const opened = await openShop(server);
  shop = opened.shop;
  cashier = await openTill(shop, 'cashier', 200_000);
  // The server goes by its own row and the till by its cached copy, so the flag is set in both.
  shop.db.update(outlets, shop.outlet.id, { uses_kds: true });
  await saveCachedOutlets([{ ...shop.outlet, uses_kds: true }]);
  await signInWith(opened.person, '1234');
  // The cart lives outside the rendered tree, so what an earlier test opened would still be in it.
  swapCart({});
});
afterEach(async () => {
  // What the server was slow to answer is still to be sent.
  await drain();
  // Comes after the drain, so that the last steps go out while somebody is still signed in.
  await lockStaff();
});

/**
 * Goes straight to the server and not through the till, so the board has to fetch it.
 */
const order = (open_name: string) =>
  shop.owner.post('/v1/orders', anOrder(shop.outlet.id, { ...toKitchen, lines: [aLine({ open_name })] }));

function showBoard() {
  // The session is read at this moment: a test that signs in somebody else must do so before it
  // shows the board.
  const session = { session: getStaffSession()!, signOutForKitchen: async () => {} };
  renderInTill(
    <SessionContext value={session}>
      <ActiveOrdersView />
      <AskedManager />
    </SessionContext>,
  );
}
/**
 * Waits until the button is there, and fails where several match the name.
 */
const press = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }));
/** For people, the next step begins once they have seen it. */
const pressNext = async (name: RegExp) => {
  await screen.findByRole('button', { name });
  // A press within this time is taken for the echo of the one before and does nothing.
  await new Promise((resolve) => setTimeout(resolve, ECHO_MS));
  await press(name);
};
/**
 * Read from the server, so a step shows here only once it has been sent and accepted.
 */
const statesOf = () => shop.db.list(orderItems).map(({ kitchen_state }) => kitchen_state);

test('an order is taken from the pan to the table and then to the till', async () => {
  await order('Soto');
  showBoard();
  await press(/: Mulai buat$/);
  // The finger taps twice.
  await press(/: Sudah siap$/);
  // The tap before came too early and changed nothing, so the same button is still there.
  await pressNext(/: Sudah siap$/);
  await pressNext(/: Sudah diantar$/);
  await press(/buka di kasir, Rp 28.000$/);
  // The way to the till is guarded alike: the tap right after the label changed has opened
  // nothing.
  expect(getCart().order).toEqual([]);
  await pressNext(/buka di kasir, Rp 28.000$/);
  // The board moves on before the server has answered, so the row has to be waited for.
  await waitFor(() => expect(statesOf()).toEqual(['served']));
  expect([getView(), getCart().order[0]?.name]).toEqual(['kasir', 'Soto']);
  // The view outlives the test, so it is set back to the board.
  openView('pesanan-aktif');
});

test('what is fetched hours from now says when, where others say how long they wait', async () => {
  await order('Soto');
  await order('Bakso');
  const [later] = shop.db.list(orders);
  // 7,200,000 ms are two hours. Only one of the two orders gets a time, so exactly one is left to
  // show its minutes.
  shop.db.update(orders, later!.id, { wanted_at: new Date(Date.now() + 7_200_000).toISOString() });
  showBoard();
  await screen.findByText(/^ambil \d/);
  expect(screen.getAllByText('0 mnt')).toHaveLength(1);
});

test('what waits for its payment leads to the till, and is not cooked for one press', async () => {
  await order('Soto');
  const [line] = shop.db.list(orderItems);
  shop.db.update(orderItems, line!.id, { kitchen_state: 'held' });
  showBoard();
  await pressNext(/buka di kasir, Rp 28.000$/);
  await waitFor(() => expect(getCart().order[0]).toMatchObject({ name: 'Soto', kitchenState: 'held' }));
  // Opening the bill at the till has not started the kitchen: the line is still held.
  expect([getView(), statesOf()]).toEqual(['kasir', ['held']]);
  openView('pesanan-aktif');
});

test('what was paid at the counter stays until it is served, and can’t be cancelled', async () => {
  await cashier.post(
    '/v1/sales',
    aSale(shop.outlet.id, { ...toKitchen, lines: [aLine({ open_name: 'Bakso' })] }),
  );
  const [line] = shop.db.list(orderItems);
  // With the bill paid, it is the kitchen state that keeps it on the board; from `ready` one step
  // is left.
  shop.db.update(orderItems, line!.id, { kitchen_state: 'ready' });
  showBoard();
  await screen.findByText('Lunas');
  await press(/^Lihat/);
  await screen.findByText('Cetak ulang tiket dapur');
  // Asked only once the reprint button is in sight, since a search for something absent would also
  // pass before the dialog had opened.
  expect(screen.queryByText('Batalkan pesanan')).toBeNull();
  await press('Tutup');
  await press(/: Sudah diantar$/);
  await screen.findByText('Semua pesanan selesai');
  await waitFor(() => expect(statesOf()).toEqual(['served']));
});

test('options are read in the language of the board, also once they are paid', async () => {
  const terms = { is_required: false, selection_min: 0, selection_max: 2, display_order: 1 };
  const group = { name_localized: { 'id-ID': 'Gula', 'en-US': 'Sugar' }, ...terms };
  const { id: group_id } = shop.db.insert(modifierGroups, group);
  const name_localized = { 'id-ID': 'Tanpa gula', 'en-US': 'No sugar' };
  const { id } = shop.db.insert(modifiers, {
    group_id,
    name_localized,
    price_delta_minor: 0,
    display_order: 1,
  });
  // The line is written in English; its id leads to the option that has the Indonesian name as
  // well.
  const lines = [aLine({ open_name: 'Es Teh', modifiers: ['No sugar'], modifier_ids: [id] })];
  await cashier.post('/v1/sales', aSale(shop.outlet.id, { ...toKitchen, lines }));
  showBoard();
  await screen.findByText('Lunas');
  // `getByText` throws where nothing matches, so it needs no `expect`.
  screen.getByText(/Tanpa gula/);
});

test('without a connection the board goes on, and the kitchen’s own progress wins', async () => {
  await order('Soto');
  showBoard();
  await screen.findByRole('button', { name: /: Mulai buat$/ });
  // Hands back the function that restores the connection.
  const mend = cutConnection(server);
  await press(/: Mulai buat$/);
  await pressNext(/: Sudah siap$/);
  await screen.findByRole('button', { name: /: Sudah diantar$/ });
  // Two presses without a connection leave two steps waiting, while the board already offers the
  // third.
  await waitFor(() => expect(getLists().queue).toHaveLength(2));
  const [line] = shop.db.list(orderItems);
  // Meanwhile the kitchen gets further than either of the waiting steps.
  shop.db.update(orderItems, line!.id, { kitchen_state: 'served' });
  mend();
  await drain();
  await screen.findByRole('button', { name: /buka di kasir/ });
  // Both steps have left the queue without landing in quarantine, and the line hasn't fallen back
  // from `served` to `ready`.
  expect([getLists().queue, getLists().quarantine, statesOf()]).toEqual([[], [], ['served']]);
});

test('a forgotten order is cancelled with a reason and a manager’s PIN', async () => {
  await shop.staff('manager', { display_name: 'Maya' });
  await order('Soto');
  showBoard();
  await press(/^Lihat/);
  await press('Batalkan pesanan');
  await press('Meja batal / pindah');
  // The same label as two presses before: the first asked for a reason, this one confirms it.
  await press('Batalkan pesanan');
  fireEvent.click(await screen.findByText('Maya'));
  // Maya never signs in at this till; she is picked by name and types her PIN digit by digit.
  for (const digit of '1234') await press(digit);
  await press('Setujui');
  await screen.findByText('Pesanan dibatalkan');
  await screen.findByText('Semua pesanan selesai');
  expect(shop.db.list(orders)).toMatchObject([{ status: 'voided' }]);
  // The order has left the board for the list of the day, whose button carries the count.
  await press('Batal hari ini 1');
  await screen.findByText('Meja batal / pindah');
});

test.each(['somebody is asked why', 'a manager agrees'])(
  'an order that another till is paid for while %s isn’t cancelled any more',
  async (when) => {
    await shop.staff('manager', { display_name: 'Maya' });
    const { order_id } = (await order('Soto')).body;
    showBoard();
    await press(/^Lihat/);
    await press('Batalkan pesanan');
    await press('Meja batal / pindah');
    // The two cases stop at different points: one while the reasons are shown, the other once the
    // manager is picked but before the PIN is typed.
    const isAgreed = when === 'a manager agrees';
    if (isAgreed) {
      await press('Batalkan pesanan');
      fireEvent.click(await screen.findByText('Maya'));
    }
    // Its kitchen still cooks: what is paid is listed before the bill leaves the open ones.
    server.fail(/orders.active/, { delay: 1_000 });
    // Paid by a request of its own, as another till would do it, so this board learns of it only
    // from the server.
    const paid = aClose([aLine({ open_name: 'Soto' })]);
    expect((await cashier.post(`/v1/orders/${order_id}/close-and-pay`, paid)).status).toBe(200);
    await screen.findByText('Lunas');
    if (isAgreed) {
      for (const digit of '1234') await press(digit);
      await press('Setujui');
      // The manager can still finish typing, and is then told that the bill is closed; the
      // question for a reason goes away by itself.
      await screen.findByText('Bon ini sudah ditutup.');
    } else await waitFor(() => expect(screen.queryByText('Meja batal / pindah')).toBeNull());
    // In both cases the payment stands, and the order is closed instead of voided.
    expect(shop.db.get(orders, order_id).status).toBe('closed');
  },
);

test.each([0, 700])(
  'whoever called off the wrong order has it back from the notice, and later from the list, also where answers take %i ms',
  async (ms) => {
    await order('Soto');
    const { id, display_name: name } = (await shop.staff('manager', { display_name: 'Maya' })).user;
    // The manager takes over the till, so the cancellations below ask for nobody else's PIN.
    await signInWith({ id, userId: id, name, outletId: shop.outlet.id }, '1234');
    showBoard();
    await screen.findByRole('button', { name: /^Lihat/ });
    // Kept from before the spy, which has to reach the server through it and would otherwise call
    // itself.
    const ask = globalThis.fetch;
    vi.spyOn(globalThis, 'fetch').mockImplementation(async (...request) => {
      const answer = await ask(...request);
      // The server has already acted when this wait begins; only the till hears of it late.
      if (ms) await new Promise((resolve) => setTimeout(resolve, ms));
      return answer;
    });
    // Two rounds with the same order: the first takes the cancellation back from the notice, the
    // second from the list of the day.
    for (const back of ['Urungkan', 'Ternyata tidak batal']) {
      const [called] = shop.db.list(orders, { status: 'open' });
      await press(/^Lihat/);
      await press('Batalkan pesanan');
      await press('Salah input pesanan');
      await press('Batalkan pesanan');
      if (back === 'Urungkan') await screen.findByText('Pesanan dibatalkan');
      else {
        await press('Batal hari ini 1');
        // Until the answer comes, it lists the one that was called off first.
        await screen.findByText(new RegExp(`${called!.order_number}$`));
      }
      await press(back);
      await screen.findByText('Pesanannya berlaku lagi');
      // The second round ends in the list, so the way back to the board comes before looking for
      // its buttons.
      if (back !== 'Urungkan') await press(/^Semua/);
    }
    await screen.findByRole('button', { name: /: Mulai buat$/ });
    // After both rounds the order is open exactly once, neither lost nor doubled.
    expect(shop.db.list(orders, { status: 'open' })).toHaveLength(1);
  },
);

test('an order that ended with its shift says so in the words of the till', async () => {
  const { body } = await order('Soto');
  const counted = { client_event_id: randomUUID(), counted_cash: 200_000, closed_by_user_id: '' };
  // Closing the shift voids the order named here, and no reason is sent along.
  const end = { ...counted, void_tab_ids: [body.order_id] };
  expect((await shop.owner.post(`/v1/shifts/${cashier.shiftId}/close`, end)).status).toBe(200);
  showBoard();
  await press('Batal hari ini 1');
  // Nobody chose a reason for this one, so the list gives the end of the shift instead.
  await screen.findByText('Shift ditutup');
});
