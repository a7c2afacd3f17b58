/*
 * Checks how the server's levels become snapshots by item, how a new set of levels renews only the
 * items it touches, and how open bills are taken off what is free. Several tests compare by
 * identity, not just by content, because an unchanged item or map has to remain the same object.
 */
import { expect, test } from 'vitest';
import {
  afterOpenBills,
  heldShown,
  leftZeroByOpenBills,
  ownBillLines,
  snapshotAfterOpenBills,
} from './openBills.ts';
import { aLevel, levelsOf } from './sizeLevel.fixture.ts';
import {
  countNeverCounted,
  levelsToStockMap,
  type SizeLevel,
  snapshotOf,
  stockMapAfter,
} from './stockSnapshot.ts';

test('sizes add up to their item', () => {
  const [small, large] = levelsOf(0.1, 0.2);
  // Teh has no finite quantity, so its level is skipped and the item is missing from the map. Only
  // the small size has a minimum of its own, and the large one tells the last movement.
  const stock = levelsToStockMap([
    {
      ...small!,
      reorder_threshold: 5,
      variant_min_stock: 2,
      preorder_demand: { qty: '3' },
      reserved_for_preorders: { qty: '1' },
    },
    aLevel({ item_id: 'teh', item_name: 'Teh', quantity: Number.NaN }),
    { ...large!, last_movement_at: '2026-01-01T00:00:00.000Z' },
    aLevel({ item_id: 'roti', item_name: 'Roti', never_counted: true }),
  ]);
  expect([...stock.keys()]).toEqual(['kopi', 'roti']);
  // In floating point 0.1 + 0.2 is slightly more than 0.3; `sum` rounds to six decimals, which
  // makes this exact.
  expect(stock.get('kopi')).toEqual({
    itemName: 'Kopi',
    quantity: 0.3,
    byVariant: new Map([
      ['s', 0.1],
      ['m', 0.2],
    ]),
    variantNames: new Map([
      ['s', 'S'],
      ['m', 'M'],
    ]),
    reorderThreshold: 5,
    variantMinimums: new Map([['s', 2]]),
    neverMoved: false,
    lastMovedAt: '2026-01-01T00:00:00.000Z',
    putAside: new Map([['s', 1]]),
    keptForOrders: 1,
    ordered: new Map([['s', { wanted: 3, kept: 1 }]]),
  });
  expect(countNeverCounted(stock)).toBe(1);
});

// Levels are compared by reference, so each change passes on the very objects it leaves alone.
// From another outlet even a size with the same id is a new object, and items that are gone count
// as touched.
test.each([
  ['nothing', (levels: SizeLevel[]) => levels, []],
  ['one sold', ([a, b, ...more]: SizeLevel[]) => [a!, { ...b!, quantity: '1' }, ...more], ['kopi']],
  ['one that is gone', ([a, b, , d]: SizeLevel[]) => [a!, b!, d!], ['teh']],
  ['one that is new', (levels: SizeLevel[]) => [...levels, aLevel({ item_id: 'es' })], ['es']],
  ['another outlet', () => levelsOf(9), ['kopi', 'teh', 'roti']],
])('after %s only what it touches is made anew', (_, change, touched) => {
  // Each item needs its own size id, as the walk over old and new levels pairs them by it. If teh
  // and roti shared one, dropping teh would pair its old level with roti's, and roti would be made
  // anew, too.
  const other = (item_id: string) => aLevel({ item_id, item_variant_id: `${item_id} 1` });
  const levels = [...levelsOf(3, 4), other('teh'), other('roti')];
  const before = { levels, stock: levelsToStockMap(levels) };
  const now = change(levels);
  const stock = stockMapAfter(before, now);
  // The shortcut has to give just what building the whole map again would.
  expect(stock).toEqual(levelsToStockMap(now));
  const ids = new Set([...before.stock.keys(), ...stock.keys()]);
  expect([...ids].filter((id) => stock.get(id) !== before.stock.get(id))).toEqual(touched);
});

// A lone size's own minimum stands in for the item's; where sizes disagree on the item's minimum,
// the largest counts, here 8.
test.each([
  ['no size is counted', levelsOf(null, null), { neverCounted: true }],
  ['one size isn’t counted', levelsOf(4, null), { uncountedVariants: new Set(['m']) }],
  ['the only size has a minimum', [aLevel({ variant_min_stock: 3 })], { reorderThreshold: 3 }],
  [
    'each size tells another minimum of the item',
    [
      aLevel({ item_variant_id: 's', reorder_threshold: 8 }),
      aLevel({ item_variant_id: 'm', reorder_threshold: 5 }),
    ],
    { reorderThreshold: 8 },
  ],
  ['one of two ingredients is counted', [aLevel({ is_derived: true })], { derived: true }],
])('%s', (_what, levels, expected) => {
  const { neverCounted, uncountedVariants, reorderThreshold, derived } = snapshotOf(levels);
  expect({
    neverCounted,
    uncountedVariants,
    reorderThreshold: reorderThreshold ?? undefined,
    derived,
  }).toEqual({
    neverCounted: undefined,
    uncountedVariants: undefined,
    reorderThreshold: undefined,
    derived: undefined,
    ...expected,
  });
});

const held = (qty: number) => ({ held_in_open_bills: { qty: String(qty) } });
const [small, large] = levelsOf(5, 4);
/** Three of five small ones and one of four large ones lie on bills. */
const onBills = [
  { ...small!, ...held(3) },
  { ...large!, ...held(1) },
];
/**
 * The cancelled line must not count: only 2 small ones are this bill's own.
 */
const own = ownBillLines([
  { itemId: 'kopi', itemVariantId: 's', qty: 2 },
  { itemId: 'kopi', itemVariantId: 's', qty: 9, kitchenState: 'cancelled' },
]);

// Expected are the free total, what others hold, then small and large. For the bill's own view, 5
// small less the 1 that others hold are 4, and 4 large less 1 are 3, together 7. A snapshot that
// left the bill out already gets nothing added back.
test.each([
  ['another bill', null, null, undefined, [5, 4, 2, 3]],
  ['a bill that holds two of them', own, 'mine', undefined, [7, 2, 4, 3]],
  ['a bill that was left out already', own, 'mine', 'mine', [5, 4, 2, 3]],
])('%s has what others don’t hold', (_who, lines, orderId, excluded, expected) => {
  const snapshot = snapshotOf(onBills, excluded);
  const free = snapshotAfterOpenBills(snapshot, 'kopi', lines, orderId);
  expect([free.quantity, heldShown(free), ...free.byVariant.values()]).toEqual(expected);
  // Applied a second time, it must return the same object, or held goods would be taken off twice.
  expect(snapshotAfterOpenBills(free, 'kopi', lines, orderId)).toBe(free);
});

test('what is made of ingredients isn’t held by the bill that took them', () => {
  const made = snapshotOf([{ ...aLevel({ is_derived: true }), ...held(3) }]);
  expect(snapshotAfterOpenBills(made, 'kopi', own)).toBe(made);
});

test('a map without open bills stays the same, and what others hold isn’t sold out', () => {
  const quiet = levelsToStockMap(levelsOf(5, 4));
  expect(afterOpenBills(quiet, own)).toBe(quiet);
  // All 3 lie on a bill: nothing is free, yet the item counts as held, not as sold out.
  const free = afterOpenBills(levelsToStockMap([{ ...aLevel({ quantity: 3 }), ...held(3) }]), null);
  expect([free.get('kopi')?.quantity, leftZeroByOpenBills(free.get('kopi'))]).toEqual([0, true]);
});
