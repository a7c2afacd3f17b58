/*
 * Chinese wording for the shift and drawer settings, typed against the Indonesian table. The
 * type-only import vanishes when compiled, so this module does not load the Indonesian strings at
 * run time.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './shiftSettings.id';

/**
 * Slots may move with Chinese word order, but their names are fixed: with {time} as 22:00,
 * closesAtTpl reads "22:00 自动关班". closesOnTpl needs {day} as well as {time}.
 */
export const texts: SameKeys<typeof id> = {
  'shiftSettings.panel': '班次与钱箱',
  'shiftSettings.count': '清点钱箱',
  'shiftSettings.countDesc': '关班或交接时',
  'shiftSettings.blind': '收银员盲点现金',
  'shiftSettings.blindDesc': '点完后才显示应有金额。经理始终可见。',
  'shiftSettings.manager': '差额较大时需经理 PIN',
  'shiftSettings.managerDesc': '关闭后，任何差额都可以直接关班。',
  'shiftSettings.limit': '差额达到',
  'shiftSettings.limitZero': '任何差额都需要经理 PIN。',
  'shiftSettings.forgotten': '忘记关闭的班次',
  'shiftSettings.closesAtTpl': '{time} 自动关班',
  'shiftSettings.closesOnTpl': '{day} {time} 自动关班',
  'shiftSettings.closesAtDesc': '钱箱未清点，未结账单转入下一班。',
  'shiftSettings.staysOpen': '保持开启，直到收银员关班',
  'shiftSettings.staysOpenDesc': '填写门店打烊时间后即可自动关班。',
  'shiftSettings.cashOutDesc': '收银员取出用于采购和上交的现金',
  'shiftSettings.purpose': '必须选择用途',
  'shiftSettings.purposeDesc': '关闭后，用途不明的支出会在之后询问。',
  'shiftSettings.petty': '小额采购无需经理 PIN',
  'shiftSettings.pettyDesc': '收银员自行选择费用类别，更大的金额仍需 PIN。',
  'shiftSettings.pettyLimit': '低于',
};
