/*
 * Explains in English why an action on a customer was refused: balances, vouchers, debts, merging,
 * prepaid services and check-in. Most entries also say what to do next. Some codes have a plain
 * text and a longer one under a suffix such as .detail or .spent, which needs figures to fill its
 * slots. The plain text stands without them.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

/**
 * The {value} slot follows the word before it without a space, because memberHasPrepaid.value
 * brings its own leading space: 3 sessions worth 90 gives "3 package sessions worth 90." An empty
 * {value} still leaves a proper sentence. {days:day|days} offers a singular and a plural form. In
 * debtCeilingExceeded.detail the figures belong together: a limit of 500 with 450 owed leaves 50,
 * so a request of 100 goes over.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.saldoNeedsOpenShift': 'Open a shift before using a balance.',
  'error.code.loyaltyProgramInactive': 'The points program is switched off. Choose another way to pay.',
  'error.code.voucherUsed': 'This voucher has already been used.',
  'error.code.voucherExpired': 'This voucher has expired.',
  'error.code.voucherValueExceeded': 'This voucher is worth less than that.',
  'error.code.debtAboveSale': 'That is more than the sale came to.',
  'error.code.voucherNotFound': 'This voucher can’t be found. Check the code. Promo codes go into Discount.',
  'error.code.customerNotSynced': 'This customer isn’t on the server. Please save them again.',
  'error.code.customerIdInvalid': 'This customer can’t be found. Choose again.',
  'error.code.customerMergeInvalid': 'These two customers can’t be merged.',
  'error.code.customerPhoneTaken': 'Another customer already has this number.',
  'error.code.debtCeilingExceeded': 'This goes over the customer’s debt limit.',
  'error.code.debtCeilingExceeded.detail':
    '{remaining} left of the limit. Owes {owed} now, this adds {requested}, the limit is {limit}.',
  'error.code.storedValueInsufficient': 'The customer’s balance isn’t enough.',
  'error.code.storedValueVoidNotAllowed': 'This balance entry can’t be cancelled.',
  'error.code.storedValueVoidNotAllowed.spent':
    '{spent} has been spent, so this can’t be reversed. The money never came? Open this member, “Balance”, “Pay out”, and hand nothing over.',
  'error.code.saldoShareUnsupported': 'A balance can’t pay for part of the bill here.',
  'error.code.memberHasSaldo': 'This customer still has {amount} of balance. Use or return it first.',
  'error.code.memberTopupPending': 'A top-up of {amount} is still waiting to be paid.',
  'error.code.memberHasDebt': 'This customer still owes {amount}. Settle it first.',
  'error.code.memberHasPrepaid': 'This customer still has services paid in advance.',
  'error.code.memberHasPrepaid.paket': 'This customer still has {sessions} package sessions{value}.',
  'error.code.memberHasPrepaid.kuota': 'This customer still has {minutes} prepaid minutes{value}.',
  'error.code.memberHasPrepaid.membership':
    'This customer’s membership runs for {days} more {days:day|days}{value}.',
  'error.code.memberHasPrepaid.spp':
    'This customer has paid {months} {months:month|months} of fees ahead{value}.',
  'error.code.memberHasPrepaid.value': ' worth {amount}',
  'error.code.memberSettingsChanged': 'The member settings were just changed. Reload and try again.',
  'error.code.checkinNeedsManager': 'This check-in needs a manager’s approval.',
  'error.code.reminderRateLimited': 'A reminder was just sent. Try again later.',
};
