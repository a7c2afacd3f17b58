/*
 * Gives the members screen its Chinese wording: the list and its filters, paying off a debt, and
 * editing a member. The import is type-only, so the Indonesian table lends its shape here and is
 * not loaded at runtime.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './members.id';

/**
 * In members.settle.partialTpl, {detail} stands after the full stop, so it has to read as its own
 * sentence. A debt of 100 with 60 paid gives {paid} 60 and {left} 40.
 */
export const texts: SameKeys<typeof indonesian> = {
  'members.noPhone': '还没有手机号',
  'members.add': '添加',
  'members.filter.all': '全部',
  'members.filter.debt': '欠款',
  'members.fromDevice': '网络已断开：这是本设备上最后的名单',
  'members.empty': '还没有会员，先添加第一位',
  'members.pick': '选择会员，查看欠款和消费',
  'members.edit': '修改',
  'members.owes': '欠款',
  'members.bought': '已付款',
  'members.settled': '偿还欠款',
  'members.nothingYet': '还没有在这里消费过',
  'members.payDebt': '偿还欠款',
  'members.payTitleTpl': '{name}的欠款',
  'members.payDone': '完成',
  'members.debtsOld': '网络已断开，恢复后可以偿还欠款',
  'members.debt.overCeiling': '超出限额',
  'members.debt.customerMismatch': '记在他人名下',
  'members.settle.partialTpl': '已付{paid}，还欠{left}。{detail}',
  'members.pay.error': '付款尚未记录，请重试',
  'members.email': '电子邮箱',
  'editmember.offline': '修改需要网络连接',
  'editmember.error': '修改尚未保存，请重试',
  'error.code.debtOverpaid': '这笔欠款已部分或全部付清，请重新打开查看余额',
};
