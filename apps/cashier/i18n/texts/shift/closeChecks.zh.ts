import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './closeChecks.id';

export const texts: SameKeys<typeof id> = {
  'closeShift.confirm.changed': '钱箱应有金额刚刚变动，可能其他收银台有新销售。请核对后再结束。',
  'closeShift.approveBillsTpl': '取消：{bills}。',
  'closeShift.approveBillsKicker': '取消的账单',
  'closeShift.subtitle.managerPin.bills': '有账单将被取消。',
  'closeShift.approveRightKicker': '钱箱现金',
  'closeShift.subtitle.managerPin.right': '关班需要经理批准。',
};
