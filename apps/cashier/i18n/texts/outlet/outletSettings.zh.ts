/*
 * Labels in Chinese the settings of a business and its outlets, including tax details, opening
 * hours and time zone.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './outletSettings.id';

/**
 * earlierTpl joins {label} and its ending without a space: “开门” gives “开门提前”. The NPWP hint states
 * the accepted length, 15 or 16 digits, so it has to agree with whatever checks the number.
 */
export const texts: SameKeys<typeof id> = {
  'outletSettings.panel': '商家与门店',
  'outletSettings.names': '名称和地址',
  'outletSettings.namesDesc': '打印在小票顶部',
  'outletSettings.business': '商家名称',
  'outletSettings.name': '门店名称',
  'outletSettings.phone': '电话号码',
  'outletSettings.address': '地址',
  'outletSettings.hours': '营业时间',
  'outletSettings.allDay': '24小时营业',
  'outletSettings.opens': '开门',
  'outletSettings.closes': '关门',
  'outletSettings.earlierTpl': '{label}提前',
  'outletSettings.laterTpl': '{label}推后',
  'outletSettings.official': '税务信息',
  'outletSettings.officialDesc': '打印在报表和发票上，只有老板可以更改',
  'outletSettings.legalName': '法定名称',
  'outletSettings.legalHint': '例如：PT Serambi Rasa',
  'outletSettings.npwp': '税号（NPWP）',
  'outletSettings.npwpHint': '15 或 16 位数字',
  'outletSettings.head': '小票抬头',
  'outletSettings.dayEnd': '营业日结束时间',
  'outletSettings.zone': '时区',
  'outletSettings.zoneDesc': '过去的报表也会按此时区计算。',
};
