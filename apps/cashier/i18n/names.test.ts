/*
 * Checks the small functions that decide what name is shown or printed: the wording for a kind of
 * outlet, names kept as JSON with a line, tax labels and texts cut to a limit. Most cases are
 * tables of input and expected result, chosen for their fallbacks.
 */
import { describe, expect, test } from 'vitest';
import {
  parseLocalizedNames,
  pickModifierName,
  pickSecondaryNames,
  tabLineVariantFields,
  variantFromSnapshot,
} from './localizedNames';
import { shopKey } from './shopKey';
import { printTaxLabel } from './taxLabels';
import { clampBytes, clampText } from './textLimits';

const names = (record: Record<string, unknown>) => JSON.stringify(record);

test.each([
  ['service', 'settings.tax.samplePays', 'settings.tax.samplePaysRetail'],
  ['service', 'itemRemoval.restoredTpl', 'itemRemoval.restoredTplJasa'],
  ['retail', 'itemRemoval.restoredTpl', 'itemRemoval.restoredTplRetail'],
  ['fnb', 'till.search', 'till.search'],
  ['service', 'orderType.retail', 'orderType.retailJasa'],
  ['retail', 'orderType.retail', 'orderType.retail'],
  [null, 'till.search', 'till.search'],
  ['retail', 'common.save', 'common.save'],
] as const)('a %s says %s as %s', (vertical, key, variant) => {
  expect(shopKey(vertical, key)).toBe(variant);
});

describe('names kept with a line', () => {
  // `Susu` isn't JSON and `12` is JSON but no name, so both come back as they stand.
  test.each([
    [names({ 'en-US': 'Milk', 'id-ID': 'Susu' }), '中', 'Susu'],
    [names({ 'id-ID': '', 'zh-CN': '牛奶' }), 'EN', '牛奶'],
    ['"Susu"', 'EN', 'Susu'],
    ['Susu', 'EN', 'Susu'],
    ['12', 'EN', '12'],
    ['', 'EN', ''],
  ] as const)('%s in %s is "%s"', (snapshot, lang, name) => {
    expect(pickModifierName(snapshot, lang)).toBe(name);
  });

  // A map without a usable text still means a variant, the usual one; a plain string or nothing
  // means no variant.
  test.each([
    [names({ 'id-ID': ' L ' }), 'L'],
    ['{}', 'Regular'],
    [names({ 'id-ID': ' ', 'en-US': 4 }), 'Regular'],
    ['"L"', null],
    [' ', null],
    [null, null],
  ])('the variant %s is called %s', (snapshot, label) => {
    expect(variantFromSnapshot(snapshot, 'EN')).toBe(label);
  });

  test('join variant and line', () => {
    expect(tabLineVariantFields('Latte', '{"id-ID":"L"}', 'ID')).toEqual({
      name: 'Latte — L',
      variantLabel: 'L',
    });
    expect(tabLineVariantFields('Latte', null, 'ID')).toEqual({ name: 'Latte' });
  });

  test('are printed once on a kitchen ticket', () => {
    const translations = parseLocalizedNames(names({ 'en-US': 'LATTE ', 'zh-CN': ' 拿铁', 'id-ID': 3 }));
    // `LATTE ` equals the main name once trimmed and lowercased, the second `zh-CN` is already
    // printed, and the number under `id-ID` was dropped in parsing.
    expect(pickSecondaryNames('Latte', translations, ['en-US', 'zh-CN', 'zh-CN', 'id-ID'])).toEqual(['拿铁']);
  });
});

// A code must be the whole label or be followed by a space, so `PB1X` isn't taken for `PB1`.
test.each([
  ['PAJAK_HIBURAN 15%', 'Entertainment tax 15%'],
  ['PPN_BM', 'PPnBM'],
  ['PB1X', 'PB1X'],
  ['Servis 5%', 'Servis 5%'],
])('the tax line "%s" is printed as "%s"', (label, printed) => {
  expect(printTaxLabel(label, 'EN')).toBe(printed);
});

test('a text that is too long ends with a whole character', () => {
  // Three letters and two spaces take five bytes and the cup three: six bytes leave no room for
  // the cup, eight do.
  expect([0, 6, 8].map((bytes) => clampBytes('Teh  ☕', bytes))).toEqual(['', 'Teh  ', 'Teh  ☕']);
  expect(clampBytes('a😀', 4)).toBe('a');
  expect(clampText('😀'.repeat(41), 'kitchenStation')).toBe('😀'.repeat(40));
  // Ten characters of three bytes make 30 of the 32 allowed; an eleventh would make 33.
  expect(clampText('桌'.repeat(11), 'tableCode')).toBe('桌'.repeat(10));
});
