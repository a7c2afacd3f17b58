import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './txSummary.id';

export const texts: SameKeys<typeof indonesian> = {
  'tx.more.printSummary': '打印汇总',
  'tx.more.shareSummary': '分享汇总',
  'tx.toast.printing': '正在打印汇总',
  'tx.more.report': '销售报表',
};
