/*
 * Drives the discount band, the till's sheets and the hook that follows the cart against a server
 * that really runs. openOffers sets the stage for each test: a shop with its offers, somebody
 * signed in, an order of 100,000 and the discount sheet open. From there the tests press buttons,
 * or change the cart store directly, and read the outcome back from that store, the totals or the
 * screen. Server, cart store and open sheet live outside the rendered tree, so they are shared
 * between tests, and openOffers puts a fresh shop and order in place each time.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { promotionUses } from '../../../server/src/promo/promotionRows';
import { openTill } from '../../../server/src/testing/bills';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { refreshPromotions } from '../../api/promo/promotions';
import { fetchMeAccess } from '../../api/session/me';
import { changeCart, getCart, swapCart } from '../../cart/cartStore';
import { getTotals } from '../../cart/useTotals';
import { aCartLine } from '../../order/cartLine.fixture';
import { hydrateRolePermissions } from '../../session/permissions/rolePermissions';
import { SessionContext } from '../../session/SessionContext';
import { cutConnection, openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession } from '../../session/staffSession';
import { submitSale } from '../../submit/submitSale';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { closeSheet, openSheet } from '../sheets';
import { TillSheets } from '../TillSheets';
import { DiscountBand } from './DiscountBand';
import { usePromotionsFollowCart } from './usePromotionsFollowCart';

const server = await startTillServer();
// Which sheet is open is kept outside React, so one left open by a test would still be open in the
// next. The fixed size keeps the layout the same for all tests.
beforeEach(() => {
  closeSheet();
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
});

/**
 * Waits until a button matches and presses the last one in document order, since the band and an
 * open sheet can both show a button of the same name.
 */
const tap = async (name: string | RegExp) =>
  fireEvent.click((await screen.findAllByRole('button', { name })).at(-1)!);

/**
 * A hook runs only inside a component. Mounted beside the sheets, it reacts to what the tests do
 * to the cart store directly.
 */
function Followed() {
  usePromotionsFollowCart();
  return null;
}

/**
 * The offers have to exist on the server before refreshPromotions, because the till shows the ones
 * it has loaded. Anything a test creates later needs a refresh of its own.
 */
async function openOffers() {
  const { shop, person } = await openShop(server);
  await openTill(shop);
  await saveCachedOutlets([shop.outlet]);
  const offer = async (name: string, kind: string, value: object, more: object = {}) => {
    const names = { internal_name: name, name_localized: { 'id-ID': name } };
    return (await shop.owner.post('/v1/promotions', { ...names, kind, value, ...more })).body;
  };
  await offer('Hemat 10%', 'percent_off', { percent: 10 });
  // On the order of 100,000 this one is 50,000 short of its minimum, so it starts out of reach.
  await offer('Hemat 20.000', 'threshold_spend', { min_subtotal: 150_000, amount_minor: 20_000 });
  await offer(
    'Kode',
    'fixed_off',
    { amount_minor: 15_000 },
    { requires_coupon_code: true, coupon_code: 'KOPI15' },
  );
  // arePresetsFree holds only for an explicit false; a setting that is missing doesn't count.
  await shop.owner.patch('/v1/tenant', { manual_discount_includes_presets: false });
  await signInWith(person, '1234');
  await Promise.all([fetchMeAccess(), refreshPromotions()]);
  swapCart({ order: [aCartLine({ id: 'soup', name: 'Soto', price: 100_000 })] });
  const session = getStaffSession()!;
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
      <DiscountBand />
      <TillSheets />
      <Followed />
    </SessionContext>,
  );
  act(() => openSheet({ kind: 'discount' }));
  return { shop };
}

/**
 * Reads the store at each call, so waitFor can poll it until the total has settled.
 */
const due = () => getTotals().totalRounded;

test('one tap gives what the order can have, and the sale is booked with it', async () => {
  const { shop } = await openOffers();
  await screen.findByText('Kurang belanja Rp 50.000');
  screen.getByText('Pakai Hemat 10%?');
  // On an order of a platform the suggestion goes away, and it is back once the platform is
  // cleared.
  act(() => changeCart((cart) => ({ ...cart, platform: 'gofood' })));
  expect(screen.queryByText('Pakai Hemat 10%?')).toBeNull();
  act(() => changeCart((cart) => ({ ...cart, platform: null })));
  await tap(/^Hemat 10%/);
  // 10% of 100,000 is 10,000, which leaves 90,000.
  await waitFor(() => expect(due()).toBe(90_000));
  const outlet = shop.outlet;
  const sale = {
    cart: getCart(),
    totals: getTotals(),
    outlet,
    tenders: [{ method: 'cash', amount: 90_000 }],
  };
  const result = await submitSale(sale);
  // A queued sale reaches the server later. Without this wait the uses could be read before they
  // are booked.
  if (result.kind === 'queued') await result.late;
  expect(shop.db.list(promotionUses)).toMatchObject([{ discount_gross: 10_000 }]);

  // Without anything to take it from, the offer goes.
  act(() => changeCart((cart) => ({ ...cart, order: [aCartLine({ price: 0 })] })));
  // 10% of a line that costs 0 is nothing, and the offer leaves the cart without a tap.
  await waitFor(() => expect(getCart().promotions).toEqual([]));
});

test('an offer that goes says how much is missing', async () => {
  await openOffers();
  const soups = (price: number) => [aCartLine({ id: 'soup', name: 'Soto', price })];
  // Exactly 150,000 meets the minimum. At 149,000 it is missed by 1,000, the sum that the message
  // has to name.
  act(() => swapCart({ order: soups(150_000) }));
  await tap(/Hemat 20\.000/);
  await waitFor(() => expect(getCart().promotions).toHaveLength(1));
  act(() => changeCart((cart) => ({ ...cart, order: soups(149_000) })));
  await screen.findByText(/Hemat 20\.000 dilepas\. Kurang belanja Rp.1\.000/);
});

test('an offer for members asks who the guest is, and is given at once', async () => {
  const { shop } = await openOffers();
  const names = { internal_name: 'Untuk member', name_localized: { 'id-ID': 'Untuk member' } };
  const offer = { ...names, kind: 'fixed_off', value: { amount_minor: 12_000 }, requires_member: true };
  await shop.owner.post('/v1/promotions', offer);
  await shop.owner.post('/v1/customers', { name: 'Citra', phone: '081234567890' });
  // The offer was made after openOffers had loaded the others.
  await act(refreshPromotions);
  await tap('Untuk member, Khusus member');
  fireEvent.change(await screen.findByLabelText('Nama atau nomor HP'), { target: { value: 'citra' } });
  await tap('Pilih Citra');
  // Choosing the guest is enough, with no second tap on the offer: 100,000 less 12,000 is 88,000.
  await waitFor(() => expect(due()).toBe(88_000));
  expect(getCart().customer?.name).toBe('Citra');
});

test('a guest’s code opens its offer without a connection, in any spelling', async () => {
  await openOffers();
  // Cut only now, since signing in and loading the offers need the server. It is mended at the end
  // because the next test uses the same server.
  const mend = cutConnection(server);
  const field = await screen.findByLabelText('Kode promo');
  fireEvent.change(field, { target: { value: 'kopi51' } });
  await tap('Pakai');
  await screen.findByText(/^Kode promo ini tidak ada/);
  // Small letters and spaces around it still match KOPI15, and 15,000 off leaves 85,000.
  fireEvent.change(field, { target: { value: ' kopi15 ' } });
  await tap('Pakai');
  await waitFor(() => expect(due()).toBe(85_000));
  mend();
});

test('an offer that each may have once is for those who say who they are, and who hear that it is used up before they hear a total', async () => {
  const { shop } = await openOffers();
  const names = { internal_name: 'Sekali saja', name_localized: { 'id-ID': 'Sekali saja' } };
  const once = { ...names, kind: 'fixed_off', value: { amount_minor: 9_000 }, usage_limit_per_customer: 1 };
  const { id: promotion_id } = (await shop.owner.post('/v1/promotions', once)).body;
  const [citra, dewi] = await Promise.all(
    ['Citra', 'Dewi'].map(async (name, at) => {
      const about = { name, phone: `08123456789${at}` };
      return { id: (await shop.owner.post('/v1/customers', about)).body.id as string, name };
    }),
  );
  // Written straight into the server's table as a use from an earlier order, so Citra has had her
  // one time and Dewi has not.
  shop.db.insert(promotionUses, {
    promotion_id,
    order_id: 'before',
    order_item_id: 'before',
    customer_id: citra!.id,
    units: 1,
    free: false,
    discount_net: 9_000,
    discount_gross: 9_000,
    created_at: new Date().toISOString(),
  });
  await act(refreshPromotions);
  // The offer never asked for members. The limit per customer alone makes it one, as uses can't be
  // counted for a guest without a name.
  await screen.findByRole('button', { name: /^Sekali saja.*Khusus member/ });
  act(() => changeCart((cart) => ({ ...cart, customer: citra! })));
  await screen.findByText('Member ini sudah memakainya');
  act(() => changeCart((cart) => ({ ...cart, customer: dewi! })));
  await screen.findByRole('button', { name: /^Sekali saja/ });
});

test('while people only play, the pad says why it takes no digits', async () => {
  await openOffers();
  expect(screen.queryByText('Waktu main tidak termasuk')).toBeNull();
  // An empty order counts as only time, because time that is still running has no line yet.
  // Further down the same text is expected for an order with nothing but a time line.
  act(() => changeCart((cart) => ({ ...cart, order: [] })));
  await screen.findByText('Waktu main tidak termasuk');
  act(() => changeCart((cart) => ({ ...cart, order: [aCartLine({ lineKind: 'time', price: 50_000 })] })));
  await screen.findByText('Waktu main tidak termasuk');
});

test('whoever may give no discounts gives the offers of the business, and nothing else', async () => {
  const { shop } = await openOffers();
  const change = { role: 'cashier', capability: 'sales.discount.manual', mode: 'deny' };
  await shop.owner.patch('/v1/role-permissions', { changes: [change] });
  await act(hydrateRolePermissions);
  // The part for typed discounts has to be gone first, which shows that the new permissions have
  // arrived.
  await waitFor(() => expect(screen.queryByText('Diskon lain')).toBeNull());
  await tap(/^Hemat 10%/);
  await waitFor(() => expect(due()).toBe(90_000));
  // Giving the offer closed the sheet. This tap is on the button that shows the 10,000 off, and
  // the next one takes the offer back, so the total is 100,000 again.
  await tap(/Hemat 10%.*10\.000/);
  await tap(/^Hemat 10%/);
  await waitFor(() => expect(due()).toBe(100_000));
  // Somebody else has given a discount, which isn't theirs to end.
  const discount = { amount: 30_000, reason: 'Karyawan' };
  act(() => changeCart((cart) => ({ ...cart, discount })));
  act(() => openSheet({ kind: 'discount' }));
  await tap(/^Hemat 10%/);
  await screen.findByText(/^Bon ini sudah dapat diskon\./);
  // The refusal leaves both sides as they were: the discount stays and the offer isn't added.
  expect(getCart()).toMatchObject({ discount, promotions: [] });
  act(() => changeCart((cart) => ({ ...cart, discount: null })));
  // Once all of them have ended, nothing is left to open.
  screen.getByTestId('order-discount-open');
  // A day is 86,400,000 milliseconds. Every offer of the shop is ended, the one with a code
  // included, as a single one left would keep the button.
  const yesterday = new Date(Date.now() - 86_400_000).toISOString();
  for (const { id } of (await shop.owner.get('/v1/promotions')).body.promotions)
    expect((await shop.owner.patch(`/v1/promotions/${id}`, { valid_to: yesterday })).status).toBe(200);
  await act(refreshPromotions);
  expect(screen.queryByTestId('order-discount-open')).toBeNull();
});

test('of what two joined bills brought along, each is taken off by itself', async () => {
  await openOffers();
  const discount = { amount: 5_000, reason: 'Tetangga' };
  await tap(/^Hemat 10%/);
  await waitFor(() => expect(getCart().promotions).toHaveLength(1));
  // Taken from the cart after a real tap, so that the offer carries the definition the till has
  // loaded.
  const { promotions } = getCart();
  // Each pair is the button to press and what must be left in the cart afterwards.
  for (const [name, left] of [
    [/^Hemat 10%/, { discount, promotions: [] }],
    ['Hapus diskon', { discount: null, promotions }],
  ] as const) {
    // Both are put back and the sheet is opened again for each round, since the round before took
    // one of them off and closed the sheet.
    act(() => changeCart((cart) => ({ ...cart, discount, promotions })));
    act(() => openSheet({ kind: 'discount' }));
    await tap(name);
    await waitFor(() => expect(getCart()).toMatchObject(left));
  }
});
