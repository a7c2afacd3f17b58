import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './shiftBlocks.id';

export const texts: SameKeys<typeof id> = {
  'closeShift.cashTerm.saldo_topup': 'Top-ups',
  'closeShift.cashTerm.rental_dp': 'Deposits',
  'closeShift.cashTerm.debt_settlement': 'Debts paid',
  'closeShift.parkedTpl': '{n} orders are still on hold on this device, not paid yet.',
  'closeShift.showParked': 'See what is on hold',
  'closeShift.byWaitress.title': 'By waiter',
  'closeShift.byWaitress.unnamed': 'Unnamed',
  'closeShift.saldo.topupTpl': 'Top-up {method}',
  'closeShift.saldo.cash': 'cash',
  'closeShift.saldo.bonus': 'Bonus given',
  'closeShift.saldo.voided': 'Top-ups cancelled',
  'closeShift.saldo.used': 'Spent on sales',
  'closeShift.saldo.refunded': 'Refunded to balance',
  'closeShift.saldo.cashedOut': 'Cashed out',
  'openTabsBeforeClose.row.pay': 'Pay',
  'rental.z.title': 'Rentals',
  'rental.z.other': 'Other',
  'rental.z.ph': 'Entertainment tax',
  'rental.z.kuotaSold': 'Prepaid hours sold ({n})',
  'rental.z.kuotaUsed': 'Prepaid time played',
  'rental.z.minutes': '{n} min',
  'rental.z.undone': 'Starts undone',
  'rental.z.flagged': 'To look into',
  'rental.z.running': 'Still playing',
};
