export type RecipeCostCode =
  | 'recipe_quantity_invalid'
  | 'recipe_quantity_too_small'
  | 'recipe_quantity_too_large'
  | 'recipe_unit_not_convertible'
  | 'recipe_yield_invalid'
  | 'recipe_modifier_invalid'
  | 'recipe_qty_basis_invalid'
  | 'recipe_status_invalid'
  | 'recipe_cost_invalid'
  | 'recipe_cost_overflow'
  | 'refund_quantity_invalid'
  | 'refund_quantity_exceeds_line';

/** The failure of any costing rule; callers go by its code. */
export class RecipeCostError extends Error {
  override name = 'RecipeCostError';

  constructor(readonly code: RecipeCostCode) {
    super(code);
  }
}
