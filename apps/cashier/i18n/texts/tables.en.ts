/*
 * English labels for table states, areas, order sources and a rental item that is out of order.
 */
import type { SameKeys } from '../dictionaries';
import type { texts as indonesian } from './tables.id';

/**
 * The endings of the keys, such as tunggu_bayar, are identifiers and stay untranslated; only the
 * values are wording. “To be paid” and “Bill printed” are separate states.
 */
export const texts: SameKeys<typeof indonesian> = {
  'tables.status.kosong': 'Free',
  'tables.status.terisi': 'Taken',
  'tables.status.lama': 'Long stay',
  'tables.status.tunggu_bayar': 'To be paid',
  'tables.status.bon': 'Bill printed',
  'tables.status.booking': 'Reserved',
  'tables.status.dirty': 'To be cleaned',
  'reservasi.statusSeated': 'Seated',
  'tables.area.all': 'All areas',
  'tables.area.lain': 'Other',
  'tables.area.indoor': 'Indoors',
  'tables.area.outdoor': 'Outdoors',
  'tables.area.private': 'Private',
  'tableOrders.source.qr': 'From QR',
  'tableOrders.source.waiterNamed': 'Waiter {name}',
  'rental.state.rusak': 'Out of order',
};
