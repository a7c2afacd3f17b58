/*
 * English wording for starting to count an item by pieces when it has been kept by weight.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './dualStart.id';

/**
 * An empty weight means the recorded one still holds; weightNeeded asks for a weighing instead.
 */
export const texts: SameKeys<typeof id> = {
  'dual.start.titleTpl': 'Count the pieces of {name}',
  'dual.start.hint': 'The stock then shows how many there are and what they weigh.',
  'dual.start.piecesTpl': 'How many {label} are there now?',
  'dual.start.weight': 'Their weight',
  'dual.start.weightHint': 'Leave it empty if the recorded weight is still right.',
  'dual.start.weightNeeded': 'Weigh them all this once.',
  'dual.start.cta': 'Start counting',
};
