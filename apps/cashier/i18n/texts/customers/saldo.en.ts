/*
 * English wording for a member's prepaid balance, from topping it up to paying a sale with it. The
 * keys follow the balance through several screens: the top-up form, the payment sheet, the member
 * filter, the transaction badge and the shift closing. Top-ups are labelled there as "not sales",
 * apart from what was paid from balances.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './saldo.id';

/**
 * On a sale of 80 with 50 on the balance, shortTpl reads "Balance 50, 30 short".
 * storedValueInsufficient.detail extends a plain text that lives in refusals.en.ts, so both need
 * the same code in their keys. balanceUncertain tells the cashier that a retry charges only once;
 * it must stay true of the payment behind it.
 */
export const texts: SameKeys<typeof indonesian> = {
  'saldo.title': 'Balance',
  'saldo.topUp': 'Top up',
  'saldo.topUpOfTpl': 'Top up for {name}',
  'saldo.nowTpl': 'Balance now {amount}',
  'saldo.bonusInTpl': 'With a bonus of {amount}',
  'saldo.maximumTpl': 'At most {amount}, so that the balance stays within {cap}',
  'saldo.fullTpl': 'The balance is full: it may hold {cap}',
  'saldo.minimumTpl': 'At least {amount}',
  'saldo.bonusTpl': 'Bonus {amount}',
  'saldo.afterTpl': 'Balance becomes {amount}',
  'saldo.nextTpl': '{from} earns {bonus}',
  'saldo.toPayment': 'Take the money',
  'saldo.doneTpl': 'Balance now {amount}',
  'saldo.doneBonusTpl': 'Balance now {amount}, with a bonus of {bonus}',
  'saldo.makeSure': 'Check now',
  'saldo.kind.topup': 'Top-up',
  'saldo.kind.topup_void': 'Top-up reversed',
  'saldo.kind.spend': 'Spent',
  'saldo.kind.refund': 'Returned to the balance',
  'paysheet.methodDesc.saldo': 'Money paid ahead',
  'paysheet.saldo.fromTpl': 'From {name}’s balance',
  'paysheet.saldo.leftTpl': '{amount} left on it',
  'paysheet.saldo.shortTpl': 'Balance {amount}, {rest} short. Take the rest in another way',
  'error.code.storedValueNeedsConnection':
    'Paying from a balance needs a connection. Try again, or take the money in another way',
  'members.filter.saldo': 'Balance',
  'tx.topUpBadge': 'Top-up',
  'closeShift.saldo.in': 'Top-ups, not sales',
  'closeShift.saldo.spent': 'Paid from balances',
  'error.code.storedValueDisabled': 'Top-ups are switched off',
  'error.code.storedValueBelowMinimum': 'This is below the smallest top-up',
  'error.code.storedValueOverMaximum': 'The balance would go over its limit. Take a smaller amount',
  'error.code.storedValueNeedsMember': 'Choose a member first to pay from their balance',
  'toast.balanceTakenUpTpl':
    'Checking a payment of {amount} from a balance. If it is refused, it appears under Unsent data',
  'error.code.storedValueInsufficient.detail':
    'Only {balance} is left on the balance. Another till may have used it just now',
  'paysheet.balanceUncertain':
    'We don’t know yet whether the balance was charged. Try again: it is only charged once',
  'paysheet.leave': 'Check later',
};
