/*
 * English texts for sending goods to another outlet, and for the question asked when such goods
 * are about to be received again.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './transfer.id';

/**
 * A transfer counts at the destination from sending, so receiving it again would double it: 5 sent
 * becomes 10.
 */
export const texts: SameKeys<typeof id> = {
  'transfer.to': 'To',
  'transfer.sent': 'Sent',
  'transfer.left': 'Left here',
  'transfer.hint': 'Choose what you send, then type how many.',
  'transfer.choose': 'Choose where it goes',
  'transfer.submit': 'Send goods',
  'transfer.submitTpl': 'Send {n} {n:item|items}',
  'transfer.doneTpl': '{n} {n:item is|items are} in the stock of {outlet} now',
  'transfer.mostTpl': 'There are only {quantity} here.',
  'transfer.cameTpl': 'Is this what {outlet} sent?',
  'transfer.cameHint': 'This has been in stock since it was sent. Received once more, it counts twice.',
  'transfer.cameYes': 'Yes, it’s in stock',
};
