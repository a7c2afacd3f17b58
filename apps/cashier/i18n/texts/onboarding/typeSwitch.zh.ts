/*
 * Carries the Chinese wording for changing the type of business, including the obstacles and the
 * other paths offered.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './typeSwitch.id';

/**
 * Chinese nouns don't change with number, so {count} stands alone before a measure word: 3 in
 * archiveTpl gives “将归档 3 个商品。”
 */
export const texts: SameKeys<typeof id> = {
  'typeSwitch.title': '行业类型',
  'typeSwitch.hint': '注册时选错了？在这里更改。',
  'typeSwitch.submit': '更改类型',
  'typeSwitch.done': '已更改行业类型',
  'typeSwitch.archiveTpl': '将归档 {count} 个商品。',
  'typeSwitch.taxOn': '会重新询问税费。',
  'typeSwitch.taxOff': '餐饮税将关闭。',
  'typeSwitch.silentTpl': '{count} 台收银设备可能还有未发送的销售。',
  'typeSwitch.salesTpl': '已有 {count} 笔销售或客户预约，类型无法更改。',
  'typeSwitch.shiftTpl': '{name} 在{device}上的班次还未结束，请先结班。',
  'typeSwitch.phone': '手机',
  'typeSwitch.tablet': '平板',
  'typeSwitch.mixTpl': '服务业不能与其他 {count} 家门店同属一个商家。',
  'typeSwitch.path.items': '在这里卖商品',
  'typeSwitch.path.newOutlet': '开设新门店',
  'typeSwitch.path.upgrade': '改为服务行业',
  'typeSwitch.path.newBiz': '联系客服',
  'typeSwitch.path.practice': '只是练习：去作废',
};
