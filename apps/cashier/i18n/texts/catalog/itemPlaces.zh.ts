/*
 * Chinese texts for an item's places of sale and its change history, with {name} and {when} saying
 * who changed it and when.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './itemPlaces.id';

/**
 * “仍在销售” for archived_at is the reverse of the key, so “是” there means the item is not archived.
 * {n} in qtyPriceTpl is the smallest quantity: 12 gives “12 件起价格”.
 */
export const texts: SameKeys<typeof indonesian> = {
  'itemOutlets.title': '销售地点',
  'itemOutlets.hidden': '不在该门店的收银台显示',
  'itemOutlets.ownerDecides': '由老板设置',
  'itemOutlets.onTpl': '也在{channel}销售',
  'itemOutlets.toEatHere': '也供堂食',
  'itemOutlets.notToEatHere': '不显示在菜单册和桌台扫码菜单中',
  'itemOutlets.webPage': '网页',
  'itemOutlets.failed': '尚未保存，请重试。',
  'itemHistory.title': '更改记录',
  'itemHistory.latestTpl': '{name} 于{when}修改',
  'itemHistory.created': '创建商品',
  'itemHistory.details': '商品详情',
  'itemHistory.unit_price_minor': '售价',
  'itemHistory.wholesale_price_minor': '批发价',
  'itemHistory.name_localized': '名称',
  'itemHistory.archived_at': '仍在销售',
  'itemHistory.is_sellable': '在收银台销售',
  'itemHistory.channelPriceTpl': '{channel}价格',
  'itemHistory.qtyPriceTpl': '{n} 件起价格',
  'itemHistory.optionPriceTpl': '{name} 加价',
  'itemHistory.yes': '是',
  'itemHistory.no': '否',
};
