/*
 * Gives the English labels for the transaction list and its detail view: filters, periods, payment
 * states and row captions. The table draws on several key prefixes, so a key's prefix does not
 * tell where its text sits.
 */
import type { SameKeys } from '../dictionaries';
import type { texts as id } from './transactions.id';

/**
 * `void` and `refund` are separate states, and refundPartial keeps a partly returned sale from
 * reading as fully refunded. snTpl turns serial 123 into "SN 123".
 */
export const texts: SameKeys<typeof id> = {
  'tx.kind.all': 'All',
  'tx.kind.fnb': 'Food & drink',
  'tx.kind.rental': 'Rental',
  'tx.priceList.all': 'All prices',
  'tx.priceList.retail': 'Retail',
  'tx.priceList.wholesale': 'Wholesale',
  'retail.sales.period.today': 'Today',
  'retail.sales.period.7d': '7 days',
  'retail.sales.period.30d': '30 days',
  'fulfillment.in_store': 'In store',
  'fulfillment.pickup': 'Pick-up',
  'phone.transaksi.status.paid': 'Paid',
  'phone.transaksi.status.open': 'Not paid yet',
  'phone.transaksi.status.partial': 'Partly paid',
  'phone.transaksi.status.void': 'Voided',
  'phone.transaksi.status.refund': 'Refunded',
  'phone.transaksi.status.refundPartial': 'Partly refunded',
  'txdetail.debtTitle': 'Unpaid tab',
  'txdetail.settlementBadge': 'Tab payment',
  'tx.row.tableTpl': 'Table {code}',
  'tx.row.guestTpl': 'Guest: {name}',
  'tx.row.serviceSale': 'Service sale',
  'retail.serialPick.snTpl': 'SN {serial}',
  'tx.detail.snRefunded': 'refunded',
};
