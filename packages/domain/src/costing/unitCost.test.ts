/*
 * Checks which figure becomes the unit cost of an ingredient, first at one outlet and then for the
 * whole business. The base facts give a different amount to each possible origin, so the expected
 * number shows which one was picked.
 */
import { expect, test } from 'vitest';
import { type OutletCostFacts, outletUnitCost, type TenantCostInput, tenantUnitCost } from './unitCost.ts';

const facts: OutletCostFacts = {
  tracked: true,
  avgMicros: 400,
  outletLastReceiptMicros: 300,
  tenantLastReceiptMicros: 200,
  catalogMicros: 100,
};

// A zero average or receipt cost counts as missing and the next figure is tried. A catalog cost of
// zero is a real answer, and only null gives "none".
test.each<[Partial<OutletCostFacts>, number, string]>([
  [{}, 400, 'wac'],
  [{ avgMicros: 0 }, 300, 'last_purchase'],
  [{ avgMicros: null, outletLastReceiptMicros: null }, 200, 'last_purchase'],
  [{ tracked: false }, 100, 'catalog'],
  [{ tracked: false, catalogMicros: 0 }, 0, 'catalog'],
  [{ tracked: false, catalogMicros: null }, 0, 'none'],
])('%o cost %i by %s', (known, unit_cost_micros, source) => {
  expect(outletUnitCost({ ...facts, ...known })).toEqual({ unit_cost_micros, source });
});

const outlet = (quantity: string, avg_micros: number | null) => ({
  quantity,
  avg_micros,
  last_receipt_micros: null,
});

// Where outlets differ, stock is the weight: (1.5 × 400 + 3 × 500) / 4.5 = 466.67, rounded to 467.
test.each<[string, Partial<TenantCostInput>, number, string]>([
  ['agree', { outlets: [outlet('1', 400), outlet('9', 400)] }, 400, 'wac'],
  ['differ', { outlets: [outlet('1.5', 400), outlet('3', 500)] }, 467, 'all_outlets'],
  ['have no stock', { outlets: [outlet('0', 400), outlet('-2', 500)] }, 200, 'last_purchase'],
  ["aren't tracked", { outlets: [outlet('1', 400)], tracked: false }, 100, 'catalog'],
])('outlets that %s', (_, input, unit_cost_micros, source) => {
  const { avgMicros, outletLastReceiptMicros, ...tenant } = facts;
  expect(tenantUnitCost({ ...tenant, outlets: [], ...input })).toEqual({ unit_cost_micros, source });
});

// 2 ** 53 is the first whole number beyond the safe integers.
test.each([
  [1.5, 'recipe_cost_invalid'],
  [2 ** 53, 'recipe_cost_overflow'],
])('refuses a cost of %d with %s', (avgMicros, code) => {
  expect(() => outletUnitCost({ ...facts, avgMicros })).toThrow(expect.objectContaining({ code }));
});
