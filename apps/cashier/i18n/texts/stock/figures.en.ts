/*
 * English wording for stock figures and for the messages shown when an item has run out or hits
 * its limit.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './figures.id';

/**
 * The zero stock texts tell where the goods are tied up: with {held} as 2, outHeldTpl reads "Stock
 * 0 · 2 on other bills", and its neighbours name preorders or this bill.
 */
export const texts: SameKeys<typeof id> = {
  'stock.sizesOutTpl': 'Out: {list}',
  'stock.outHeldTpl': 'Stock 0 · {held} on other bills',
  'stock.outOrderedTpl': 'Stock 0 · {held} for preorders',
  'stock.outHereTpl': 'Stock 0 · {held} on this bill',
  'toast.stockLimitTpl': '{name}: there are only {remaining}, all on this order',
  'toast.stockLimitHeldTpl': '{name}: {remaining} for this bill, {held} on other bills',
  'toast.stockLeftTpl': '{name}: only {left} more left',
  'products.outOfStockToastTpl': '{name} is out of stock',
  'products.outOfStockHeldToastTpl': '{name} is out, {held} on other bills',
  'stock.orderedTpl': '{n} ordered by customers',
  'stock.orderedKeptTpl': '{n} ordered by customers, {kept} kept',
  'stock.countAsideTpl': 'Count the {quantity} kept or fitted for customers, too',
};
