/*
 * Lets things leave the menu before they are paid for, and checks that their price, taxes and
 * options last until payment. `openCounter` sets up a shop with one item, signs somebody in and
 * hands back `readMenu` and `pay`. The tests order something, change or delete it on the server,
 * call `readMenu` so that the till notices, and then `pay`. Cart and sheet live outside the tests,
 * so both are reset before each one.
 */
import { fireEvent, screen } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { orderItems, orders, payments } from '../../../server/src/bills/rows';
import {
  addItem,
  changeItem,
  itemModifierGroups,
  modifierGroups,
} from '../../../server/src/catalog/itemRows';
import { tenants } from '../../../server/src/core/identity';
import { aLine, anOrder, openTill } from '../../../server/src/testing/bills';
import { fetchActiveTabs } from '../../api/bills/tabsCache';
import { invalidateItemsCache } from '../../api/catalog/items';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { fetchMeAccess } from '../../api/session/me';
import { resumeTab } from '../../bills/resumeTab';
import { addItem as order } from '../../cart/addItem';
import { emptyCart } from '../../cart/cart';
import { getCart, swapCart } from '../../cart/cartStore';
import { refreshCatalog } from '../../catalog/catalogStore';
import { getCatalog } from '../../catalog/useCatalog';
import { SessionContext } from '../../session/SessionContext';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { readDueBill } from '../pay/dueBill';
import { PaidSale } from '../pay/PaidSale';
import { closeSheet, openSheet } from '../sheets';
import { TillSheets } from '../TillSheets';

const server = await startTillServer();
beforeEach(() => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  closeSheet();
  swapCart(emptyCart);
});

/**
 * Waits until the button is there, then clicks once. A payment that needed a second press would
 * therefore never reach "Lunas" in `pay`.
 */
const press = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }));

type Fields = Partial<Parameters<typeof addItem>[1]>;

/** Sells one thing, whose price holds no tax. Guests pay in steps of Rp 500. */
async function openCounter(outlet: Parameters<typeof openShop>[1], fields: Fields) {
  const { shop, person } = await openShop(server, outlet);
  const { db } = shop;
  db.update(tenants, db.first(tenants, {})!.id, { cash_rounding_step: 500 });
  const item = addItem(db, {
    kind: 'menu_item',
    name_localized: { 'id-ID': 'Susu' },
    unit_price_minor: 26_000,
    is_sellable: true,
    tax_inclusive_override: false,
    ...fields,
  });
  await saveCachedOutlets([shop.outlet]);
  await openTill(shop);
  await signInWith(person, '1234');
  await fetchMeAccess();
  // The cached items have to go first, or the refresh could hand back the menu from before the
  // change.
  const readMenu = () => {
    invalidateItemsCache();
    return refreshCatalog();
  };
  await readMenu();
  return {
    shop,
    item,
    readMenu,
    async pay() {
      // The bill is read at this moment, so the order has to be in place and the menu read again
      // before `pay` is called.
      openSheet({ kind: 'pay', bill: (await readDueBill())! });
      renderInTill(
        <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
          <TillSheets />
          <PaidSale width={480} />
        </SessionContext>,
      );
      await press('Uang pas');
      await press('Terima pembayaran');
      await screen.findByText('Lunas');
      // The status comes first, then the amount of each payment. Comparing with two entries thus
      // also proves that there was just one payment.
      return [db.first(orders, {})?.status, ...db.list(payments).map(({ amount }) => amount)];
    },
  };
}

const cafe = { pb1_rate: '10' };
const kiosk = { vertical: 'retail', ppn_rate: '11' } as const;
const offSale = { is_sellable: false };
const removed = { archived_at: '2026-01-01T00:00:00.000Z' };

// In the cafe 26,000 plus 10% is 28,600, which becomes 28,500 in steps of 500. The eggs are exempt
// from the 11%, so 28,000 stays as it is.
test.each([
  ['a milk that is off sale', cafe, {}, offSale, 28_500],
  ['a milk that was removed', cafe, {}, removed, 28_500],
  ['eggs without VAT', kiosk, { unit_price_minor: 28_000, apply_ppn: false }, removed, 28_000],
])('a bill with %s is paid at the first press, with its taxes', async (_, outlet, fields, change, due) => {
  const { shop, item, readMenu, pay } = await openCounter(outlet, fields);
  const line = { item_id: item.id, is_open_item: false, unit_price_minor: item.unit_price_minor };
  // Ordered while the item is still on sale. The change and the new menu come after it, so the tab
  // is resumed when the menu has already moved on.
  await shop.owner.post('/v1/orders', anOrder(shop.outlet.id, { lines: [aLine(line)] }));
  changeItem(shop.db, item.id, change);
  await readMenu();
  resumeTab((await fetchActiveTabs(shop.outlet.id))[0]!);
  expect(await pay()).toEqual(['closed', due]);
});

test('bread that was removed while it lay in a cart keeps its price and its taxes', async () => {
  const { shop, item, readMenu, pay } = await openCounter(cafe, { unit_price_minor: 24_000 });
  // This is the cart's `addItem`, imported as `order` because the server's row helper has the same
  // name. The line exists only on the till when the item is removed.
  order(getCatalog().itemsById.get(item.id)!, {});
  changeItem(shop.db, item.id, removed);
  await readMenu();
  // 24,000 plus 10% is 26,400, and the nearest step of 500 is 26,500: here rounding goes up, where
  // 28,600 went down.
  expect(await pay()).toEqual(['closed', 26_500]);
});

test('a latte keeps its soy milk, though the owner has deleted it, until the cashier takes it off', async () => {
  const { shop, item, readMenu, pay } = await openCounter({}, { unit_price_minor: 28_000 });
  const { db, owner } = shop;
  // Exactly one option has to be chosen, which is why the line can't be saved once its only choice
  // is taken off.
  const about = { is_required: true, selection_min: 1, selection_max: 1, display_order: 0 };
  const group = db.insert(modifierGroups, { name_localized: { 'id-ID': 'Susu' }, ...about });
  db.insert(itemModifierGroups, { item_id: item.id, group_id: group.id });
  const path = `/v1/modifier-groups/${group.id}/modifiers`;
  const addOption = async (name: string, price_delta_minor: number) =>
    (await owner.post(path, { name_localized: { 'id-ID': name }, price_delta_minor })).body.id;
  // Added one after the other; only the id of the second is needed, since the first is there as
  // the alternative that remains.
  const [, soy] = [await addOption('Susu sapi', 0), await addOption('Susu kedelai', 4_000)];
  await readMenu();
  order(getCatalog().itemsById.get(item.id)!, { selection: { [group.id]: [soy] } });
  await owner.delete(`/v1/modifiers/${soy}`);
  await readMenu();

  // Opens the sheet on the first line of the cart. Each render has to be unmounted before the
  // next, or the queries on `screen` would find two sheets.
  const edit = () => {
    openSheet({ kind: 'line', lineId: getCart().order[0]!.id });
    return renderInTill(<TillSheets />);
  };
  const sheet = edit();
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'Hangat' } });
  await press(/^Simpan/);
  // 28,000 for the latte and 4,000 for the deleted soy milk: saving a note must not drop the
  // option or its price.
  expect(getCart().order).toMatchObject([{ price: 32_000, modifiers: ['Susu kedelai'], note: 'Hangat' }]);
  sheet.unmount();

  const again = edit();
  fireEvent.click(screen.getByRole('checkbox', { name: 'Susu kedelai, +4.000' }));
  // Something has to take its place.
  expect(screen.getByRole('button', { name: /^Simpan/ })).toHaveProperty('disabled', true);
  // Closed without saving, so the cart still holds the soy milk and the payment below is 32,000,
  // not 28,000.
  again.unmount();

  expect(await pay()).toEqual(['closed', 32_000]);
  expect(db.list(orderItems)).toMatchObject([{ modifiers: ['Susu kedelai'], note: 'Hangat' }]);
});
