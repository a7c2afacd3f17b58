/*
 * English wording for counting stock without seeing the recorded quantities, typed from the
 * Indonesian table.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './countBlind.id';

/**
 * desc promises that differences stay hidden until the review, so it must match the counting
 * screen.
 */
export const texts: SameKeys<typeof id> = {
  'countBlind.title': 'Stock counts',
  'countBlind.label': 'Count without seeing the records',
  'countBlind.desc': 'People see only what they have counted. The differences appear in the review.',
  'countBlind.guess': 'Estimate the weight',
  'countBlind.keep': 'Same weight as before',
};
