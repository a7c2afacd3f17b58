import type { ModifierGroup } from '@meradin/wire/catalog/items';
import { expect, test } from 'vitest';
import { groupForm, wantedOptions } from './groupForm';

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
  const rows = [{ ...row!, sizePrices: { ...row!.sizePrices, ...change } }];
  expect(wantedOptions({ ...form, rows })[0]?.option).toMatchObject({
    price_delta_minor: 5_000,
    size_overrides,
  });
});
