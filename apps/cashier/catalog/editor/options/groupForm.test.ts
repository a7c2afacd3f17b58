/*
 * Checks the pure functions behind the form for a group of options, without a server or a rendered
 * sheet. A stored group is read into a form, its rows or rule are altered as a person would, and
 * the result is compared with what would be sent or with whether closing must ask. The last table
 * holds sizes to the same rule for names as options.
 */
import type { ItemVariant, ModifierGroup } from '@meradin/wire/catalog/items';
import { expect, test } from 'vitest';
import { sizeChange, sizeFields } from '../sizes/useSizeEdit';
import { groupForm, isChanged, newRow, wantedOptions } from './groupForm';

const shot = {
  id: 'shot',
  name_localized: { 'id-ID': 'Ekstra shot' },
  price_delta_minor: 5_000,
  size_overrides: { tea: 4_000, large: 7_000 },
};
const form = groupForm({
  name_localized: {},
  selection_max: 1,
  modifiers: [shot],
} as unknown as ModifierGroup);
const [row] = form.rows;

test.each([
  ['another price', { large: '8000' }, { tea: 4_000, large: 8_000 }],
  ['nothing to pay', { large: '0' }, { tea: 4_000, large: 0 }],
  ['the usual price again', { large: '' }, { tea: 4_000 }],
])('a size gets %s, and those of other items keep theirs', (_, change, size_overrides) => {
  // Size prices are typed as text: '8000' becomes 8000 and '0' stays as a price of zero, while ''
  // drops the size, so that the usual 5000 applies again.
  const rows = [{ ...row!, sizePrices: { ...row!.sizePrices, ...change } }];
  expect(wantedOptions({ ...form, rows })[0]?.option).toMatchObject({
    price_delta_minor: 5_000,
    size_overrides,
  });
});

test.each([
  ['nothing', {}, false],
  ['a row that is still empty', { rows: [...form.rows, newRow()] }, false],
  ['a price', { rows: [{ ...row!, priceText: '6000' }] }, true],
  ['an option less', { rows: [] }, true],
  ['a rule', { isRequired: true }, true],
])('a group asks before it closes when it would lose something: %s', (_, change, asks) => {
  // Each groupForm call draws new event ids and row keys; the comparison leaves them out,
  // otherwise even the untouched form would count as changed.
  expect(isChanged({ ...groupForm(form.group), ...change })).toBe(asks);
});

test.each([
  ['another name is read in all languages', 'Susu almond', { 'id-ID': 'Susu almond' }],
  [
    'other capitals leave the translations',
    ' Susu Kedelai',
    { 'id-ID': 'Susu Kedelai', 'en-US': 'Soy milk' },
  ],
])('%s, of an option and of a size', (_, name, names) => {
  const name_localized = { 'id-ID': 'Susu kedelai', 'en-US': 'Soy milk' };
  const { group } = form;
  const soy = groupForm({ ...group!, modifiers: [{ ...group!.modifiers[0]!, name_localized }] });
  const rows = [{ ...soy.rows[0]!, name }];
  expect(wantedOptions({ ...soy, rows })[0]?.option.name_localized).toEqual(names);
  const size: ItemVariant = { id: 'size', item_id: 'milk', name_localized, unit_price_minor: 5_000 };
  expect(sizeChange(size, { ...sizeFields(size), name })).toEqual({ name_localized: names });
});
