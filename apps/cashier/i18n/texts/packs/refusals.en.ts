/*
 * Explains in English why a session package or a stamp card can't be used, refunded, extended,
 * transferred or changed. Where there is a way out, the sentence names the next step, such as
 * choosing an owner before a refund or settling overused sessions first. Codes that look close
 * stay apart, as expired, empty and ended tell the customer different things.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

/**
 * “To be decided” and “Pay normally” are quoted as labels, so they have to be reworded together
 * with the places they point to. {name} in paketEmpty is a slot. The two SettingsChanged codes
 * share a sentence but belong to packages and to stamp cards, so they can be worded apart later.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.paketRefundUseLotAction':
    'Some of this package was used. Refund the rest from the customer’s package page.',
  'error.code.paketRefundNeedsOwner':
    'Nobody owns this package yet. Choose whose it is under “To be decided”, then give it back on their page.',
  'error.code.paketSold': 'This package was sold here. Refund what is left.',
  'error.code.paketUsePriced': 'A session that was paid ahead costs nothing.',
  'error.code.paketUseOnce':
    'One session pays for one service. Take it off the order and use another session.',
  'error.code.paketLotUnknown': 'This package wasn’t found.',
  'error.code.paketUseOtherCustomer': 'This package belongs to another customer.',
  'error.code.paketUseOutOfScope': 'This package is good only where it was sold.',
  'error.code.paketMaxPerVisit': 'This package limits the sessions of one visit.',
  'error.code.paketExpired': 'This package has expired.',
  'error.code.paketEmpty': 'No sessions are left for {name}. Tap it, then choose “Pay normally”.',
  'error.code.paketEnded': 'This package has ended.',
  'error.code.paketOverdrawn': 'Settle the sessions used beyond it first.',
  'error.code.paketExtendShorter': 'The new date has to be later.',
  'error.code.paketNeverEnds': 'This package never runs out.',
  'error.code.paketTransferNotAllowed': 'This package can’t be transferred.',
  'error.code.paketTransferSame': 'It is theirs already.',
  'error.code.paketRefundNotAllowed': 'This package can’t be refunded.',
  'error.code.paketOwned': 'This package has an owner already.',
  'error.code.notAPackage': 'This is no session package.',
  'error.code.paketSettingsChanged': 'Somebody else has just changed these settings.',
  'error.code.stampSettingsChanged': 'Somebody else has just changed these settings.',
  'error.code.stampCardMissing': 'This customer has no stamp card yet.',
  'error.code.stampCardNotFull': 'The stamp card isn’t full yet.',
  'error.code.stampRewardTooMuch': 'The reward is worth more than the service.',
};
