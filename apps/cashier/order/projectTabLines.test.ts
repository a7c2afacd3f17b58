/*
 * Checks that the projection of an open bill prefers the catalog's option names in the till's
 * locale over the text stored on the line.
 */
import type { OrderLine } from '@meradin/wire/bills/orders';
import type { ModifierGroup } from '@meradin/wire/catalog/items';
import { expect, test } from 'vitest';
import { projectActiveTabLines } from './projectTabLines';

test('a bill that a colleague has opened in Chinese names its options in this till’s language', () => {
  const names = { 'id-ID': 'Susu oat', 'zh-CN': '燕麦奶' };
  const milk = { modifiers: [{ id: 'oat', name_localized: names }] } as unknown as ModifierGroup;
  const latte = { name_localized: { 'id-ID': 'Kopi Susu' }, kind: 'menu_item', modifier_groups: [milk] };
  const line = { item_id: 'latte', name: 'Kopi Susu', quantity: '1', line_kind: 'item' };
  // The stored text holds only the Chinese name, so the Indonesian one in the result has to come
  // from the item's option with the id `oat`.
  const options = { modifiers: ['2× 燕麦奶'], modifier_ids: ['oat'], modifier_quantities: [2] };
  const bill = { lines: [{ ...line, ...options } as OrderLine] };
  const [shown] = projectActiveTabLines(bill, 'id-ID', new Map([['latte', latte as never]]));
  expect(shown?.modifiers).toEqual(['2× Susu oat']);
});
