import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './service.id';

export const texts: SameKeys<typeof indonesian> = {
  'order.itemCountTplJasa': '{n} 项',
  'till.searchJasa': '搜索服务',
  'till.notFoundTplJasa': '没有找到“{query}”',
  'till.emptyMenuJasa': '这里还没有服务',
  'order.emptyJasa': '在列表中点选服务',
  'order.clearJasa': '清空订单',
  'order.clearedJasa': '订单已清空',
  'order.showJasa': '查看订单',
  'openItem.namePlaceholderJasa': '服务名称',
  'lineNote.placeholderJasa': '此服务的备注',
  'promo.whyJasa': '原因，例如延迟完成',
};
