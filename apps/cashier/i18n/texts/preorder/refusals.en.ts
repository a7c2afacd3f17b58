import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

export const texts: SameKeys<typeof id> = {
  'preorder.newDate.err.ready_at_invalid': 'That date isn’t right. Choose again.',
  'preorder.newDate.err.ready_at_too_far': 'That date is too far away. Choose an earlier one.',
  'preorder.newDate.err.bags_invalid': 'The number of bags isn’t right.',
  'preorder.newDate.err.bags_below_collected': 'That’s fewer bags than were already picked up.',
  'preorder.settings.lead.invalid': 'The number of preparation days isn’t right.',
  'error.code.preorderTillsOutdated': 'Some tills run an older version. Update them first.',
  'error.code.preorderReadyTooMany': 'That’s more than was ordered.',
  'error.code.preorderSplitBillChanged': 'The price has changed. Look again, then split it.',
  'error.code.preorderSplitQtyInvalid': 'This order can’t be split like that.',
  'error.code.paymentPending': 'Its QRIS code can still be paid. Wait until that is over.',
};
