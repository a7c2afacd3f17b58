/*
 * Checks which names in other languages stand beside a main one: repeats, compared without case or
 * outer spaces, drop out.
 */
import { expect, test } from 'vitest';
import { pickSecondaryNames } from './localizedName.ts';

test.each([
  ['another language', { 'en-US': 'Iced tea', 'zh-CN': '冰茶' }, ['Iced tea', '冰茶']],
  ['the same but for its letters', { 'en-US': 'es TEH ', 'zh-CN': '冰茶' }, ['冰茶']],
  ['the same in both', { 'en-US': 'Tea', 'zh-CN': 'tea' }, ['Tea']],
  ['no other names', null, []],
])('beside "Es teh" stands %s', (_, names, shown) => {
  expect(pickSecondaryNames('Es teh', names, ['en-US', 'zh-CN'])).toEqual(shown);
  // Without a list of locales nothing is shown.
  expect(pickSecondaryNames('Es teh', names, undefined)).toEqual([]);
});
