/*
 * Supplies the Chinese wording for orders, their fulfillment types and the order panel.
 */
import type { SameKeys } from '../dictionaries';
import type { texts as indonesian } from './order.id';

/**
 * Both count keys hold the same text, since “件” fits 1 as well as 2. Keep both, so that a lookup
 * of either finds its words.
 */
export const texts: SameKeys<typeof indonesian> = {
  'order.tableTpl': '{code} 号桌',
  'order.itemCountOneTpl': '{n} 件',
  'order.itemCountTpl': '{n} 件',
  'orders.loadError': '订单加载失败，请再试一次',
  'tableOrders.source.waiter': '服务员',
  'fulfillment.dine_in': '堂食',
  'fulfillment.takeaway': '外带',
  'fulfillment.delivery': '外送',
  'fulfillment.retail': '零售',
  'fulfillment.wholesale': '批发',
  'order.title': '订单',
  'order.tabDraft': '新增',
  'order.tabSent': '已送单',
  'order.empty': '点选菜单开始点单',
  'order.clear': '清空订单',
  'order.cleared': '订单已清空',
  'order.undo': '撤销',
  'order.editWho': '修改 {title}',
  'order.move': '换桌',
  'order.park': '暂存',
  'order.show': '查看订单',
};
