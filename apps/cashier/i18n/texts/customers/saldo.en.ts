import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './saldo.id';

export const texts: SameKeys<typeof indonesian> = {
  'saldo.title': 'Balance',
  'saldo.topUp': 'Top up',
  'saldo.topUpOfTpl': 'Top up for {name}',
  'saldo.nowTpl': 'Balance now {amount}',
  'saldo.bonusInTpl': 'With a bonus of {amount}',
  'saldo.minimumTpl': 'At least {amount}',
  'saldo.bonusTpl': 'Bonus {amount}',
  'saldo.afterTpl': 'Balance becomes {amount}',
  'saldo.nextTpl': '{from} earns {bonus}',
  'saldo.toPayment': 'Take the money',
  'saldo.doneTpl': 'Balance now {amount}',
  'saldo.doneBonusTpl': 'Balance now {amount}, with a bonus of {bonus}',
  'saldo.makeSure': 'Make sure',
  'saldo.uncertainTpl':
    'A top-up of {amount} may not be recorded. Make sure first, and don’t ask for the money again',
  'saldo.kind.topup': 'Top-up',
  'saldo.kind.topup_void': 'Top-up taken back',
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
  'closeShift.saldo.in': 'Top-ups, no sales',
  'closeShift.saldo.spent': 'Paid from balances',
  'error.code.storedValueDisabled': 'Top-ups are switched off',
  'error.code.storedValueBelowMinimum': 'This is below the smallest top-up',
  'error.code.storedValueOverMaximum': 'The balance would go over its limit. Take a smaller amount',
  'error.code.storedValueNeedsMember': 'Choose a member first to pay from their balance',
  'toast.balanceTakenUpTpl':
    'The payment of {amount} from a balance is being made sure of. If it is refused, you find it under Sync',
  'error.code.storedValueInsufficient.detail':
    'Only {balance} is left on the balance. Another till may have used it just now',
  'paysheet.balanceUncertain': 'No answer yet whether the balance has paid. Try again: it is only taken once',
  'paysheet.leave': 'Find out later',
};
