/*
 * English texts for sending stored work to the server and for what can go wrong around it. The
 * drain texts report one attempt to send. The saveGuard texts take over when the device can't
 * save, telling whether unsent work exists only on the page and whether it may be reloaded. The
 * otherTab texts keep the app to one tab, and the toasts and the voucher text report what turned
 * out differently once tills and server compared their records.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './sync.first.id';

/**
 * The money texts point in opposite directions. paidTwiceTpl and overpaidTpl tell staff to give
 * {amount} back, while stillDueTpl, goodsDueTpl and spentTpl say that it is missing, so a mix-up
 * would move cash the wrong way. voidedTwiceTpl is conditional: if 50,000 was handed out at two
 * tills, the second 50,000 is entered as cash out. In sameNumberTpl, {known} is the customer who
 * keeps the purchases and {name} the one whose purchases were added there.
 */
export const texts: SameKeys<typeof indonesian> = {
  'sync.drainAckedTpl': '{n} sent',
  'sync.drainQuarantinedTpl': '{n} not accepted. Open to see why.',
  'sync.drainStillFailing': 'Not sent yet. It will try again by itself, nothing is lost.',
  'sync.drainStillFailingServer':
    'There is internet, but the server doesn’t answer yet. It will try again by itself, nothing is lost.',
  'sync.drainNothing': 'Nothing needs sending',
  'sync.drainFailed': 'Couldn’t send just now. Try again in a moment.',

  'saveGuard.title': 'This device can’t save',
  'saveGuard.onlyHereBody':
    'What isn’t sent yet exists only on this page. Don’t close or reload it until everything is sent.',
  'saveGuard.retry': 'Try saving again',
  'saveGuard.retryFailed': 'Still not working. Free up some storage, then try again.',
  'saveGuard.unsentTpl': '{n} not sent yet',
  'saveGuard.connectedTitle': 'Everything is sent',
  'saveGuard.connectedBody': 'New sales can’t be saved until this is solved.',
  'saveGuard.offlineTitle': 'No internet',
  'saveGuard.offlineBody': 'New sales can neither be saved nor sent. Connect to the internet first.',
  'saveGuard.connectTitle': 'Connect to the internet',
  'saveGuard.connectBody':
    'Everything is sent as soon as there is a connection. For now it exists only on this page.',
  'saveGuard.offlineHeldTitle': 'No internet',
  'saveGuard.offlineHeldBody': 'What still waits here belongs to another business.',
  'saveGuard.sendingTitle': 'Sending',
  'saveGuard.sendingBody': 'Wait a moment, and leave this page open.',
  'saveGuard.heldTitle': 'This business is all sent',
  'saveGuard.heldBody': 'What still waits here belongs to another business.',
  'saveGuard.unconfirmedTitle': 'The last changes aren’t saved yet',
  'saveGuard.unconfirmedBody': 'For now they exist only on this page.',
  'saveGuard.reloadSafe': 'This page is safe to reload.',
  'saveGuard.reloadBlocked': 'Don’t close or reload this page until everything is sent.',
  'saveGuard.reloadUnconfirmed': 'Don’t close or reload this page until it is saved.',
  'saveGuard.reload': 'Reload',

  'otherTab.title': 'Meradin is open in another tab',
  'otherTab.body': 'Only one tab can be used, so that no sale gets lost. Use this one, and the other stops.',
  'otherTab.useHere': 'Use this tab',
  'toast.paidTwiceTpl': 'Paid twice: {what}. Give {amount} back to the customer',
  'toast.lostCountTpl':
    'The count of {amount} isn’t used: its shift was lost when the data was restored. Count the drawer of the running shift.',
  'toast.lostBillTpl':
    'Bill {number} was lost when the data was restored. Its {amount} is in the sales, what was sold isn’t.',
  'voucher.spentTpl': 'Voucher {code} turned out not to be valid. Order {number} is {amount} short.',
  'toast.stillDueTpl': 'Bill {number} changed before this payment was sent. {amount} is still due',
  'toast.goodsDueTpl': 'Order {number} was changed at another till. {amount} is still due',
  'toast.overpaidTpl': 'Sale {number} was overpaid. Give {amount} back',
  'toast.sameNumberTpl':
    '{name} has the same number as {known}, so their purchases stand with {known}. If they are two people, give one another number and put it right.',
  'toast.voidedTwiceTpl':
    'Sale {number} was voided at another till, too. If the guest got {amount} twice, enter the second one as cash out',
  'toast.billsKeptTpl': 'Bill {numbers} wasn’t cancelled: its guests went on ordering or paid',
};
