/*
 * English texts for handing the device to a table: choosing the table and bill, telling staff
 * where guests’ orders will appear, explaining the steps to guests, and reporting when the guest
 * menu stops or stalls. Taking the device back needs a PIN, which is why a device that cannot
 * check one offline is not handed over.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './handOver.id';

/**
 * The kitchen lines cover four setups: a screen, a printer, payment first, or neither printer nor
 * screen, where orders only reach the bill. The kept-in-cart message concerns dishes still to be
 * sent, unlike the hand-back message about dishes to be entered again. Its plurals follow
 * {dishes}: 1 gives “is” and “it”, 4 gives “are” and “them”.
 */
export const texts: SameKeys<typeof id> = {
  'meja.pick.title': 'Which table gets it?',
  'meja.pick.whichBill': 'This table has several bills. Whose guests will order here?',
  'meja.pick.anyway': 'Choose it anyway',
  'meja.pick.handOver': 'Hand to guests',
  'meja.pick.addAndHandOver': 'Add to bill, hand over',
  'meja.pick.pickFirst': 'Choose a table first',
  'meja.pick.search': 'Find a table',
  'meja.pick.notFound': 'There is no such table.',
  'meja.pick.recent': 'Recent',
  'meja.pick.allFreeTpl': 'All, {n} free',
  'phone.mejaPicker.kitchenKds': 'Guests’ orders show on the kitchen screen',
  'phone.mejaPicker.kitchenPrinter': 'Guests’ orders come out of the kitchen printer',
  'phone.mejaPicker.paidFirst': 'Guests’ orders are made once they have paid at the counter',
  'phone.mejaPicker.kitchenNone':
    'Guests’ orders only go on the bill: the kitchen has no printer or screen yet',
  'meja.handOver.title': 'Hand to table {code}',
  'meja.handOver.unsent': '{n} {n:dish|dishes} not sent to the kitchen',
  'meja.handOver.sendNow': 'Send now',
  'guest.explain.line1': 'Guests choose for themselves and press Order.',
  'guest.explain.line2': 'Orders go straight to the kitchen and onto the bill of table {code}.',
  'guest.explain.paidFirst': 'They then pay at the counter, and their order is made.',
  'guest.explain.line3': 'To take it back, hold the shop’s name at the top left, then enter your PIN.',
  'meja.round.noteLabel': 'Guest note',
  'meja.start.failed': 'The guests’ menu stopped. Hand it over again if they want to order more.',
  'meja.start.noPinOffline':
    'Without a connection this device can’t check a PIN yet. Hand it over once you are online.',
  'meja.shell.frozen': 'The menu is not responding',
  'meja.shell.reload': 'Reload',
  'meja.shell.exit': 'Back to the till with a PIN',
  'meja.pin.keptInCartTpl':
    '{dishes} {dishes:dish|dishes} from the guests {dishes:is|are} not in the kitchen yet. Check and send {dishes:it|them}.',
};
