/*
 * English wording for printing price labels, also offered for goods that came in.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './label.id';

/**
 * printTpl picks its noun by {n}: "Print 1 label", "Print 3 labels".
 */
export const texts: SameKeys<typeof id> = {
  'label.jobTpl': 'Label {name}',
  'label.print': 'Print price labels',
  'label.copies': 'How many labels?',
  'label.submit': 'Print',
  'label.offer': 'Print labels',
  'label.offerTitle': 'Labels for what came',
  'label.printTpl': 'Print {n} {n:label|labels}',
};
