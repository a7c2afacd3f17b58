/*
 * English messages for refused recipe changes, and for noting production when there is no recipe
 * yet.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './recipeRefusals.id';

/**
 * The bounds are part of the wording: a quantity of 0 is refused, and the usable part runs from 1
 * to 100 percent. Changing those limits means changing these texts.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.recipeCycle': 'This ingredient is made from this very item.',
  'error.code.recipeUnitNotConvertible': 'That unit doesn’t fit this ingredient.',
  'error.code.recipeQuantityInvalid': 'Enter an amount above 0.',
  'error.code.recipeQuantityTooSmall': 'That amount is too small.',
  'error.code.recipeQuantityTooLarge': 'That amount is too large.',
  'error.code.recipeYieldInvalid': 'The usable part is between 1 and 100 percent.',
  'error.code.itemInRecipe': 'A recipe still uses this. Take it out of the recipe first.',
  'error.code.productionWithoutRecipe': 'Add the recipe first, then note what was made.',
};
