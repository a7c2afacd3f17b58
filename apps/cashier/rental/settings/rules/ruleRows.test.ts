import { aCategory, aConfig } from '@meradin/domain/rental/config.fixture';
import { expect, test } from 'vitest';
import { type RuleKey, type RuleValue, withRule } from './ruleRows';

const AMOUNT = 'min_spend_amount';
const COUNTS_TAX = 'min_spend_nett';

test.each<[string, string, [RuleKey, RuleValue][], boolean]>([
  ['is one that guests read', 'include', [[AMOUNT, 300_000]], true],
  ['is one without tax where that comes on top', 'exclude', [[AMOUNT, 300_000]], false],
  [
    'stays one without tax for who has said so',
    'include',
    [
      [AMOUNT, 250_000],
      [COUNTS_TAX, false],
      [AMOUNT, 300_000],
    ],
    false,
  ],
  [
    'stays one with tax for who did without it for a while',
    'exclude',
    [
      [AMOUNT, 250_000],
      [COUNTS_TAX, true],
      [AMOUNT, null],
      [AMOUNT, 300_000],
    ],
    true,
  ],
  ['changes nothing where there is none', 'include', [[AMOUNT, null]], false],
])('a minimum that is typed %s', (_, prices_include_tax, changes, countsTax) => {
  const hall = aCategory({ prices_include_tax, min_spend_amount: null, min_spend_nett: false });
  const changed = changes.reduce(
    (category, [key, value]) => withRule(aConfig({ categories: [category] }), category, key, value),
    hall,
  );
  expect(changed.min_spend_nett).toBe(countsTax);
});
