/*
 * Gives the Chinese wording for the membership card and its sheet, and for the audit lines that
 * tell of membership changes in a transaction's details. The Indonesian table is imported as a
 * type, so none of its strings are loaded through this import at run time.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './card.id';

/**
 * Placeholders may move to suit Chinese word order, but their names stay as they are. With {n} at
 * 5, backDays says that 5 unused days are taken back off the extension.
 */
export const texts: SameKeys<typeof id> = {
  'mbr.card.daysLeft': '天剩余',
  'mbr.card.days': '天',
  'mbr.card.until': '有效至 {end}，本月已来 {n} 次',
  'mbr.card.left': '有效至 {end}，剩 {n} 次',
  'mbr.choosePlan': '原来的会员卡已停售，请选择新的。',
  'mbr.card.more': '停卡或改日期',

  'mbr.sheet.tab.freeze': '停卡',
  'mbr.sheet.tab.change': '改日期',
  'mbr.sheet.freeze': '从今天起停卡',
  'mbr.sheet.freezeFrom': '{date}开始休假',
  'mbr.sheet.freezeStart': '开始休假',
  'mbr.sheet.freezeTpl': '停卡 {from} 至 {until}，会籍顺延至 {end}。',
  'mbr.sheet.backDays': '未使用的 {n} 天将从顺延中扣回。',
  'mbr.sheet.days': '停卡天数',
  'mbr.sheet.moreDays': '调整结束日期（天）',
  'mbr.sheet.newEnd': '有效至 {end}',
  'mbr.sheet.tab.remove': '删除',
  'mbr.sheet.remove': '删除这条记录',
  'mbr.sheet.removeHint': '这是使用本收银前的记录。如果人或日期有误，请删除后重新登记。',
  'mbr.sheet.printCard': '打印会员卡',
  'mbr.sheet.reason': '原因',
  'mbr.online': '需要连接服务器才能操作。',
  'txdetail.audit.event.membership_changed': '会籍日期已更改',
  'txdetail.audit.event.membership_frozen': '会籍停卡',
  'txdetail.audit.event.membership_unfrozen': '会籍停卡已结束',
  'txdetail.audit.event.membership_taken_over': '已录入旧会籍',
  'txdetail.audit.event.membership_removed': '已删除旧会籍记录',
};
