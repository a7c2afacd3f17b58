/*
 * English texts for the preorder board: searching, the lists a preorder can stand in, warnings
 * about money still due, and marking goods as arrived or taking that back.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './board.id';

/**
 * Saying that the goods are not here after all has a side effect named in its subtitle: they can
 * be sold again. A mark can also be ignored because another till changed the preorder first.
 */
export const texts: SameKeys<typeof id> = {
  'preorderBoard.search': 'Receipt, name, or phone number',
  'preorderBoard.openTpl': '{n} not picked up yet',
  'preorderBoard.coming': 'Not ready',
  'preorderBoard.list.late': 'Overdue',
  'preorderBoard.list.come': 'Here now',
  'preorderBoard.list.waiting': 'Not here yet',
  'preorderBoard.list.action': 'Money to return',
  'preorderBoard.noneComing': 'No goods on their way.',
  'preorderBoard.elsewhere': 'None here.',
  'preorderBoard.ready': 'Ready',
  'preorderBoard.putOff': 'Put off',
  'preorderBoard.some': '{n} of {all} are here',
  'preorderBoard.goneTpl': '{goods} unavailable',
  'preorderBoard.short': 'Underpaid',
  'preorderBoard.noDeposit': 'Deposit due',
  'preorderBoard.marked': '{nota} {name} is ready for pickup',
  'preorderBoard.markIgnored': '{nota} was changed at another till.',
  'preorderBoard.hasCome': 'It’s here now',
  'preorderBoard.notHere': 'It isn’t here after all',
  'preorderBoard.notHereSub': 'The goods can be sold again',
  'preorderBoard.unmarked': '{nota} isn’t here after all',
};
