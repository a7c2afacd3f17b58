/*
 * Chinese wording for asking the owner's approval, its outcomes and the actions it covers.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalOwner.id';

/**
 * Approved and failed both mean that the owner agreed; failed adds that the rental changed in the
 * meantime, so the two must not be worded alike.
 */
export const texts: SameKeys<typeof indonesian> = {
  'rental.owner.ask': '请老板批准',
  'rental.owner.cancel': '撤回请求',
  'rental.owner.approved': '老板已同意，已执行',
  'rental.owner.rejected': '老板已拒绝。',
  'rental.owner.rejectedTpl': '老板已拒绝：{reason}',
  'rental.owner.expired': '老板 15 分钟内没有答复。',
  'rental.owner.failed': '老板已同意，但租用已有变化。',
  'rental.owner.waitingTpl': '{name} 正在等老板批准（{time} 前有效）：{what}',
  'rental.owner.asksYouTpl': '{name} 请您在 {time} 前批准：{what}',
  'rental.owner.yourself': '请通过收到的消息答复，或在此处自行处理。',
  'rental.owner.void': '作废租用',
  'rental.owner.void_player': '取消一位玩家',
  'rental.owner.correct': '更正时间',
  'rental.owner.fine': '罚款',
  'rental.owner.resolve': '重复开始',
  'rental.owner.unbilled': '为时间开账单',
};
