/*
 * Checks how a stored item becomes a draft, how a draft becomes a create or patch body, and how
 * two people's edits are merged. Most cases build a draft with toDraft, spread a few changes over
 * it and compare the body that results. Where toEqual is used, a field sent needlessly fails the
 * test as much as a missing one. The last table works on plain objects, as merging knows nothing
 * about items.
 */
import { MAIN_KITCHEN } from '@meradin/domain/kitchen/station';
import type { Vertical } from '@meradin/domain/outlet/vertical';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { expect, test } from 'vitest';
import { aMenuItem } from '../../till/menuItem.fixture';
import { soldAs } from './info/ServicePart';
import { draftToCreateBody, draftToPatchBody } from './itemBodies';
import { type ItemDraft, toDraft } from './itemDraft';
import { draftConflicts, rebaseDraft } from './mergeDraft';
import { sellIn } from './weigh/sellUnit';

/**
 * Holds a value in each field that the table below empties or replaces, since a field that is
 * already empty would produce no change.
 */
const latte = aMenuItem('Kafe Latte', 28_000, {
  category_id: 'coffee',
  description_localized: { 'id-ID': 'Espresso dan susu' },
  unit_cost_minor: 9_000,
  min_order_qty: 5,
  kitchen_station: 'Bar',
  tax_inclusive_override: false,
});

// Each row gives a title, the edit and the exact body. An edit can reach further than its own
// field: switching to weight also sends min_order_qty 0, because the stored 5 does not apply to
// weighed goods. A typed minimum of '1' counts as none, too.
test.each<[string, Partial<ItemDraft>, object]>([
  ['nothing', {}, {}],
  ['a price', { priceMinor: 30_000 }, { unit_price_minor: 30_000 }],
  ['a price that is given up', { priceMinor: 0 }, { unit_price_minor: 0 }],
  [
    'emptied fields',
    { costMinor: 0, categoryId: '', kitchenStation: ' ', minOrderText: '1', desc: {} },
    {
      unit_cost_minor: -1,
      category_id: null,
      kitchen_station: '',
      min_order_qty: 0,
      description_localized: {},
    },
  ],
  ['the main kitchen', { kitchenStation: MAIN_KITCHEN }, { kitchen_station: MAIN_KITCHEN }],
  ['its own tax rule', { taxInclusiveMode: 'inherit' }, { tax_inclusive_override: null }],
  [
    'a change to weighed goods',
    { kind: 'weight', weightUnitLabel: 'gram', weightStepQty: '50' },
    { kind: 'weight', weight_unit_label: 'gram', weight_step_qty: '50', min_order_qty: 0 },
  ],
])('sends %s and nothing else', (_, change, body) => {
  expect(draftToPatchBody({ ...toDraft(latte, 'fnb'), ...change }, latte, 'fnb')).toEqual(body);
});

test('a wash by the kilogram, and an extra charge that nobody earns by', () => {
  const wash = aMenuItem('Cuci kiloan', 8_000, {
    kind: 'service',
    duration_minutes: 60,
    price_is_minimum: true,
  });
  const draft = toDraft(wash, 'service');
  // An untouched draft must give an empty patch, although this service has a duration and a
  // minimum price.
  expect(draftToPatchBody(draft, wash, 'service')).toEqual({});
  const heavy = { ...draft, isPerKg: true, minChargeGrams: 3_000, isNobodysWork: true };
  // Two of these follow from the change without being named in it: the scope 'nota' is the default
  // from toDraft, and the minimum price is cleared because it does not go with a price per
  // kilogram.
  expect(draftToPatchBody(heavy, wash, 'service')).toEqual({
    price_basis: 'per_kg',
    min_charge_grams: 3_000,
    min_charge_scope: 'nota',
    price_is_minimum: null,
    staff_mode: 'none',
  });
  // Starts again from the unchanged draft, so the minimum price is cleared here by the new kind
  // and not by the kilogram.
  expect(draftToPatchBody({ ...draft, ...soldAs('goods', draft) }, wash, 'service')).toMatchObject({
    kind: 'good',
    price_is_minimum: null,
  });
});

test('a new item says only what was decided about it', () => {
  const name = { 'id-ID': ' Es Teh ', 'en-US': '', 'zh-CN': '' };
  const taxes = { apply_ppn: true, apply_ppn_bm: false };
  // False is sent for a new item, whereas null, empty texts, empty lists, 0 and -1 are left out.
  const plain = { is_sellable: true, is_signature: false, contains_pork: false, contains_alcohol: false };
  const plainStock = { tracks_batches: false, tracks_serials: false };
  const named = {
    name_localized: { 'id-ID': 'Es Teh' },
    unit_price_minor: 8_000,
    ...plain,
    ...plainStock,
    ...taxes,
  };
  // Without a stored item, everything but the name and the price comes from the defaults of the
  // vertical.
  const bodyIn = (vertical: Vertical) =>
    draftToCreateBody({ ...toDraft(undefined, vertical), name, priceMinor: 8_000 });
  expect(bodyIn('fnb')).toEqual({
    ...named,
    kind: 'menu_item',
    is_inventory_tracked: false,
    apply_pb1: true,
    apply_service_charge: true,
  });
  // Retail differs from food in its kind, in tracking stock from the start, and in leaving out PB1
  // and the service charge.
  expect(bodyIn('retail')).toEqual({
    ...named,
    kind: 'good',
    is_inventory_tracked: true,
    apply_pb1: false,
    apply_service_charge: false,
  });
});

test('a service business offers work, until it says that it sells things', () => {
  const made = toDraft(undefined, 'service');
  expect(draftToCreateBody(made)).toMatchObject({
    kind: 'service',
    revenue_class: 'service',
    is_inventory_tracked: false,
    apply_pb1: false,
    apply_service_charge: true,
  });
  // sellIn gives the fields to change, which have to be spread over the draft before the next step
  // can build on them.
  const weighed = sellIn('kg', made, 'service');
  expect(weighed.kind).toBe('weight');
  const back = { ...made, ...weighed };
  // Giving up the unit leads back to work, unless soldAs has turned the draft into goods in
  // between.
  expect(sellIn('', back, 'service').kind).toBe('service');
  expect(sellIn('', { ...back, ...soldAs('goods', back) }, 'service').kind).toBe('good');
});

test('what was sold ahead keeps its terms, and sends them once they change', () => {
  const member = { duration_unit: 'months', duration_value: 1, renew_grace_days: 7 } as const;
  const plan: CatalogItem = { ...latte, kind: 'member', member };
  const draft = toDraft(plan, 'service');
  expect(draftToPatchBody(draft, plan, 'service')).toEqual({});
  const longer = { ...member, duration_value: 12 };
  // The terms are sent as one object, so the unchanged unit and grace days go along with the new
  // length of 12.
  expect(draftToPatchBody({ ...draft, member: longer }, plan, 'service')).toEqual({ member: longer });
});

test('the only size of an item knows its cost best', () => {
  // Costs 4000 where the item itself says 9000, so the result tells which of the two was used.
  const size = { id: 's', item_id: latte.id, unit_price_minor: 28_000, unit_cost_minor: 4_000 };
  const costWith = (...variants: NonNullable<CatalogItem['variants']>) =>
    toDraft({ ...latte, variants }, 'fnb').costMinor;
  expect(costWith(size)).toBe(4_000);
  // With two sizes on sale neither speaks for the item, and its own 9000 counts. An archived
  // second size is ignored, which makes the first one the only size again.
  expect(costWith(size, { ...size, id: 'l' })).toBe(9_000);
  expect(costWith(size, { ...size, id: 'l', archived_at: '2027-01-01T00:00:00Z' })).toBe(4_000);
});

/**
 * Has a plain value, a nested record and a list, because the merge goes into records but treats a
 * list as one value.
 */
const base = { price: 10, name: { id: 'Teh', en: '' }, tags: ['a'] };
// The columns are the title, mine, theirs, the merged result and the conflicts. Both sides may
// change different languages of a name without a conflict. When both change the same price or
// list, mine wins and the field is reported; the same change on both sides is no conflict.
test.each([
  ['the server’s news', base, { ...base, price: 12 }, { ...base, price: 12 }, []],
  ['both changes', { ...base, price: 11 }, { ...base, tags: [] }, { ...base, price: 11, tags: [] }, []],
  [
    'both languages',
    { ...base, name: { id: 'Teh', en: 'Tea' } },
    { ...base, name: { id: 'Es Teh', en: '' } },
    { ...base, name: { id: 'Es Teh', en: 'Tea' } },
    [],
  ],
  ['the person’s word', { ...base, price: 11 }, { ...base, price: 12 }, { ...base, price: 11 }, ['price']],
  ['what both say', { ...base, price: 11 }, { ...base, price: 11 }, { ...base, price: 11 }, []],
  [
    'a whole list',
    { ...base, tags: ['a', 'b'] },
    { ...base, tags: ['c'] },
    { ...base, tags: ['a', 'b'] },
    ['tags'],
  ],
])('keeps %s', (_, mine, theirs, merged, conflicts) => {
  expect(rebaseDraft(mine, base, theirs)).toEqual(merged);
  expect(draftConflicts(mine, base, theirs)).toEqual(conflicts);
});
