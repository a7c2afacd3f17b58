/*
 * Checks both steps to a cost status: that of one line from its parts, and that of several
 * statuses together.
 */
import { expect, test } from 'vitest';
import {
  type CostedPart,
  type CostLineFacts,
  type CostStatus,
  combineCogsStatus,
  lineCogsStatus,
} from './costStatus.ts';

/**
 * A plain line that passes the early checks, so its parts decide unless a row changes it.
 */
const dish: CostLineFacts = {
  line_kind: '',
  is_open: false,
  consigned: false,
  has_bundle_children: false,
  components_skipped: false,
  item_kind: 'product',
  has_recipe: true,
};
const costed: CostedPart = { unit_cost_micros: 100, cost_known: true, tracked: true };
/**
 * Costs 0 and is known to, so it counts as costed.
 */
const free: CostedPart = { ...costed, unit_cost_micros: 0 };
/**
 * Also 0, but because nobody knows the cost.
 */
const unknown: CostedPart = { ...free, cost_known: false };

// The line's own facts come before its parts: an open line is "none" even though its part has a
// cost. Without parts, a line with a recipe is costed and one without is uncosted, except for a
// service, which is "none".
test.each<[CostStatus, CostedPart[], Partial<CostLineFacts>]>([
  ['none', [costed], { is_open: true }],
  ['none', [costed], { line_kind: 'time' }],
  ['partial', [costed], { line_kind: 'item', components_skipped: true }],
  ['none', [], { item_kind: 'service', has_recipe: false }],
  ['costed', [], {}],
  ['uncosted', [], { has_recipe: false }],
  ['uncosted', [unknown], {}],
  ['partial', [costed, unknown], {}],
  ['estimated', [costed, { ...costed, tracked: false }], {}],
  ['costed', [costed, free], {}],
])('%s for %j and %o', (status, parts, line) => {
  expect(lineCogsStatus(parts, { ...dish, ...line })).toBe(status);
});

// "none" is dropped before the others are compared, so it doesn't change their result, while
// uncosted beside costed makes partial.
test.each<[CostStatus, CostStatus[]]>([
  ['none', ['none', 'none']],
  ['uncosted', ['uncosted', 'none']],
  ['partial', ['uncosted', 'costed']],
  ['partial', ['partial', 'estimated']],
  ['estimated', ['estimated', 'costed']],
  ['costed', ['costed', 'none']],
])('%s together for %j', (status, statuses) => {
  expect(combineCogsStatus(statuses)).toBe(status);
});

test('refuses a status it does not know', () => {
  expect(() => combineCogsStatus(['free' as CostStatus])).toThrow(
    expect.objectContaining({ code: 'recipe_status_invalid' }),
  );
});
