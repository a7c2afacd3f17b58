/*
 * English texts for sharing a shift or day summary, built from a headline and a cash part.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './share.id';

/**
 * {variance} takes one of the variance wordings: short 5,000 gives cash short 5,000.
 */
export const texts: SameKeys<typeof id> = {
  'share.button': 'Share',
  'share.done': 'Shared.',
  'share.failed': 'Could not be shared from this device.',
  'share.zHeadline': '{outlet}, {date}: {total}',
  'share.zVariance': 'cash {variance}',
  'share.variance.even': 'matches',
  'share.variance.short': 'short {amount}',
  'share.variance.over': 'over {amount}',
};
