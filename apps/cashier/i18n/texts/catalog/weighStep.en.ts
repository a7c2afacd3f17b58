/*
 * English wording for the starting figure at weighing and for changing an item's unit.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './weighStep.id';

/**
 * The weighKind texts belong to the unit change: size prices are entered anew, and prices for the
 * old unit end.
 */
export const texts: SameKeys<typeof indonesian> = {
  'weighStep.title': 'Weighing begins with',
  'weighStep.hint': 'The first figure when the till weighs it. Leave it empty for the usual one.',
  'weighStep.usual': 'As usual',
  'weighKind.sizePricesMissing': 'Enter the price of each size in the new unit.',
  'weighKind.ends.title': 'End the other prices, too?',
  'weighKind.ends.hint': 'They are for the old unit and won’t be used any more:',
  'weighKind.ends.yes': 'Yes, end them',
  'weighKind.ends.fromTpl': 'From {time}',
};
