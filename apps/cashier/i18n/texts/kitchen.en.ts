/*
 * Labels kitchen tickets in English and tells staff when a station's tickets fall back to the
 * till.
 */
import type { SameKeys } from '../dictionaries';
import type { texts as indonesian } from './kitchen.id';

/**
 * The kitchen labels and the job title also stand in kitchen/kitchen.first.en.ts, so reword them
 * in both.
 */
export const texts: SameKeys<typeof indonesian> = {
  'kitchen.orderNote': 'Order note',
  'kitchen.allergy': 'ALLERGY',
  'kitchen.cancelled': 'CANCELLED',
  'kitchen.remaining': 'Still to make',
  'kitchen.otherLines': 'Other',
  'print.job.kitchenTpl': 'Kitchen ticket {number}',
  'printerSettings.station.toast.fallback':
    'There is no printer for {name} yet. Its tickets print at the till.',
};
