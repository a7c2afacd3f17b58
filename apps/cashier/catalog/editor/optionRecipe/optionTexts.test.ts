import type { ModifierRecipeRow } from '@meradin/wire/stock/recipes';
import { expect, test } from 'vitest';
import { optionRowText } from './optionTexts';

test.each<[Partial<ModifierRecipeRow>, string]>([
  [{ quantity: '18', unit_label: 'gram' }, '+ 18 g Biji'],
  [{ quantity: '-10', unit_label: 'ml' }, '− 10 ml Biji'],
  [{ quantity: '-1000', unit_label: 'gram', entry_quantity: '-1', entry_unit: 'kg' }, '− 1 kg Biji'],
  [{ mode: 'remove', quantity: '0', unit_label: 'ml' }, 'recipe.option.withoutTpl Biji'],
])('%j reads "%s"', (row, text) => {
  const t = (key: string, params?: Record<string, unknown>) => `${key} ${params?.name}`;
  expect(optionRowText(t as never, { mode: 'delta', ...row } as ModifierRecipeRow, 'Biji')).toBe(text);
});
