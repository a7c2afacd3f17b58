/*
 * Chinese texts for taking the device back: what was ordered, unsent or still to be entered.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './handBack.first.id';

/**
 * Rounds count as 次 and dishes as 份, so the two numbers cannot be swapped.
 */
export const texts: SameKeys<typeof id> = {
  'meja.pin.titleTpl': '从 {code} 号桌收回',
  'meja.pin.summary': '客人点了 {rounds} 次，共 {dishes} 份',
  'meja.pin.unsent': '有 {dishes} 份还没送到厨房',
  'meja.pin.summaryNone': '客人还没有点餐',
  'meja.pin.keptTpl': '客人点的 {dishes} 份还没记入账单，请重新录入：{list}',
  'meja.pin.keptGoneItem': '已删除的菜品',
  'phone.meja.heldNotifs': '客人点餐期间收到 {n} 条通知',
  'phone.meja.heldView': '查看',
  'phone.meja.heldDismiss': '关闭提示',
};
