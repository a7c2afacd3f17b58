/*
 * English wording for the member list, a member's purchases and debts, and editing their details.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './members.id';

/**
 * Being offline has several texts, because the effects differ: fromDevice still shows the last
 * list, while debtsOld and editmember.offline say that paying and editing must wait. For a debt of
 * 50 with 30 paid, partialTpl opens “30 is paid, 20 isn’t yet.”, and {detail} follows as a
 * sentence of its own.
 */
export const texts: SameKeys<typeof indonesian> = {
  'members.noPhone': 'No phone number yet',
  'members.add': 'Add',
  'members.filter.all': 'All',
  'members.filter.debt': 'Owing',
  'members.fromDevice': 'No connection: this is the last list on this device',
  'members.empty': 'No members yet. Add the first one',
  'members.pick': 'Choose a member to see what they owe and buy',
  'members.edit': 'Edit',
  'members.owes': 'Owes',
  'members.bought': 'Paid',
  'members.settled': 'Paid a debt',
  'members.nothingYet': 'Hasn’t bought anything here yet',
  'members.payDebt': 'Pay the debt',
  'members.payTitleTpl': 'Debt of {name}',
  'members.payDone': 'Done',
  'members.debtsOld': 'No connection. Debts can be paid once it is back',
  'members.debt.overCeiling': 'Over the limit',
  'members.debt.customerMismatch': 'In another name',
  'members.settle.partialTpl': '{paid} is paid, {left} isn’t yet. {detail}',
  'members.pay.error': 'The payment isn’t recorded yet. Try again',
  'members.email': 'E-mail',
  'editmember.offline': 'Changes need a connection',
  'editmember.error': 'The changes aren’t saved yet. Try again',
  'error.code.debtOverpaid': 'This debt was paid, in part or whole. Open it again to see what is left',
};
