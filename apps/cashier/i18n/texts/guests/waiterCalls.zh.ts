import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './waiterCalls.id';

/**
 * Chinese alerts for guests' calls; {table} comes first, so table 5 reads "5 号桌".
 */
export const texts: SameKeys<typeof indonesian> = {
  'meja.waiterCall.call': '{table} 号桌呼叫服务员',
  'meja.waiterCall.bill': '{table} 号桌要结账',
  'meja.waiterCall.callNoTable': '客人呼叫服务员',
  'meja.waiterCall.billNoTable': '客人要结账',
};
