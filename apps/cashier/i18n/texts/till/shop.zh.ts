import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './shop.id';

export const texts: SameKeys<typeof indonesian> = {
  'order.itemCountOneTplRetail': '{n} 件商品',
  'order.itemCountTplRetail': '{n} 件商品',
  'shop.sizesTpl': '{n} 种尺寸',
  'shop.minTpl': '{n} 件起',
  'parkedOrders.search': '编号或顾客',
  'shop.parkedTpl': '已挂单，编号 {n}',
  'lineRow.typeA11yTpl': '输入数量，当前 {n}',
  'shop.nextCustomer': '下一位顾客',
  'shop.tierTpl': '满 {n} 件每件 {price}',
  'shop.wholesaleTpl': '批发价 {price}',
  'shop.savedTpl': '节省 {amount}',
  'shop.park': '挂单',
  'shop.deliveryPay': '保存并收款',
  'shop.deliveryMissingTpl': '还未填写：{list}',
  'till.searchRetail': '扫码或搜索商品',
  'till.notFoundTplRetail': '没有找到“{query}”',
  'till.emptyMenuRetail': '这里还没有商品',
  'order.emptyRetail': '扫描商品，或在列表中点选',
  'order.clearRetail': '清空购物车',
  'order.clearedRetail': '购物车已清空',
  'order.showRetail': '查看购物车',
};
