import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './shiftHistory.id';

export const texts: SameKeys<typeof id> = {
  'phone.more.riwayatShift.label': 'Past shifts',
  'phone.more.riwayatShift.sub': 'Cash and report of each shift',
  'reports.item.zreports': 'Past shifts',
  'reports.z.closedByTpl': 'Closed by {name}',
  'reports.z.dayTpl': 'Shifts: {n} · {amount}',
  'reports.z.heroSentence': 'Shifts: {n}',
  'reports.z.shiftsTpl': 'Shifts: {n}',
  'reports.z.taxes': 'Taxes',
  'reports.z.countedTpl': 'Counted {counted}',
  'reports.z.countedOfTpl': 'Counted {counted} of {expected}',
  'reports.z.expectedTpl': 'Should be {expected}',
  'reports.z.allCashiers': 'All cashiers',
  'reports.z.whichCashier': 'Which cashier?',
  'reports.z.seeWeek': 'See the last 7 days',
  'phone.bisnis.zreport.notCounted': 'Not counted',
  'phone.bisnis.zreport.variance.exact': 'Exact',
  'phone.bisnis.zreport.month.received': 'Money received',
  'phone.bisnis.zreport.month.none': 'No shift was closed on these days.',
  'phone.bisnis.zreport.month.variance': 'Cash in the drawer',
  'phone.bisnis.zreport.month.shortTpl': '{amount} short',
  'phone.bisnis.zreport.month.overTpl': '{amount} over',
  'phone.bisnis.zreport.month.uncounted': 'Not counted',
  'phone.bisnis.zreport.month.tips': 'Tips',
  'phone.bisnis.zreport.month.delivery': 'Delivery fees',
};
