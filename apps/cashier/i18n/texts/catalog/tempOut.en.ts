/*
 * English wording for marking an item as sold out for a while, with a reason, a time of return and
 * an undo.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './tempOut.id';

/**
 * todayTpl, tomorrowTpl and laterTpl are phrases made to fit {when}: with 10:00 as {time}, backTpl
 * becomes “Back on sale by itself today at 10:00”. They therefore start in lower case and end
 * without a full stop.
 */
export const texts: SameKeys<typeof id> = {
  'tempOut.backTpl': 'Back on sale by itself {when}',
  'tempOut.hereTpl': 'Only at {outlet}.',
  'tempOut.todayTpl': 'today at {time}',
  'tempOut.tomorrowTpl': 'tomorrow at {time}',
  'tempOut.laterTpl': '{day} at {time}',
  'tempOut.reasonLabel': 'Reason',
  'tempOut.optional': 'Optional',
  'tempOut.mark': 'Mark as sold out',
  'tempOut.reason.stock': 'Out of stock',
  'tempOut.reason.machine': 'Machine broken',
  'tempOut.reason.spoiled': 'Spoiled',
  'tempOut.reason.other': 'Other',
  'tempOut.reason.retail.stock': 'Out of stock',
  'tempOut.reason.retail.damaged': 'Damaged',
  'tempOut.reason.retail.notArrived': 'Not delivered yet',
  'tempOut.reason.retail.other': 'Other',
  'tempOut.markedToastTpl': '{name} is marked as sold out',
  'tempOut.restoredToastTpl': '{name} is back on sale',
  'tempOut.undo': 'Undo',
  'tempOut.sellAgain': 'Sell again',
  'tempOut.outUntilTpl': '{name} is sold out, back {when}',
  'tempOut.deniedToast': 'Only a manager or the owner can mark items as sold out. Ask one of them.',
};
