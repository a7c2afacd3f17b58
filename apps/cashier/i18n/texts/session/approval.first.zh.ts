/*
 * Chinese wording for approval by PIN, including the cases where nobody here can approve.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './approval.first.id';

/**
 * {name} is the approver in pinOfTpl but the thing being cancelled in cancelLineTpl, while {names}
 * stands for one or more approvers. Neither placeholder can replace the other.
 */
export const texts: SameKeys<typeof id> = {
  'rental.pin.title': '经理批准',
  'rental.pin.errReason': '请先选择原因。',
  'qrTables.pin.errors.pickManager': '请先选择批准人。',
  'qrTables.pin.errors.pinLength': '请输入 4 位 PIN。',
  'qrTables.pin.errors.pinRejected': '未能批准，请再试一次。',
  'approval.who': '由谁批准？',
  'approval.pin': '批准人的 PIN',
  'approval.pinOfTpl': '{name}的 PIN',
  'approval.reason': '原因',
  'approval.confirm': '批准',
  'approval.noManagers': '这里没有可以批准的经理或老板。',
  'approval.askOwner': '请老板批准',
  'approval.askOwnerOffline': '请老板批准：需要联网',
  'approval.cancelLineTpl': '取消{name}',
  'approval.cancelLine': '确认取消',
  'approval.nobodyMay': '这里还没有人可以批准此操作。',
  'approval.untilTpl': '没有网络时，{names} 的 PIN 有效至 {time}。',
  'approval.signInTpl': '可以批准的人：{names}。请连接网络，让其中一人在此登录一次，PIN 即可恢复使用。',
  'approval.noneSeen': '还没有经理在本设备登录，离线时无法批准。',
};
