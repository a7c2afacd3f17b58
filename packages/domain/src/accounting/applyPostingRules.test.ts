/*
 * Checks applyPostingRules against one paid sale: which rules it picks, in what order their
 * journal lines come, that an amount of 0 posts nothing, and the exact message of a refusal. The
 * accounts, the sale and the defaults of aRule are shared, so a case spells out just the fields it
 * is about.
 */
import { expect, test } from 'vitest';
import { applyPostingRules, type PostingRule } from './applyPostingRules.ts';

/**
 * Two accounts serve "cash": the later one wins, so the lines are expected on acc-cash and not on
 * acc-old-cash.
 */
const accounts = [
  { id: 'acc-old-cash', systemPurpose: 'cash' },
  { id: 'acc-cash', systemPurpose: 'cash' },
  { id: 'acc-sales', systemPurpose: 'sales' },
  { id: 'acc-tax', systemPurpose: 'tax' },
];

/**
 * Without overrides this rule applies to the sale below and posts 100_000 from cash to sales.
 */
function aRule(rule: Partial<PostingRule>): PostingRule {
  return {
    id: 'r1',
    eventType: 'sale.paid',
    condition: null,
    amountSource: 'totals.net',
    debitAccountPurpose: 'cash',
    creditAccountPurpose: 'sales',
    ...rule,
  };
}

const sale = {
  type: 'sale.paid',
  payload: {
    method: 'cash',
    totals: { net: 100_000, tax: 11_000, text: '1500', half: 1_500.5, back: -100, tip: 0 },
  },
};

test('posts every rule that applies, in rule order', () => {
  // The first two post. The others drop out: another event type, another method, the text '100000'
  // against the number 100_000, and a path that leads into a string, which finds undefined and so
  // fails even where undefined is asked for.
  const rules = [
    aRule({ condition: { method: 'cash' } }),
    aRule({ id: 'r2', amountSource: 'totals.tax', creditAccountPurpose: 'tax' }),
    aRule({ eventType: 'sale.refunded' }),
    aRule({ condition: { method: 'card' } }),
    aRule({ condition: { 'totals.net': '100000' } }),
    aRule({ condition: { 'method.missing': undefined } }),
  ];
  expect(applyPostingRules(sale, rules, accounts)).toEqual([
    { accountId: 'acc-cash', debitAmount: 100_000, creditAmount: 0 },
    { accountId: 'acc-sales', debitAmount: 0, creditAmount: 100_000 },
    { accountId: 'acc-cash', debitAmount: 11_000, creditAmount: 0 },
    { accountId: 'acc-tax', debitAmount: 0, creditAmount: 11_000 },
  ]);
});

// With no accounts at all, a lookup would throw; the empty result shows that 0 returns before it.
test('posts nothing for an amount of 0, with or without accounts', () => {
  expect(applyPostingRules(sale, [aRule({ amountSource: 'totals.tip' })], [])).toEqual([]);
});

test.each<[Partial<PostingRule>, string]>([
  [
    { amountSource: 'totals.text' },
    'posting rule "r1": amountSource "totals.text" did not resolve to a number (got string)',
  ],
  [
    { amountSource: 'method.net' },
    'posting rule "r1": amountSource "method.net" did not resolve to a number (got undefined)',
  ],
  [
    { amountSource: 'totals.half' },
    'posting rule "r1": amountSource "totals.half" resolved to a non-integer (1500.5); domain amounts must be integer minor units',
  ],
  [
    { amountSource: 'totals.back' },
    'posting rule "r1": amount -100 is negative; reversals must be modeled with separate rules',
  ],
  [{ creditAccountPurpose: 'loan' }, 'posting rule "r1": no account with systemPurpose "loan"'],
])('refuses %o', (rule, message) => {
  // A valid rule goes first, so one bad rule must fail the whole call instead of leaving half the
  // entries.
  expect(() => applyPostingRules(sale, [aRule({}), aRule(rule)], accounts)).toThrow(new Error(message));
});
