/*
 * Chinese wording for memberships, monthly courses and bundles of sessions.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './soldAhead.id';

/**
 * The hints carry the meaning of 0, which differs by field: 不限次数 for visits, 不可补课 for make-up
 * lessons, 永久有效 for months. graceHint opens with 天 because it supplies the unit for the number.
 */
export const texts: SameKeys<typeof id> = {
  'service.member': '会员',
  'service.paket': '次数套餐',

  'ahead.billing': '付款方式',
  'ahead.billing.prepaid': '预付',
  'ahead.billing.monthly_due': '课程，按月',
  'ahead.dueDay': '每月付款截止日',
  'ahead.lateFee': '每月滞纳金',
  'ahead.duration': '有效期',
  'ahead.unit.days': '天',
  'ahead.unit.months': '个月',
  'ahead.visits': '每月到店次数',
  'ahead.visitsHint': '0：不限次数',
  'ahead.grace': '可延迟续费',
  'ahead.makeup': '补课期限',
  'ahead.makeupHint': '请假后多少天内可补课，0 表示不可补课。',
  'ahead.graceHint': '天。超过后从付款日起算。',
  'ahead.freeze': '可暂停',
  'ahead.classes': '可参加所有课程',

  'ahead.contents': '套餐内容',
  'ahead.contentsHint': '选择服务，再填写次数。',
  'ahead.months': '有效月数',
  'ahead.monthsHint': '0：永久有效',
  'ahead.transfer': '可凭PIN转让',
  'ahead.refund': '剩余次数可退款',
};
