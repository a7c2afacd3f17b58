import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './txSummary.id';

export const texts: SameKeys<typeof indonesian> = {
  'tx.more.printSummary': 'Print summary',
  'tx.more.shareSummary': 'Share summary',
  'tx.toast.printing': 'Printing the summary',
  'tx.more.report': 'Sales report',
};
