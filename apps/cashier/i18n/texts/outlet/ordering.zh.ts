/*
 * Supplies the Chinese wording for the ordering settings, from payment order to kitchen tickets
 * and delivery platforms.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './ordering.id';

/**
 * When items at 0 may not be oversold, the text promises different things: the till asks first,
 * while guests see the item as sold out. Keep both halves when rewording.
 */
export const texts: SameKeys<typeof id> = {
  'ordering.panel': '点单方式',
  'ordering.types': '订单类型',
  'ordering.typesDesc': '此收银机提供的类型',
  'ordering.payMode': '顾客何时付款',
  'ordering.payFirst': '先付款',
  'ordering.payFirstDesc': '付款后厨房开始制作。',
  'ordering.orderFirst': '先下单',
  'ordering.orderFirstDesc': '厨房立即制作，顾客稍后付款。',
  'ordering.usualTpl': '同类商家通常选择“{mode}”。',
  'ordering.flow': '订单流程',
  'ordering.tableFirst': '先选桌台',
  'ordering.tableFirstDesc': '堂食订单须先选择桌台。',
  'ordering.oversellDesc': '库存为 0 时，收银台和客人自助点单都仍可下单。',
  'ordering.noOversellDesc': '库存为 0 时，收银台会先询问，客人看到的是“售罄”。',
  'ordering.ticket': '厨房单顺序',
  'ordering.ticketCategory': '按类别',
  'ordering.ticketEntry': '按点单顺序',
  'ordering.platforms': '外卖平台',
  'ordering.platformsDesc': '在收银台点“外带”，再点“取餐名”即可选择；各平台有独立价格。',
};
