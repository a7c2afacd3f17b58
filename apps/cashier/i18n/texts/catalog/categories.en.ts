/*
 * English texts for editing the menu categories: naming, ordering, nesting, removing and putting
 * back.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './categories.id';

/**
 * {pct} has to arrive with its percent sign, such as “40%”, because the text adds none. The
 * warning matters before removal: without the category the tax is no longer worked out, so items
 * that still owe it must move first.
 */
export const texts: SameKeys<typeof indonesian> = {
  'categories.open': 'Edit categories',
  'categories.title': 'Categories',
  'categories.hint': 'In the same order as above the menu at the till.',
  'categories.upTpl': 'Move {name} up',
  'categories.name': 'Category name',
  'categories.partOf': 'Part of',
  'categories.partOfHint': 'Made at the same station, unless it has one of its own.',
  'categories.partOfNone': 'None',
  'categories.remove': 'Remove',
  'categories.taxLostTpl':
    'Its items bear {pct} entertainment tax. Without this category, the tax is no longer worked out. If you still owe it, move the items to another category with this tax first.',
  'categories.removedTpl': '{name} removed. Its items are under Other now.',
  'categories.removed': 'Removed, but it still has items',
  'categories.restore': 'Put back',
  'categories.restoreTpl': 'Put {name} back',
  'categories.failed': 'The category wasn’t changed. Please try again.',
};
