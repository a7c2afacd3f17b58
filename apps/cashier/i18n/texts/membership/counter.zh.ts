/*
 * Provides the Chinese wording for entering earlier purchases and for settling open matters about
 * check-ins, memberships and packages.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './counter.id';

/**
 * In leftTpl the name comes first and the word for what remains follows without a space, as
 * Chinese is written. The snake case endings under matters.kind are identifiers and stay
 * untranslated.
 */
export const texts: SameKeys<typeof id> = {
  'mbr.opening.open': '补录之前购买的',
  'mbr.opening.title': '补录以前的购买',
  'mbr.opening.what': '购买内容',
  'mbr.opening.leftTpl': '{name}剩余',
  'mbr.opening.until': '有效期至',
  'mbr.opening.save': '保存',

  'matters.title': '待处理',
  'matters.choose': '选择客户',
  'matters.seen': '已查看',
  'matters.charge': '收取 {amount}',
  'matters.waive': '免除',
  'matters.kind.checkin_inactive': '会员无效时入场',
  'matters.kind.checkin_duplicate': '重复入场',
  'matters.kind.checkin_unknown': '入场者未知',
  'matters.kind.member_unowned': '会员卡没有持有人',
  'matters.kind.member_till_dates_differ': '小票日期不同',
  'matters.kind.member_no_duplicate': '会员号重复',
  'matters.kind.no_owner': '套餐没有持有人',
  'matters.kind.lot_unknown': '使用了找不到的套餐',
  'matters.kind.overdrawn': '使用次数超出套餐',
};
