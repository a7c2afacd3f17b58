/*
 * Checks how often a service line draws its recipe on each basis, and when the missing measure is
 * reported.
 */
import { expect, test } from 'vitest';
import { type RecipeQtyBasis, recipeLineQty } from './recipeLineQty.ts';

// An empty basis works as measured_kg: 0.5 × 2.5 = 1.25. A measured 0 counts as missing, so the
// charged 3,000 g give 1.5 and fellBack. For bags, a measured weight keeps fellBack false but a
// charged one doesn't.
test.each<[RecipeQtyBasis | '', string, number | null, number | null, number, string, boolean]>([
  ['', '0.5', 2_500, null, 0, '1.25', false],
  ['measured_kg', '0.5', 0, 3_000, 0, '1.5', true],
  ['measured_kg', '0.5', null, null, 4, '0.5', true],
  ['per_bag', '2', null, null, 3, '6', false],
  ['per_bag', '2', 2_500, null, 0, '2', false],
  ['per_bag', '2', null, 2_500, 0, '2', true],
  ['per_line', '2', 2_500, null, 3, '2', false],
])(
  '%j of %s with %s g, %s g charged and %i bags is %s',
  (basis, quantity, measured, charged, bags, qty, fellBack) => {
    expect(recipeLineQty(basis, quantity, measured, charged, bags)).toEqual({ qty, fellBack });
  },
);

test.each([
  ['per_piece', '1', 0, 'recipe_qty_basis_invalid'],
  ['per_bag', '-1', 0, 'recipe_quantity_invalid'],
  ['per_bag', '1', 1.5, 'recipe_quantity_invalid'],
])('refuses %s of %s with %d bags', (basis, quantity, bags, code) => {
  expect(() => recipeLineQty(basis as RecipeQtyBasis, quantity, null, null, bags)).toThrow(
    expect.objectContaining({ code }),
  );
});
