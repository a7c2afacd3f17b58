import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './takeAway.id';

export const texts: SameKeys<typeof id> = {
  'takeAway.titleTpl': '删除{name}？',
  'takeAway.package.body': '已预约的客人仍按此套餐和价格使用，只是不能再接新的。',
  'takeAway.unit.titleTpl': '{code} 停止出租？',
  'takeAway.unit.body': '他们到店后将无法在这里计时。请先把预约移到其他台位。',
  'takeAway.points.title': '关闭积分？',
  'takeAway.points.counted': '位会员有积分',
  'takeAway.points.held': '积分价值',
  'takeAway.points.body': '他们的积分会保留，但重新启用前不能用来付款。',
  'takeAway.hours.bookedTpl': '此时段外仍有预约：{names}。如需改时间，请通知他们。',
  'takeAway.hours.manyTpl': '此时段外仍有预约：{names}，另有 {n} 个。如需改时间，请通知他们。',
};
