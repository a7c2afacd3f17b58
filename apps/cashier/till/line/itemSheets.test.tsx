/*
 * Drives the sheets for weighing, sizes and options through the whole selling view: a tap on a
 * menu tile opens a sheet, keys and radios fill it, and its button adds or saves the line. Many
 * button names carry the expected amount, so finding the button is itself the check of the price.
 * Every test starts with an empty cart and the same small catalog, and the outcome is read from
 * the order pane or from the cart.
 */
import type { ModifierGroup } from '@meradin/wire/catalog/items';
import { fireEvent, screen } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { getCart, swapCart } from '../../cart/cartStore';
import { buildCatalogMaps } from '../../catalog/catalogMaps';
import { catalogLoad } from '../../catalog/catalogStore';
import { projectCatalog } from '../../catalog/projectCatalog';
import { readText } from '../../testing/readText';
import { renderInTill } from '../../testing/renderInTill';
import { aMenuItem } from '../menuItem.fixture';
import { SellView } from '../SellView';

/**
 * Exactly one option has to be taken, and names double as ids. A caller that wants the group
 * optional overrides those fields.
 */
const group = (name: string, options: [name: string, price: number][]): ModifierGroup => ({
  id: name,
  name_localized: { 'id-ID': name },
  is_required: true,
  selection_min: 1,
  selection_max: 1,
  display_order: 0,
  modifiers: options.map(([option, price_delta_minor], display_order) => ({
    id: option,
    name_localized: { 'id-ID': option },
    price_delta_minor,
    display_order,
  })),
});
/**
 * Only the large size has a minimum of its own, 4; the small one falls back to the 3 of the item.
 */
const sizes = [
  { id: 's', item_id: 'Risoles', name_localized: { 'id-ID': 'Kecil' }, unit_price_minor: 4_000 },
  {
    id: 'l',
    item_id: 'Risoles',
    name_localized: { 'id-ID': 'Besar' },
    unit_price_minor: 6_000,
    min_order_qty: 4,
  },
];
/**
 * From five on, one costs 9,000 instead of 10,000.
 */
const tier = { id: 't', item_variant_id: 'only', min_qty: 5, unit_price_minor: 9_000, is_active: true };

beforeEach(() => {
  // Well above the 760 from which the weight sheet puts pad and choices side by side.
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  // The cart outlives a single test, so what the last one ordered has to go.
  swapCart({});
  const items = [
    aMenuItem('Gurame', 12_000, {
      kind: 'weight',
      weight_unit_label: 'ons',
      modifier_groups: [
        group('Masak', [
          ['Goreng', 0],
          ['Bakar', 5_000],
        ]),
      ],
    }),
    aMenuItem('Ayam', 68_000, {
      kind: 'weight',
      weight_unit_label: 'kg',
      dual_unit: { label: 'ekor', ask_at_sale: true },
    }),
    aMenuItem('Cuci Setrika', 9_000, {
      price_basis: 'per_kg',
      min_charge_scope: 'nota',
      modifier_groups: [{ ...group('Waktu', [['Ekspres', 4_000]]), is_required: false, selection_min: 0 }],
    }),
    aMenuItem('Americano', 20_000, {
      modifier_groups: [{ ...group('Shot', [['Espresso', 5_000]]), allow_quantity: true }],
    }),
    aMenuItem('Risoles', 4_000, { min_order_qty: 3, variants: sizes }),
    aMenuItem('Kue Sus', 10_000, {
      sole_variant_id: 'only',
      qty_price_tiers: [tier],
      modifier_groups: [group('Isi', [['Vla', 0]]), group('Kosong', [])],
    }),
  ];
  // Set before rendering, so that the view finds its catalog loaded.
  catalogLoad.set({ status: 'ok', data: projectCatalog(buildCatalogMaps(items, []), 'id-ID') });
  renderInTill(<SellView />);
});

/**
 * `getByRole` throws on no match and on several, so a tap also checks that the name is there once.
 * That is why the patterns are anchored.
 */
const tap = (name: RegExp) => fireEvent.click(screen.getByRole('button', { name }));
const type = (...keys: string[]) => {
  for (const key of keys) tap(new RegExp(`^${key}$`));
};
const order = () => readText(screen.getByTestId('order-pane'));

test('a fish is weighed, grilled once, and weighed again', () => {
  tap(/^Gurame, Rp 12.000\/ons/);
  type('2', 'Koma', '5');
  // The weight is typed already; the missing option alone keeps the button disabled, and its label
  // names the group.
  expect(screen.getByRole('button', { name: 'Pilih Masak dulu' }).getAttribute('aria-disabled')).toBe('true');
  fireEvent.click(screen.getByRole('radio', { name: /^Bakar/ }));
  // 2.5 × 12,000 = 30,000, and 5,000 once for the grilling.
  tap(/^Tambah Rp 35.000/);
  expect(order()).toMatch(/2,5 ons.*Bakar \+5.000.*TotalRp 35.000/);

  tap(/^Ubah Gurame/);
  // The first key replaces the old weight: it becomes 3, not 2,53. With the grilling that is
  // 36,000 + 5,000 = 41,000.
  type('3');
  tap(/^Simpan Rp 41.000/);
  expect(order()).toMatch(/3 ons.*TotalRp 41.000/);
  expect(getCart().order).toHaveLength(1);
});

test('chickens are weighed and counted in one go, and counted again', () => {
  tap(/^Ayam, /);
  type('3');
  // The quick counts appear only after this tap, so the name can mean nothing but the figure
  // itself.
  tap(/^1 ekor$/);
  // Typed over the offered 1, and the leading zero drops out: two pieces.
  type('0', '2');
  // 3 × 68,000: the number of pieces doesn't change the price.
  tap(/^Tambah Rp 204.000/);
  expect(order()).toMatch(/3 kg.*Ayam — 2 ekor/);
  tap(/^Ubah Ayam/);
  // The first tap moves the keys to the pieces, the second takes the quick count of 3.
  tap(/^2 ekor$/);
  tap(/^3 ekor$/);
  tap(/^Simpan Rp 204.000/);
  expect(getCart().order).toMatchObject([{ qty: 3, pieces: 3, name: 'Ayam — 3 ekor' }]);
});

test('a wash that weighs less than was typed is one bag still, and of several only the last is typed anew', () => {
  // A single bag is read as its grams, several as the list of theirs.
  const bags = () => getCart().order.map(({ weighed }) => weighed?.bags ?? weighed?.measuredGrams);
  tap(/^Cuci Setrika, /);
  type('4');
  tap(/^Tambah Rp 36.000/);
  tap(/^Ubah Cuci Setrika/);
  type('3', 'Koma', '5');
  // 3.5 × 9,000 = 31,500.
  tap(/^Simpan Rp 31.500/);
  expect(bags()).toEqual([3_500]);

  tap(/^Ubah Cuci Setrika/);
  tap(/^Kantong lain/);
  type('2');
  // The second bag makes it 5.5 kg, so 49,500.
  tap(/^Simpan Rp 49.500/);
  tap(/^Ubah Cuci Setrika/);
  type('1');
  // Only the last bag changes, from 2 to 1: 4.5 × 9,000 = 40,500.
  tap(/^Simpan Rp 40.500/);
  expect(bags()).toEqual([[3_500, 1_000]]);
  tap(/^Ubah Cuci Setrika/);
  fireEvent.click(screen.getByRole('radio', { name: 'Ekspres, +4.000/kg' }));
  // This option is paid per kilogram, unlike the grilling: 4.5 × (9,000 + 4,000) = 58,500.
  tap(/^Simpan Rp 58.500/);
});

test('a second shot is paid, and the kitchen reads of it and of an allergy', () => {
  tap(/^Americano, /);
  fireEvent.click(screen.getByRole('checkbox', { name: 'Tamu alergi' }));
  fireEvent.click(screen.getByRole('radio', { name: /^Espresso/ }));
  // There are several such buttons; the first one raises the shots, not the cups: 20,000 + 2 ×
  // 5,000.
  fireEvent.click(screen.getAllByRole('button', { name: 'Tambah satu' })[0]!);
  tap(/^Tambah Rp 30.000/);
  expect(order()).toMatch(/2× Espresso \+10.000.*Tamu alergi/);
  expect(getCart().order).toMatchObject([{ modifiers: ['2× Espresso'], price: 30_000, allergy: true }]);
});

test('who wants it for an amount gets as much as that buys, with the grilling paid', () => {
  tap(/^Gurame, /);
  fireEvent.click(screen.getByRole('radio', { name: /^Bakar/ }));
  fireEvent.click(screen.getByRole('tab', { name: 'Sesuai uang' }));
  type('5', '0', '000');
  tap(/^Tambah Rp 50.000/);
  // The grilling comes off first: (50,000 - 5,000) / 12,000 = 3.75.
  expect(order()).toContain('3,75 ons');
});

test('what is sold from a number on begins with it, and says when there are too few', () => {
  tap(/^Risoles, /);
  tap(/^Kecil/);
  tap(/^Risoles, /);
  tap(/^Besar/);
  expect(getCart().order.map(({ qty }) => qty)).toEqual([3, 4]);
  // Takes the small ones from 3 to 2, one below their minimum.
  fireEvent.click(screen.getAllByRole('button', { name: 'Kurangi satu' })[0]!);
  expect(order()).toContain('Kurang 1 lagi');
});

test('guests who change their mind get another size, some of them or all', () => {
  tap(/^Risoles, /);
  tap(/^Kecil/);
  tap(/^Ubah Risoles — Kecil/);
  fireEvent.click(screen.getByRole('radio', { name: /^Besar/ }));
  // Stands without an `expect`, as it throws when the name is missing: all three in the large size
  // are 3 × 6,000.
  screen.getByRole('button', { name: 'Simpan Rp 18.000' });
  // Splits one off with the new size and leaves the other two as they were.
  tap(/^Pisahkan 1/);
  const bought = () => getCart().order.map(({ qty, name, price }) => [qty, name, price]);
  expect(bought()).toEqual([
    [2, 'Risoles — Kecil', 4_000],
    [1, 'Risoles — Besar', 6_000],
  ]);
  tap(/^Ubah Risoles — Kecil/);
  fireEvent.click(screen.getByRole('radio', { name: /^Besar/ }));
  tap(/^Simpan Rp 12.000/);
  expect(bought()[0]).toEqual([2, 'Risoles — Besar', 6_000]);
});

test('the sheet names the price that the quantity earns, and a group without options asks nothing', () => {
  tap(/^Kue Sus, /);
  // Starts at one, so four taps make five and reach the tier: 5 × 9,000 = 45,000.
  for (let more = 0; more < 4; more++) tap(/^Tambah satu$/);
  screen.getByRole('button', { name: /^Tambah Rp 45.000/ });
  // Choosing the last missing option puts the line into the order without a tap on the button. The
  // required but empty group must not hold it back.
  fireEvent.click(screen.getByRole('radio', { name: /^Vla/ }));
  expect(order()).toContain('TotalRp 45.000');

  // One fewer doesn't earn it.
  tap(/^Ubah Kue Sus/);
  tap(/^Pisahkan 1/);
  expect(order()).not.toContain('TotalRp 45.000');
  screen.getByText(/tidak berlaku lagi/);
  // Undoing has to bring back the earned price together with the quantity.
  tap(/^Urungkan/);
  expect(order()).toContain('TotalRp 45.000');
});
