/*
 * Explains in English what happens when a till tablet becomes a kitchen display, and why the
 * change can be refused. The facts describe the result; the refusals name what must be settled or
 * tried again first.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './kitchenEntry.id';

/**
 * The part after 'kitchenEntry.refusal.' is a reason code and must keep its spelling in each
 * language. 'fact.exit' quotes the menu entry Leave, which is 'kitchenMode.leave' in
 * kitchenMode.en.ts, so rename both together. If signing out fails, the text tells staff that the
 * tablet is still a till.
 */
export const texts: SameKeys<typeof indonesian> = {
  'kitchenEntry.chip': 'Use as kitchen display',
  'kitchenEntry.row': 'This tablet',
  'kitchenEntry.rowDesc': 'From the till to the kitchen, without a code',
  'kitchenEntry.title': 'Make this tablet the kitchen display?',
  'kitchenEntry.confirm': 'Use as kitchen display',
  'kitchenEntry.closeShift': 'Close the shift',
  'kitchenEntry.pinHint': 'PIN of a manager or the owner',
  'kitchenEntry.fact.board': 'This tablet shows the orders of {outlet} and can’t sell any more.',
  'kitchenEntry.fact.kds': 'The tills of {outlet} see which dishes are ready.',
  'kitchenEntry.fact.joined': 'The shift goes on at the other till.',
  'kitchenEntry.fact.exit': 'To come back: open the display’s menu, choose Leave, then sign in again.',
  'kitchenEntry.refusal.shift_open':
    'This tablet’s shift is still open. Close it first, so that the cash is counted.',
  'kitchenEntry.refusal.shift_unknown':
    'The server doesn’t answer, so nobody knows whether a shift is open. Try again.',
  'kitchenEntry.refusal.quarantine_pending':
    'The server has refused some records. Settle them under Unsent data first.',
  'kitchenEntry.refusal.unfinished_carts':
    'This tablet still has unfinished orders. Send or delete them first.',
  'kitchenEntry.refusal.booking_pending': 'A booking may not be saved yet. Settle it first.',
  'kitchenEntry.refusal.kds_enable_failed':
    'The kitchen display couldn’t be switched on for this outlet. Try again.',
  'kitchenEntry.refusal.mint_failed': 'This tablet couldn’t be connected to the kitchen. Try again.',
  'kitchenEntry.refusal.signout_failed':
    'This tablet couldn’t sign out of the till, so it stays one. Try again.',
};
