import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './shopScan.id';

export const texts: SameKeys<typeof indonesian> = {
  'shop.scanOutTpl': '{name} 暂时售罄',
  'shop.scanHiddenTpl': '{name} 不在本店出售',
  'shop.scanUnknownTpl': '{code} 尚未登记',
  'shop.scanNotLoadedTpl': '{code}：商品列表尚未加载',
  'shop.scanMissTpl': '没有条码为 {code} 的商品',
  'shop.scanCovered': '请先关闭打开的窗口，再重新扫码',
  'shop.register': '登记',
  'shop.sellOnce': '单次出售',
  'shop.lastChange': '上一位顾客的找零',
  'retail.stockCap.leftTpl': '{name} 只剩 {qty}',
  'retail.stockCap.outTpl': '{name} 已无库存',
  'retail.stockCap.leftStaleTpl': '按最近记录，{name} 只剩 {qty}',
  'retail.stockCap.outStaleTpl': '按最近记录，{name} 已无库存',
  'retail.stockCap.resumeLoweredTpl': '{name}：{from} → {to}，其余已售出',
  'retail.stockCap.resumeCheckTpl': '{name} 只剩 {qty}，请核对数量',
  'retail.stockCap.sellAnyway': '仍然出售',
  'serial.title': '序列号',
  'serial.search': '扫描或输入序列号',
  'serial.without': '不带序列号',
  'serial.addTpl': '添加 {n} 件 · {amount}',
  'serial.none': '库存中还没有序列号',
  'serial.register': '登记序列号',
  'serial.registerTpl': '登记 {serial}',
  'kasir.bestSellers.chip': '热销',
};
