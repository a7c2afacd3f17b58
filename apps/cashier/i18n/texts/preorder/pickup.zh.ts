import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './pickup.id';

export const texts: SameKeys<typeof id> = {
  'preorderPickup.now': '现在取走',
  'preorderPickup.later': '备货中',
  'preorderPickup.dpTpl': '订金 {amount}',
  'preorderPickup.noDpTpl': '订金 {amount} 未付',
  'preorderPickup.dayTpl': '{day} 可取',
  'preorderPickup.isReady': '可取',
  'preorderPickup.readyTpl': '{n} 单可取',
  'preorderPickup.notYet': '备货中',
  'preorderPickup.unavailable': '缺货',
  'preorderPickup.putOff': '推迟日期',
  'preorderPickup.totalTpl': '共 {n} 件',
  'preorderPickup.gone': '{notas} 已交付。',
  'preorderPickup.takeDeposit': '收订金',
  'preorderPickup.payAhead': '收订金',
  'preorderPickup.serial': '{nota} 的序列号',
  'preorderPickup.byName': '取货人姓名',
  'preorderPickup.byOther': '别人代取？',
  'preorderPickup.ordered': '{day}预订。',
  'preorderPickup.forfeit': '订金自 {day} 起不退。',
  'preorderPickup.partOf': '{nota} 的一部分',
  'preorderPickup.parts': '部分在 {notas}',
  'preorderPickup.staying': '仍待领取：{goods}',
};
