import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './billCheck.id';

export const texts: SameKeys<typeof indonesian> = {
  'till.billCheck': 'Print bill',
  'billCheck.title': 'Bill so far',
  'billCheck.print': 'Print bill',
  'billCheck.printAgain': 'Print again',
  'billCheck.printing': 'Printing …',
  'billCheck.printedAtTpl': 'Bill printed {time}',
  'billCheck.outdated': 'The bill is out of date',
  'billCheck.notPrinted': 'Not printed yet',
  'toast.billCheckNothingSent': 'Send the order to the kitchen first, then print the bill',
  'toast.billCheckEmpty': 'Nothing has been ordered yet',
  'toast.billCheckExcludedTpl':
    '{count} {count:item is|items are} not on the bill: not sent yet, or cancelled',
  'slip.addOn': 'Extra',
  'print.job.billCheckTpl': 'Bill {title}',
};
