/*
 * Checks a draft from three sides at once: what the order then costs, how many bags come along,
 * and what is sent to the server. Each case builds its draft with the functions that the screens
 * use, on the same drop-off.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { priceOfLine } from '@meradin/domain/titipan/goodsTotals';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { expect, test } from 'vitest';
import { aDropOff } from '../board/goods.fixture';
import { type Draft, editOf, linesThen, moreBags, NO_CHANGES, withAdded, withBags } from './draft';
import type { Added } from './picks';

const goods = aDropOff();
const { lines } = goods;
const [wash, cover] = lines as [(typeof lines)[0], (typeof lines)[0]];
/**
 * Given bags, it is priced by the kilogram, with three kilograms as the least; otherwise by the
 * piece.
 */
const added = (itemId: string, more: Partial<Added>): Added => ({
  id: itemId,
  itemId,
  variantId: undefined,
  name: itemId,
  price: 9_000,
  quantity: 1,
  item: { price_basis: more.bags ? 'per_kg' : 'unit', min_charge_grams: 3_000 } as CatalogItem,
  ...more,
});

// After the draft come the sum, the extra bags and the body. The wash weighs 4,2 kg at 9.000,
// which is 37.800, and the cover adds 35.000: 72.800 unchanged. One more kilogram makes 81.800;
// 1,5 kg of the other wash counts as 3 kg at 7.000, so 93.800; 3,2 kg of the first makes 28.800 +
// 35.000 = 63.800.
test.each<[string, Draft, number, number, object]>([
  [
    'another bag of the same wash joins it',
    withAdded(NO_CHANGES, added('wash', { bags: [1_000] }), lines),
    ...([81_800, 1] as const),
    { reweighed: [{ line_id: 'wash', bag_grams: [2_000, 2_200, 1_000] }], added: [] },
  ],
  [
    'another wash costs at least what three kilograms cost',
    withAdded(NO_CHANGES, added('dry', { bags: [1_500], price: 7_000 }), lines),
    ...([93_800, 1] as const),
    { added: [{ item_id: 'dry', bag_grams: [1_500] }] },
  ],
  [
    'a lighter bag counts at the price that was agreed on',
    withBags(NO_CHANGES, wash, [2_000, 1_200]),
    ...([63_800, 0] as const),
    { reweighed: [{ line_id: 'wash', bag_grams: [2_000, 1_200] }] },
  ],
  [
    'what weighs as before is no change',
    withBags(withBags(NO_CHANGES, wash, [5_000]), wash, [2_000, 2_200]),
    ...([72_800, 0] as const),
    { reweighed: [] },
  ],
  [
    'what goes costs nothing, however it was weighed before',
    { ...withBags(NO_CHANGES, wash, [9_000]), removed: [wash.id, cover.id] },
    ...([0, 0] as const),
    { removed_line_ids: ['wash', 'cover'], reweighed: [] },
  ],
])('%s', (_, draft, sum, bags, body) => {
  // Stands in for the catalog: every line gets the same least weight.
  const then = linesThen(goods, draft, () => ({ min_charge_grams: 3_000 }) as CatalogItem);
  expect(addAmounts(then.map(priceOfLine))).toBe(sum);
  expect(moreBags(lines, draft)).toBe(bags);
  // Compares just the keys that a case names; the arrays under them have to match in full.
  expect(editOf(draft)).toMatchObject(body);
});
