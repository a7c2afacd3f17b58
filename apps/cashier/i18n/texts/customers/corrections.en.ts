/*
 * English wording for correcting or paying out a customer's balance, and for reminding customers
 * of open debts.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './corrections.id';

/**
 * A change without a clear answer gets uncertainTpl, which asks to check before repeating, since a
 * second try could book the amount twice. The check then ends in booked, notBooked or
 * stillUnknown, and only notBooked invites a fresh start. cashableTpl and forfeitTpl keep the
 * amount paid out apart from the bonus that is lost.
 */
export const texts: SameKeys<typeof indonesian> = {
  'saldo.ofTpl': '{name}’s balance',
  'saldo.adjust': 'Change balance',
  'saldo.adjustOfTpl': 'Change {name}’s balance',
  'saldo.cashOut': 'Pay out',
  'saldo.cashOutOfTpl': 'Pay out {name}’s balance',
  'saldo.cashableTpl': '{amount} can be paid out',
  'saldo.forfeitTpl': '{amount} of bonus is lost',
  'saldo.payOut': 'Pay it out',
  'saldo.kind.adjust': 'Changed',
  'saldo.kind.cash_out': 'Paid out in cash',
  'correction.add': 'Add',
  'correction.take': 'Take away',
  'correction.reason': 'Reason',
  'correction.mostTpl': '{amount} at most',
  'correction.failed': 'Nothing has changed. Try again',
  'correction.uncertainTpl': 'A change of {amount} may not be booked. Make sure first, don’t repeat it',
  'correction.booked': 'It was booked',
  'correction.notBooked': 'It wasn’t booked. Start again if it is still needed',
  'correction.stillUnknown': 'No answer yet. Try again in a moment',
  'closeShift.cashTerm.saldoCashOut': 'Balances paid out',
  'members.visitsTpl': '{n} visits, last {when}',
  'members.remind': 'Remind',
  'members.remind.textTpl':
    'Hello {name}, {amount} is still open at {merchant}. You can pay whenever you drop by. Thank you!',
  'members.unpaid': 'Not paid yet',
  'members.owedDaysTpl': 'Owed for {n} days',
};
