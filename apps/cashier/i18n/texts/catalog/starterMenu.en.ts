/*
 * English wording for filling a catalogue from sample menus: choosing a pack, ticking items,
 * changing prices and adding them.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './starterMenu.id';

/**
 * Texts that speak of a menu have twins ending in Retail that speak of goods, and the ending comes
 * after Tpl, as in submitTplRetail. Change both when the meaning changes. hint and hintRetail read
 * the same here but are separate keys, since other languages can tell them apart.
 */
export const texts: SameKeys<typeof id> = {
  'starterMenu.open': 'Pick from sample menus',
  'starterMenu.title': 'Sample menus',
  'starterMenu.hint': 'Tick what you sell; the prices can be changed.',
  'starterMenu.pack.coffee_shop': 'Coffee shop',
  'starterMenu.pack.restoran_indonesia': 'Indonesian food',
  'starterMenu.pack.bakery': 'Bakery',
  'starterMenu.pack.bubble_tea': 'Bubble tea',
  'starterMenu.all': 'Pick all',
  'starterMenu.allOfTpl': 'Pick all of {category}',
  'starterMenu.priceOfTpl': 'Price of {name}: {price}',
  'starterMenu.submitTpl': 'Add {count} items',
  'starterMenu.none': 'Pick some items first',
  'starterMenu.addedTpl': '{count} items added',
  'starterMenu.pack.retail': 'Grocery store',
  'starterMenu.openRetail': 'Pick from sample goods',
  'starterMenu.titleRetail': 'Sample goods',
  'starterMenu.hintRetail': 'Tick what you sell; the prices can be changed.',
  'starterMenu.submitTplRetail': 'Add {count} goods',
  'starterMenu.noneRetail': 'Pick some goods first',
  'starterMenu.addedTplRetail': '{count} goods added',
  'starterMenu.isThere': 'On the menu',
};
