/*
 * Checks what a tile says about stock, taking levels through snapshotOf, tileStockOf and
 * tileStockText to the Indonesian text. The first table covers counts, sizes, weights and recipes,
 * the second the bill that is open, the third pre-orders. The outlet is a shared mock whose
 * modules the third table sets for each case.
 */
import { aLevel, levelsOf } from '@meradin/domain/stock/sizeLevel.fixture';
import { snapshotOf } from '@meradin/domain/stock/stockSnapshot';
import { expect, test, vi } from 'vitest';
import { translate } from '../../i18n/translate';
import { tileStockOf, tileStockText } from './tileStock';

/**
 * Vitest moves vi.mock above the imports, so the object that its factory uses has to be hoisted as
 * well.
 */
const outlet = vi.hoisted(() => ({ vertical: 'retail', modules: [] as string[] }));
vi.mock('../../api/outlet/useTillOutlet', () => ({ getTillOutlet: () => outlet }));

const min = { reorder_threshold: 5 };
/**
 * At 2.8 kg this is below its minimum of 3.5, and the tile names the 2 pieces instead of the
 * weight.
 */
const CHICKENS = { reorder_threshold: 3.5, piece_unit_label: 'ekor', base_unit_label: 'kg' };
const held = (qty: string) => ({ held_in_open_bills: { qty } });

// Sizes counted on their own add up: 2 and 3 say 5. Sizes made from the same milk don't: two small
// ones or one large one say 2, not 3. Three portions show without any minimum set, because dishes
// have a built-in one of five.
test.each([
  ['plenty', [aLevel({ ...min, quantity: 48 })], {}, 'Sisa 48'],
  ['what nobody has counted', levelsOf(null), {}, 'Belum dihitung'],
  [
    'few, with a minimum for all sizes together',
    levelsOf(2, 3).map((size) => ({ ...size, ...min })),
    {},
    'Sisa 5',
  ],
  ['one left that no bill holds', [aLevel({ ...min, quantity: 4, ...held('3') })], {}, 'Sisa 1'],
  ['only what other bills hold', [aLevel({ quantity: 3, ...held('3') })], {}, 'Stok 0 · 3 di bon lain'],
  [
    'only what customers have ordered',
    [aLevel({ quantity: 2, ...held('2'), reserved_for_preorders: { qty: '2' } })],
    {},
    'Stok 0 · 2 untuk pre-order',
  ],
  ['none', [aLevel({ quantity: -1 })], {}, 'Stok 0'],
  ['no small ones', levelsOf(0, 9), {}, 'Stok 0: S'],
  ['no medium ones, and large ones that nobody has counted', levelsOf(9, 0, null), {}, 'Stok 0: M'],
  [
    'milk for two, and a large one without a recipe',
    levelsOf(2, null).map((size) => ({ ...size, is_derived: true })),
    { isInventoryTracked: false },
    'Sisa 2',
  ],
  [
    'milk for two small ones or a large one',
    levelsOf(2, 1).map((size) => ({ ...size, is_derived: true })),
    { isInventoryTracked: false },
    'Sisa 2',
  ],
  ['none, as far as anybody has counted', levelsOf(0, null), {}, 'Belum dihitung'],
  [
    'beans by weight',
    [aLevel({ quantity: 1800, reorder_threshold: 2000 })],
    { kind: 'weight' },
    'Sisa 1,8 kg',
  ],
  [
    'the last chickens',
    [aLevel({ ...CHICKENS, quantity: 2.8, pieces: '2' })],
    { kind: 'weight' },
    'Sisa 2 ekor',
  ],
  ['the last beans', [aLevel({ quantity: 3, is_derived: true })], { isInventoryTracked: false }, 'Sisa 3'],
  [
    'beans that nobody counts',
    [aLevel({ quantity: 0, is_derived: true, limited_by_unstocked: true })],
    { isInventoryTracked: false },
    '',
  ],
  ['nothing that is counted', [aLevel({ quantity: 0 })], { isInventoryTracked: false }, ''],
])('a tile of %s', (_what, levels, product, text) => {
  // The default comes before the spread, so a case can switch tracking off.
  const stock = tileStockOf({ isInventoryTracked: true, ...product }, snapshotOf(levels));
  // The language goes between the key and its values, hence the small wrapper. No case here may
  // switch the tile off, not even a count of -1.
  expect([tileStockText((...of) => translate(of[0], 'ID', of[1]), stock), stock.off]).toEqual([text, false]);
});

test.each([
  [0, 'Stok 0 · 3 di bon lain'],
  [2, 'Stok 0 · 1 di bon lain'],
  [3, 'Stok 0 · 3 di bon ini'],
])('with %i of the last three on the bill that is open, the tile says "%s"', (here, text) => {
  // All three on hand are held, so none is free. With two of them on this bill, 3 - 2 leaves 1
  // elsewhere; with all three here, the text names this bill instead.
  const stock = tileStockOf(
    { isInventoryTracked: true },
    snapshotOf([aLevel({ quantity: 3, ...held('3') })]),
  );
  expect(tileStockText((...of) => translate(of[0], 'ID', of[1]), stock, here)).toBe(text);
});

// Pre-order shows only where something is out: 3 and 9 simply say 12. What can't be filled is off
// before pre-orders are looked at, so it says "Habis" even with the module on.
test.each([
  [['pre_order'], [aLevel({ quantity: 0 })], {}, 'Pre-order'],
  [['pre_order'], levelsOf(0, 9), {}, 'Pre-order: S'],
  [['pre_order'], levelsOf(3, 9), {}, 'Sisa 12'],
  [['pre_order'], [aLevel({ quantity: 0 })], { cantFill: true as const }, 'Habis'],
  [[], [aLevel({ quantity: 0 })], {}, 'Stok 0'],
])('with %j on, what customers can order says so once it is out', (modules, levels, more, text) => {
  // Set in each case because the object is shared; otherwise the last case, which needs no
  // modules, would still see pre_order.
  outlet.modules = modules;
  const stock = tileStockOf({ isInventoryTracked: true, preorder: true, ...more }, snapshotOf(levels));
  expect(tileStockText((...of) => translate(of[0], 'ID', of[1]), stock)).toBe(text);
});
