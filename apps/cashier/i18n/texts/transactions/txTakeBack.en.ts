import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './txTakeBack.id';

export const texts: SameKeys<typeof indonesian> = {
  'txTakeBack.wrongTable': 'Wrong table, open its bill again',
  'txTakeBack.wrongTableAbout':
    'The money goes back to whoever paid. This bill is open again at its table, and the kitchen cooks nothing twice.',
  'txTakeBack.wrongTableAction': 'Wrong table',
  'txTakeBack.wrongBill': 'Wrong bill, open it again',
  'txTakeBack.wrongBillAbout':
    'The money goes back to whoever paid. This bill is open again, and the kitchen cooks nothing twice.',
  'txTakeBack.wrongBillAction': 'Wrong bill',
  'txTakeBack.forgotten': 'Open the bill again',
  'txTakeBack.forgottenAbout':
    'Forgot a discount, a member or a delivery fee? The money goes back. Then change the bill under “Orders” and take the payment again. The kitchen cooks nothing twice.',
  'txTakeBack.forgottenAction': 'Open the bill again',
  'txTakeBack.backAlready': 'The money is back with whoever paid. This bill is open again.',
  'txTakeBack.staysTpl':
    'The {amount} paid before stays on this bill. If that was their money too, open the bill, tap “Change”, “Cancel this payment”, and give it back.',
  'txTakeBack.discountStays':
    'Its discount stays, too. If it was theirs, take it off the bill before the others pay.',
  'txTakeBack.openedAgain': 'The bill is open again',
  'txTakeBack.toSendTpl': 'Give {amount} back by card machine or transfer',
  'txTakeBack.openAgain': 'Open the bill again',
  'txTakeBack.action': 'Reverse',
  'txTakeBack.topUp': 'Reverse the top-up',
  'txTakeBack.topUpAbout': 'The member’s balance goes down again, with its bonus. They get their money back.',
  'txTakeBack.debt': 'Reverse the debt payment',
  'txTakeBack.debtAbout': 'The member owes it again, and gets the money back.',
  'txTakeBack.overpaid': 'Give the overpayment back',
  'txTakeBack.overpaidAbout': 'Another till had changed the bill, or was paid for it too. The sale stays.',
  'txTakeBack.giveBack': 'Give back',
  'txTakeBack.cta': 'Reverse',
  'txTakeBack.reason.member': 'Wrong member',
  'txTakeBack.reason.amount': 'Wrong amount',
  'txTakeBack.reason.twice': 'Recorded twice',
  'txTakeBack.reason.changedMind': 'The member changed their mind',
};
