/*
 * English wording for moving or removing one player of a table, and for choosing which start to
 * keep when there are two.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalPlayer.id';

/**
 * voidSub quotes the label “New player”, which is set outside this table and has to match it.
 * moveSub warns that a separate bill ends the player's time.
 */
export const texts: SameKeys<typeof indonesian> = {
  'rental.player.move': 'Move',
  'rental.player.void': 'Remove',
  'rental.player.voidTpl': 'Remove {name}',
  'rental.player.voidSub': 'If they left when their ticket ended, sell it again with “New player”.',
  'rental.player.moveTpl': 'Move {name}',
  'rental.player.moveSub':
    'Their bill and tickets go with them. With a bill of their own, their time ends. The others play on.',
  'rental.player.ownBill': 'A bill of their own, no table',
  'rental.player.toPlay': 'To play at',
  'rental.player.toSit': 'To sit at',
  'rental.player.nowhere': 'No other table plays per player yet.',
  'rental.player.movedTpl': '{name} moved to {to}',
  'rental.double.keepTpl': 'Keep the start at {time}',
  'rental.double.keepNone': 'Choose the right start',
};
