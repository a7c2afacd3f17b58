import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './split.id';

export const texts: SameKeys<typeof indonesian> = {
  'split.open': 'Split',
  'split.title': 'Split the bill',
  'split.even': 'Equal shares',
  'split.items': 'By item',
  'split.leftTpl': '{amount} left',
  'split.paidTpl': '{amount} paid · {n}×',
  'split.othersPaidTpl': 'Others have paid {amount}',
  'split.guestTpl': 'Guest {n}',
  'split.shareOfTpl': 'Share of guest {n}',
  'split.next': 'Next guest',
  'split.even.ask': 'Between how many people?',
  'split.even.askLeft': 'How many still have to pay?',
  'split.items.notSent':
    'The server doesn’t have this bill yet. Equal shares work now; by item needs the connection.',
  'split.page.askTpl': 'What does guest {n} pay for?',
  'split.page.all': 'Pick all',
  'split.page.clear': 'Clear',
  'split.page.panelEmpty': 'Tap what this guest had.',
  'split.page.payNow': 'To pay now',
  'split.page.tapToPick': 'Pick their items first',
  'split.page.pay': 'Pay',
  'split.page.payRest': 'Pay the rest',
  'split.page.payRestClose': 'Pay & close bill',
  'split.playingTpl':
    '{units} is still playing. Stop first so that the time is shared, too, or split by item while they play.',
  'split.playingPromoTpl': '{units} is still playing. Stop first, so that the time is shared too.',
  'split.stopFirst': 'Stop & split evenly',
  'split.page.locked': 'Waiting for connection',
  'split.page.cutTpl': 'Share {item}',
  'split.page.cutTitleTpl': '{item} between how many?',
  'split.page.cutPeopleTpl': '{n} {n:person|people}',
  'split.page.cutEachTpl': '{amount} each',
  'split.page.cutAmongTpl': '{n} {n:person|people}, {amount} each',
  'split.page.cutJoin': 'Don’t share it',
  'split.page.cutCancel': 'Close',
  'split.error.needsConnection':
    'This bill’s discount can be shared by item only while connected. Equal shares still work.',
  'split.error.unlockNeedsConnection':
    'This bill’s discount is being shared between guests. It can be changed once you’re connected.',
};
