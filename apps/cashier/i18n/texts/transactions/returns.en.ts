import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './returns.id';

export const texts: SameKeys<typeof indonesian> = {
  'tx.returns.noticeTpl': 'Sent back by QRIS, not recorded yet: {n}',
  'tx.returns.unrecorded': 'Refund not recorded',
  'tx.returns.twiceTpl': 'Preorder deposits that went back twice: {n}',
};
