import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './tableOrders.id';

export const texts: SameKeys<typeof indonesian> = {
  'tableOrders.print': '打印汇总',
  'tableOrders.print.title': '未结账单',
  'tableOrders.print.tableHeader': '{label} 号桌',
  'tableOrders.print.noTableHeader': '无桌号',
  'tableOrders.print.unsentTag': '有暂缓',
  'tableOrders.print.itemsCount': '{n} 件',
  'tableOrders.print.totalOrders': '{n} 张账单',
  'tableOrders.print.empty': '没有未结账单',
  'tableOrders.print.summaryOnly': '非付款凭证',
};
