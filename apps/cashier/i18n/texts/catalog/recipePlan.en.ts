/*
 * English wording for changing a recipe from a chosen date on, where the date comes before the
 * recipe itself.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './recipePlan.id';

/**
 * “From” is part of fromTpl, so {when} has to be a bare time.
 */
export const texts: SameKeys<typeof indonesian> = {
  'recipePlan.title': 'Change the recipe from a date on…',
  'recipePlan.hint': 'Enter the new recipe next. Today’s stays in use until then.',
  'recipePlan.go': 'Enter the recipe',
  'recipePlan.now': 'Now',
  'recipePlan.fromTpl': 'From {when}',
  'recipePlan.move': 'Change the time',
  'recipePlan.cancel': 'Cancel the change',
};
