/*
 * Chinese reasons for refused actions on customers, with the same plain and detailed variants as
 * the English table. The detailed texts carry amounts or counts in named slots, and a slot name
 * must stay untranslated to be filled.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

/**
 * Here memberHasPrepaid.value is wrapped in full-width brackets and has no leading space, unlike
 * the English one, so the sentence closes up when {value} is empty. Days and months need no plural
 * form, which is why {days} and {months} appear bare.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.saldoNeedsOpenShift': '使用余额前请先开班。',
  'error.code.loyaltyProgramInactive': '积分计划未启用，请换其他付款方式。',
  'error.code.voucherUsed': '该代金券已使用。',
  'error.code.voucherExpired': '该代金券已过期。',
  'error.code.voucherValueExceeded': '代金券面值不足。',
  'error.code.debtAboveSale': '赊账金额高于该笔销售额。',
  'error.code.voucherNotFound': '找不到该代金券，请检查券码。优惠码请在“折扣”中输入。',
  'error.code.customerNotSynced': '该顾客尚未保存到服务器，请重新保存。',
  'error.code.customerIdInvalid': '找不到该顾客，请重新选择。',
  'error.code.customerMergeInvalid': '这两位顾客无法合并。',
  'error.code.customerPhoneTaken': '该号码已属于另一位顾客。',
  'error.code.debtCeilingExceeded': '超过了该顾客的赊账上限。',
  'error.code.debtCeilingExceeded.detail':
    '赊账额度还剩 {remaining}。已欠 {owed}，本次 {requested}，上限 {limit}。',
  'error.code.storedValueInsufficient': '顾客余额不足。',
  'error.code.storedValueVoidNotAllowed': '该余额记录无法撤销。',
  'error.code.storedValueVoidNotAllowed.spent':
    '已用掉 {spent}，无法撤销。根本没收到钱？请打开该会员，点“余额”、“提现”，但不要交付现金。',
  'error.code.saldoShareUnsupported': '这里不能用余额支付部分款项。',
  'error.code.memberHasSaldo': '该顾客还有余额 {amount}，请先用完或退还。',
  'error.code.memberTopupPending': '还有一笔 {amount} 的充值待支付。',
  'error.code.memberHasDebt': '该顾客还欠 {amount}，请先结清。',
  'error.code.memberHasPrepaid': '该顾客还有已预付的服务。',
  'error.code.memberHasPrepaid.paket': '该顾客还有 {sessions} 次套餐服务{value}。',
  'error.code.memberHasPrepaid.kuota': '该顾客还有 {minutes} 分钟预付时长{value}。',
  'error.code.memberHasPrepaid.membership': '该顾客的会员还有 {days} 天{value}。',
  'error.code.memberHasPrepaid.spp': '该顾客已预付 {months} 个月的月费{value}。',
  'error.code.memberHasPrepaid.value': '（价值 {amount}）',
  'error.code.memberSettingsChanged': '会员设置刚被修改，请重新载入后再试。',
  'error.code.checkinNeedsManager': '此次签到需要经理批准。',
  'error.code.reminderRateLimited': '刚发过提醒，请稍后再试。',
};
