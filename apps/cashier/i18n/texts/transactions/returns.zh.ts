import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './returns.id';

export const texts: SameKeys<typeof indonesian> = {
  'tx.returns.noticeTpl': '{n} 笔付款已通过 QRIS 退回，尚未登记',
  'tx.returns.unrecorded': '退款未登记',
  'tx.returns.twiceTpl': '{n} 笔预订订金退了两次',
};
