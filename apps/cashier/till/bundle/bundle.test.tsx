/*
 * Runs packages through the whole sell view, from the menu tile to the cart and the lines of the
 * bill. Each test starts with an empty cart and a small menu built in `beforeEach`, then taps by
 * accessible name and checks the order pane or the cart itself. `sellOnly` swaps the menu during a
 * test, to show what happens to a choice that is half made.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { getCart, swapCart } from '../../cart/cartStore';
import { getTotals } from '../../cart/useTotals';
import { buildCatalogMaps } from '../../catalog/catalogMaps';
import { catalogLoad } from '../../catalog/catalogStore';
import { projectCatalog } from '../../catalog/projectCatalog';
import { billLines } from '../../submit/billLines';
import { renderInTill } from '../../testing/renderInTill';
import { aMenuItem } from '../menuItem.fixture';
import { SellView } from '../SellView';

/**
 * Variants without a name of their own take the item's name as id, which is why options can name
 * `Croissant` as both variant and item.
 */
const size = (item_id: string, id = item_id, name?: string) => ({
  id,
  item_id,
  unit_price_minor: 0,
  ...(name && { name_localized: { 'id-ID': name } }),
});
/**
 * The position in the list becomes the display order, and an upcharge left out is 0.
 */
const options = (...of: [variant: string, item: string, upcharge?: number][]) =>
  of.map(([item_variant_id, item_id, upcharge_minor = 0], display_order) => ({
    id: `o-${item_variant_id}`,
    item_variant_id,
    item_id,
    upcharge_minor,
    display_order,
  }));
/**
 * Optional, with a minimum of 0, so the wishes of a latte start folded and the tests have to open
 * them first.
 */
const milk = {
  id: 'milk',
  name_localized: { 'id-ID': 'Susu' },
  display_order: 0,
  is_required: false,
  selection_min: 0,
  selection_max: 1,
  modifiers: [
    { id: 'oat', name_localized: { 'id-ID': 'Susu oat' }, price_delta_minor: 6_000, display_order: 0 },
  ],
};

/** As the menu comes anew after the owner has changed it. */
let sellOnly: (isOnSale: (name: string) => boolean) => void;
// The cart and the catalog live in stores outside the rendered view, so both are set anew for each
// test.
beforeEach(() => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  swapCart({});
  const plain = (name: string, more = {}) => aMenuItem(name, 20_000, { variants: [size(name)], ...more });
  const out = { temp_out_until: '2999-01-01T00:00:00.000Z' };
  const items = [
    plain('Cappuccino'),
    plain('Latte', {
      variants: [size('Latte', 's', 'Reguler'), size('Latte', 'l', 'Besar')],
      modifier_groups: [milk],
    }),
    plain('Croissant'),
    plain('Donat', out),
    aMenuItem('Paket Sarapan', 45_000, {
      kind: 'bundle',
      bundle_slots: [
        { id: 'drink', name: 'Minuman', min_pick: 1, max_pick: 1, display_order: 0 },
        { id: 'bread', name: 'Roti', min_pick: 1, max_pick: 1, display_order: 1 },
      ].map((slot, at) => ({
        ...slot,
        options: at
          ? options(['Croissant', 'Croissant'], ['Donat', 'Donat'])
          : options(['Cappuccino', 'Cappuccino'], ['l', 'Latte', 6_000]),
      })),
    }),
    aMenuItem('Paket Donat', 30_000, {
      kind: 'bundle',
      bundle_slots: [
        {
          id: 'cake',
          name: 'Kue',
          min_pick: 1,
          max_pick: 1,
          display_order: 0,
          options: options(['Donat', 'Donat']),
        },
      ],
    }),
  ];
  // Builds the catalog again from the same items, changing only `is_sellable`. `Donat` keeps its
  // `temp_out_until` and stays sold out even when everything is on sale.
  sellOnly = (isOnSale) => {
    const offered = items.map((item) => ({ ...item, is_sellable: isOnSale(item.id) }));
    catalogLoad.set({ status: 'ok', data: projectCatalog(buildCatalogMaps(offered, []), 'id-ID') });
  };
  // The menu has to be in the store before the first render. Later calls need `act`, because the
  // view is mounted by then.
  sellOnly(() => true);
  renderInTill(<SellView />);
});

const tap = (name: RegExp, role = 'button') => fireEvent.click(screen.getByRole(role, { name }));
const order = () => screen.getByTestId('order-pane').textContent;

test('a guest puts a package together, and the order shows one price for it', () => {
  tap(/^Paket Sarapan/);
  // The drink is still open: it has two options on offer and `min_pick` 1.
  expect(screen.getByRole('button', { name: /^Tambah/ }).getAttribute('aria-disabled')).toBe('true');
  // There is only one bread left, so nobody has to choose it.
  expect(screen.getByRole('radio', { name: 'Croissant' }).getAttribute('aria-checked')).toBe('true');
  tap(/^Latte — Besar, \+6.000/, 'radio');
  tap(/^Latte — Besar: Susu/);
  tap(/^Susu oat/, 'radio');
  // 45,000 for the package, 6,000 for the large latte and 6,000 for oat milk.
  tap(/^Tambah Rp 57.000/);
  expect(order()).toMatch(/Paket SarapanLatte — Besar \(Susu oat\)\s*Croissant.*57.000/);

  tap(/^Tambah satu/);
  const cart = getCart();
  // One more package raises the parts as well. The price is for one package, so it stays at 57,000
  // with a quantity of 2.
  expect(cart.order.map(({ qty, price }) => [qty, price])).toEqual([
    [2, 57_000],
    [2, 0],
    [2, 0],
  ]);
  const [whole, drink] = billLines(cart.order, getTotals());
  // The oat milk is named on the part, but its 6,000 is charged on the package, so the part goes
  // onto the bill at 0.
  expect(drink).toMatchObject({
    parent_local_id: whole!.local_id,
    bundle_slot_id: 'drink',
    item_variant_id: 'l',
    modifier_ids: ['oat'],
    unit_price_minor: 0,
  });
  // From 2 to 1 and from 1 to 0; the parts leave together with the package.
  tap(/^Kurangi satu/);
  tap(/^Kurangi satu/);
  expect(getCart().order).toEqual([]);
});

test('what is in a package changes within the order, with its price, and the rest of the line stays', () => {
  tap(/^Paket Sarapan/);
  tap(/^Latte — Besar, \+6.000/, 'radio');
  tap(/^Latte — Besar: Susu/);
  tap(/^Susu oat/, 'radio');
  tap(/^Tambah Rp 57.000/);
  tap(/^Tambah satu/);
  tap(/^Ubah Paket Sarapan/);
  // Ticked before the contents are opened, to show that changing the parts keeps what was said
  // about the line.
  tap(/^Tamu alergi/, 'checkbox');
  tap(/^Ganti isi paket/);
  expect(screen.getByRole('button', { name: /^Simpan Rp 57.000/ })).toBeTruthy();
  tap(/^Cappuccino/, 'radio');
  // Both extras of 6,000 go with the latte, so the price falls from 57,000 to 45,000.
  tap(/^Simpan Rp 45.000/);
  const { order: lines } = getCart();
  expect(lines.map(({ name, qty, price }) => [name, qty, price])).toEqual([
    ['Paket Sarapan', 2, 45_000],
    ['Cappuccino', 2, 0],
    ['Croissant', 2, 0],
  ]);
  expect(lines[0]!.allergy).toBe(true);
  // The new parts have to point to the package's id in the order, not to the one made for the new
  // result.
  expect(lines.slice(1).map(({ parentLocalId }) => parentLocalId)).toEqual([
    lines[0]!.localId,
    lines[0]!.localId,
  ]);
});

test('a package that can’t be filled says so instead of opening', () => {
  // Its only slot needs one pick and its only option is sold out, so it can't be completed.
  tap(/^Paket Donat.*Habis/);
  expect(screen.getByText(/Kue habis/)).toBeTruthy();
  expect(screen.queryByRole('radio')).toBeNull();
});

test('a package that is switched off while a guest chooses keeps their choice; a part that went is chosen anew', () => {
  tap(/^Paket Sarapan/);
  tap(/^Cappuccino/, 'radio');
  // Takes away the very part that was chosen, so the drink slot is unfilled again and adding is
  // blocked.
  act(() => sellOnly((id) => id !== 'Cappuccino'));
  expect(screen.getByRole('button', { name: /^Tambah/ }).getAttribute('aria-disabled')).toBe('true');
  tap(/^Latte — Besar/, 'radio');
  // Now the package itself goes off sale while its parts stay. The guest is told, but can still
  // finish at 45,000 plus 6,000 for the large latte.
  act(() => sellOnly((id) => id !== 'Paket Sarapan'));
  expect(screen.getByText(/baru saja tidak dijual lagi/)).toBeTruthy();
  tap(/^Tambah Rp 51.000/);
  expect(getCart().order.map(({ name }) => name)).toEqual(['Paket Sarapan', 'Latte — Besar', 'Croissant']);
});
