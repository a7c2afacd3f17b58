/*
 * Words the English notices for drop-offs that need a person to act: repeated ticket numbers,
 * money that moved twice and orders the server has not recorded. Titles and bodies sit under
 * separate keys, so a pair has to be edited together.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './needs.id';

/**
 * `twice` and backTwice point in opposite directions: the first tells staff to return money, the
 * second to ask for it. Likewise `taken` still offers sending again, but takenTooLate leaves
 * giving the money back as the one course.
 */
export const texts: SameKeys<typeof id> = {
  'titipanNeeds.duplicate': 'Two tickets with one number',
  'titipanNeeds.duplicateOf': '{name} has {nota}, too. Print it again so that they differ.',
  'titipanNeeds.duplicateAlone': '{nota} was used before. Print it again so that they differ.',
  'titipanNeeds.reprint': 'Print again',
  'titipanNeeds.leave': 'Leave it',
  'titipanNeeds.twice': 'Paid twice: {amount}',
  'titipanNeeds.twiceBody': 'It was handed over and paid elsewhere. Give this money back.',
  'titipanNeeds.backTwice': 'Given back twice: {amount}',
  'titipanNeeds.backTwiceBody':
    'These goods and this money were handed over elsewhere, too. Ask the customer for it.',
  'titipanNeeds.handedBack': 'Note the refund',
  'titipanNeeds.write': 'Write to the customer',
  'titipanNeeds.refused': 'Not recorded on the server',
  'titipanNeeds.resend': 'Send again',
  'titipanNeeds.detail': 'See the queue',
  'titipanNeeds.taken': '{amount} was taken for it: send it again, or give it back to the customer.',
  'titipanNeeds.takenTooLate': '{amount} has been taken: give it back to the customer.',
  'titipanNeeds.returnedTwice': '{amount} went back twice, {day}',
  'titipanNeeds.returnedTwiceBody':
    'The shop has handed it back, and then QRIS returned it once more. Ask the customer for one of the two.',
};
