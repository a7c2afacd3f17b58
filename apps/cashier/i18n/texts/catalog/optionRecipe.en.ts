/*
 * English texts for how a chosen option alters an item's recipe: adding an ingredient, using less
 * of it, or leaving it out.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './optionRecipe.id';

/**
 * {text} in lineTpl takes a short summary such as noChange or manyTpl, so two changes read
 * “Ingredients · 2 changes”.
 */
export const texts: SameKeys<typeof id> = {
  'recipe.option.lineTpl': 'Ingredients · {text}',
  'recipe.option.noChange': 'no change',
  'recipe.option.manyTpl': '{n} {n:change|changes}',
  'recipe.option.titleTpl': 'Ingredients for {name}',
  'recipe.option.hint': 'What changes in the recipe when a guest chooses this?',
  'recipe.option.more': 'Add',
  'recipe.option.less': 'Use less',
  'recipe.option.withoutTpl': 'Without {name}',
  'recipe.option.removeTpl': 'Remove the change to {name}',
  'recipe.option.inDishTpl': 'In the recipe · {amount}',
  'recipe.option.there': 'Already changed by this option',
  'recipe.option.none': 'Leave out',
  'recipe.option.moreTitle': 'Add which ingredient?',
  'recipe.option.lessTitle': 'Use less of which ingredient?',
  'recipe.option.noneTitle': 'Leave out which ingredient?',
};
