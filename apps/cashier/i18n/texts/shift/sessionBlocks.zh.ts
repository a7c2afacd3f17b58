import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './sessionBlocks.id';

export const texts: SameKeys<typeof id> = {
  'closeShift.packs.title': '次数套餐',
  'closeShift.packs.soldTpl': '售出（{n}）',
  'closeShift.packs.refunded': '已退款',
  'closeShift.packs.used': '已用课次',
  'closeShift.packs.kept': '过期与手续费',
  'closeShift.packs.revenue': '本班收入',
  'closeShift.members.title': '会员',
  'closeShift.members.newTpl': '新办（{n}）',
  'closeShift.members.renewalTpl': '续费（{n}）',
  'closeShift.members.day_passTpl': '单日（{n}）',
  'closeShift.members.sppTpl': '学费 {n} 个月',
  'closeShift.members.lateFee': '滞纳金',
  'closeShift.members.checkins': '签到',
  'closeShift.members.visitors': '到店人数',
  'closeShift.classes.title': '课程',
  'closeShift.classes.sessions': '已上课程',
  'closeShift.classes.attended': '出席',
  'closeShift.classes.noShow': '未到',
  'closeShift.classes.onceTpl': '单次（{n}）',
  'closeShift.classes.fromPacks': '使用套餐',
  'closeShift.classes.fixAttended': '更正：到课',
  'closeShift.classes.fixNoShow': '更正：缺席',
  'closeShift.classes.fixPacks': '更正：套餐次数',
};
