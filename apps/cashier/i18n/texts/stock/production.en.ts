/*
 * English wording for noting what was made in-house: picking an item with a recipe, entering how
 * much it made, and undoing the entry. Noting takes the ingredients out of stock at once, and
 * undoing removes the product and brings them back.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './production.id';

/**
 * batchesTpl counts whole recipes: if one makes 500 ml, "2× recipe" stands for 1,000 ml. Missing
 * ingredients do not block the entry; saveShortTpl names the shortage on the button. The long text
 * in none mentions “Bread ready” twice as the same ingredient, so both must stay alike.
 */
export const texts: SameKeys<typeof id> = {
  'stock.place.production': 'Production',
  'production.search': 'Find something you make',
  'production.loadFailed': 'The list couldn’t be read.',
  'production.recipeTpl': '{n} {n:ingredient|ingredients} · makes {amount}',
  'production.none':
    'Nothing made in-house yet. Add a recipe to an ingredient, such as a syrup or dough. For what you make first and sell later, add an ingredient “Bread ready” with the recipe, and put 1 “Bread ready” into the recipe of Bread.',
  'production.others': 'Can’t be noted yet',
  'production.noRecipe': 'No recipe yet',
  'production.untracked': 'Its stock isn’t counted',
  'production.last': 'Made last',
  'production.hint': 'Choose what you have just made. Its ingredients leave the stock at once.',
  'production.costPartTpl': '{price} per {unit}, incomplete',
  'production.noCost': 'cost unknown',
  'production.question': 'How much did it make?',
  'production.batchesTpl': '{n}× recipe',
  'production.save': 'Note production',
  'production.saveShortTpl': 'Note it, {amount} of {name} missing',
  'production.doneTpl': '{amount} of {name} noted',
  'production.failed': 'It wasn’t noted. Please try again.',
  'production.shortTpl': '{amount} missing',
  'production.leftTpl': '{amount} left then',
  'production.note': 'Note',
  'production.undo': 'Undo',
  'production.undoneTpl': '{name} undone, its ingredients are back',
  'production.undoTitleTpl': 'Undo {amount} of {name}?',
  'production.undoHint': 'It leaves the stock again, and all its ingredients come back.',
};
