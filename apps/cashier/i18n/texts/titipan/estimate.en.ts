/*
 * Carries the English wording for a price estimate through its life: sent or agreed in the shop,
 * waiting, then approved, refused or run out. Suffixes such as sent, rejected, expired and
 * approved tell the outcomes apart, so a text is picked by its key and no logic runs here. The
 * table is typed from the Indonesian one through type-only imports.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './estimate.id';

/**
 * The two customer messages differ in how a yes comes back: `message` carries {url} to agree
 * online, while messageInShop has no such placeholder and asks for a reply. The same split matters
 * for `unsent` and unagreed.sent: the first says nothing has gone out yet, the second that no
 * answer has come.
 */
export const texts: SameKeys<typeof id> = {
  'titipanEstimate.charges': 'Tax and rounding',
  'titipanEstimate.offAndCharges': 'Money off, tax and rounding',
  'titipanEstimate.title': 'Price estimate',
  'titipanEstimate.price': 'Change price',
  'titipanEstimate.inShop': 'Agreed in the shop',
  'titipanEstimate.send': 'Send to the customer',
  'titipanEstimate.sent': 'Estimate sent to {name}',
  'titipanEstimate.agreed': 'Price of {nota} agreed',
  'titipanEstimate.agreedTo': 'The customer has agreed to {amount}.',
  'titipanEstimate.alreadyAgreed': 'The customer has already agreed to the price of {nota}.',
  'titipanEstimate.alreadyMade': '{nota} already has an estimate.',
  'titipanEstimate.waiting': 'Waiting for an answer',
  'titipanEstimate.unsent':
    'The estimate of {amount} hasn’t been sent. Send it by WhatsApp, or call the customer.',
  'titipanEstimate.noPhone':
    'There is no phone number for {name} yet. Open the ticket and tap the name to add it.',
  'titipanEstimate.sentAt': 'Sent {when}',
  'titipanEstimate.until': 'Valid until {when}',
  'titipanEstimate.again': 'Send again',
  'titipanEstimate.agree': 'The customer agrees',
  'titipanEstimate.message':
    'Hello {name}, the estimate of {shop} for ticket {nota}: {total}. Agree here: {url}',
  'titipanEstimate.messageInShop':
    'Hello {name}, the estimate of {shop} for ticket {nota}: {total}. Do you agree? Just reply.',
  'titipanEstimate.unagreed': 'The customer hasn’t agreed',
  'titipanEstimate.unagreed.sent': 'The estimate of {amount} has no answer yet.',
  'titipanEstimate.unagreed.rejected': 'The customer has refused the estimate of {amount}.',
  'titipanEstimate.unagreed.expired': 'The estimate of {amount} ran out without an answer.',
  'titipanEstimate.startAnyway': 'Start anyway',
  'titipanEstimate.wait': 'Wait',
  'titipanEstimate.short': 'Estimate',
  'titipanEstimate.row.sent': 'Waiting for a yes to {amount}',
  'titipanEstimate.row.approved': 'Agreed to {amount}',
  'titipanEstimate.change': 'Change the estimate',
};
