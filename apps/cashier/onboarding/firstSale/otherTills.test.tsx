/*
 * Renders the guide and the tablet tip against a running till server, to check what a device
 * learns from outside: a sale on another till, the rental configuration and the other paired
 * devices. Each test opens a shop of its own and caches its outlet before rendering.
 */
import type { RentalConfig } from '@meradin/domain/rental/config';
import { act, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { expect, test, vi } from 'vitest';
import { aLine, aSale, openTill } from '../../../server/src/testing/bills';
import { refreshBestSellers } from '../../api/catalog/bestSellers';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { peekBoolPref, removePref } from '../../api/outlet/settingsPrefs';
import { saveCachedRentalConfig } from '../../api/rental/rentalConfig';
import { getCart, swapCart } from '../../cart/cartStore';
import type { PaidSale } from '../../payment/paidSale';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, openShop } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import type { DueBill } from '../../till/pay/dueBill';
import { endSale, showSale } from '../../till/pay/lastSale';
import { FirstSaleGuide } from './FirstSaleGuide';
import { startFirstSaleGuide } from './guideMark';
import { TabletTip } from './TabletTip';
import { TABLET_TIP_PREF } from './tabletTipRule';

const server = await startTillServer();

// The sale is posted straight to the server, past this till's own record of sales, so the
// refreshed best sellers have to be what ends the guide.
test('the first sale is no longer explained once another till has made it', async () => {
  const { shop } = await openShop(server);
  await saveCachedOutlets([shop.outlet]);
  // Has to follow the caching of the outlet, since it stores the current outlet's id as the mark.
  startFirstSaleGuide();
  renderInTill(<FirstSaleGuide />);
  screen.getByText('Penjualan pertama Anda');

  const latte = { name_localized: { 'id-ID': 'Latte' }, kind: 'simple', unit_price_minor: 28_000 };
  const { id: item_id } = (await shop.owner.post('/v1/items', latte)).body.item;
  const lines = [aLine({ item_id, is_open_item: false })];
  const sold = await (await openTill(shop)).post('/v1/sales', aSale(shop.outlet.id, { lines }));
  expect(sold.status).toBe(200);
  // The refresh updates a store that the mounted guide listens to, hence `act`.
  await act(() => refreshBestSellers(shop.outlet.id));
  await waitFor(() => expect(screen.queryByText('Penjualan pertama Anda')).toBeNull());
});

// Both cases share the business type, so only the `kind` of the rental category can change the
// word.
test.each([
  ['field', 'Unit'],
  ['billiard', 'Meja'],
])('a hall with a %s begins at the button that its till has', async (kind, word) => {
  const { shop } = await openShop(server);
  await saveCachedOutlets([{ ...shop.outlet, business_type: 'lapangan' }]);
  // At least one unit is needed, or the guide would show the ordinary steps instead of those of a
  // hall.
  await saveCachedRentalConfig({
    feature_enabled: true,
    units: [{ table_id: 'P1', outlet_id: shop.outlet.id, kelas_id: 'regular' }],
    kelas: [{ id: 'regular', category_id: 'first' }],
    categories: [{ id: 'first', kind }],
  } as unknown as RentalConfig);
  startFirstSaleGuide();
  renderInTill(<FirstSaleGuide />);
  screen.getByText(`Buka ${word}, pilih satu, lalu mulai waktunya.`);
});

test.each([
  ['phone', 1],
  ['tablet', 0],
] as const)(
  'an owner who sells with a phone beside another %s hears of tablets %i times',
  async (form_factor, times) => {
    // A window of phone size, because `TabletTip` renders nothing elsewhere.
    vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 390, height: 844, scale: 1, fontScale: 1 });
    // The first case leaves the mark set, which would keep the tip from being considered in the
    // second.
    removePref(TABLET_TIP_PREF);
    const { shop } = await openShop(server);
    await saveCachedOutlets([shop.outlet]);
    await shop.owner.post('/v1/devices/pair-self', { install_id: 'other', platform: 'android', form_factor });
    const session = enterAsOwner(anAccount(shop));
    renderInTill(
      <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
        <TabletTip />
      </SessionContext>,
    );
    // The sale has to end after rendering, as one that ended before mounting is ignored. The cart
    // is emptied first because lines in it count as busy.
    act(() => {
      swapCart({});
      showSale({ cart: getCart() } as DueBill, { tenders: [] } as unknown as PaidSale, String);
      endSale();
    });
    // The mark is set in both cases, so waiting for it proves that the list of tills was looked
    // at. Without this wait, the expected zero for a tablet would hold before anything had
    // happened.
    await waitFor(() => expect(peekBoolPref(TABLET_TIP_PREF, false)).toBe(true));
    await waitFor(() => expect(screen.queryAllByText('Bisa juga di tablet')).toHaveLength(times));
    // No store has the program.
    expect(screen.queryAllByText(/^Buka alamat yang sama di tablet/)).toHaveLength(times);
  },
);
