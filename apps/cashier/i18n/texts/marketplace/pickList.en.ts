/*
 * Words the English pick list for online orders, on screen and on paper: totals, late orders,
 * short stock, and goods to leave on the shelf because the buyer wants to cancel.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './pickList.id';

/**
 * {n:parcel|parcels} picks a word by the count: '1 parcel', '3 parcels'. With need 5 and recorded
 * 3, 'short' reads '5 needed, only 3 in stock'.
 */
export const texts: SameKeys<typeof indonesian> = {
  'mkord.till.pickOpen': 'Fetch the goods for {n} {n:parcel|parcels}',
  'mkord.pick.title': 'Take from the shelves',
  'mkord.pick.print': 'Print',
  'mkord.pick.scope.all': 'All parcels',
  'mkord.pick.scope.within24h': 'Within 24 hours',
  'mkord.pick.sheetTitle': 'Pick list {outlet}',
  'mkord.pick.printedAt': 'Printed {at}',
  'mkord.pick.totals': 'Orders {orders} · kinds {kinds} · pieces {pcs}',
  'mkord.pick.dontTake': 'Buyers who want to cancel: {n}. Leave their goods where they are',
  'mkord.pick.lateCount': 'Late orders: {n}',
  'mkord.pick.late': 'LATE',
  'mkord.pick.noLocation': 'No shelf',
  'mkord.pick.short': '{need} needed, only {recorded} in stock',
  'mkord.pick.cancelUnder': 'Don’t take for #{no} ({n} pcs): wants to cancel',
  'mkord.pick.before': 'before {at}',
  'mkord.pick.old': 'left from yesterday',
  'mkord.pick.serial': 'note the serial number',
  'mkord.pick.heldTitle': 'Wait with these',
  'mkord.pick.heldTitleUnlinked': 'Find by yourself: not linked to an item of the shop',
  'mkord.pick.empty': 'Nothing to fetch.',
};
