/*
 * Labels the same package and stamp card settings in Chinese, with units and explanations under
 * keys of their own.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './settings.id';

/**
 * 点 and 个月 are written to follow a number, as in 6 个月. “免费服务” is quoted as the name an empty field
 * stands for, so both must change together.
 */
export const texts: SameKeys<typeof id> = {
  'paketSesi.set.panel': '次数套餐',
  'paketSesi.set.sub': '归属、提醒',
  'paketSesi.set.selling': '售卖次数套餐',
  'paketSesi.set.selling.desc': '每个次数套餐的内容在菜单中设置。',
  'paketSesi.set.customer_required': '必须有顾客姓名',
  'paketSesi.set.customer_required.desc': '没有姓名就找不到课次。',
  'paketSesi.set.reminder_days_before': '过期前提醒',

  'stamp.set.panel': '集点卡',
  'stamp.set.sub': '集点数量、奖励',
  'stamp.set.card': '集点卡',
  'stamp.set.card.desc': '每次消费服务得一个点。',
  'stamp.set.stamps_required': '集满所需点数',
  'stamp.set.name': '奖励名称',
  'stamp.set.name.desc': '留空即“免费服务”。',
  'stamp.set.reward_cap_minor': '奖励最高金额',
  'stamp.set.expiry_months': '点数有效期',
  'stamp.set.services': '可集点的服务',
  'stamp.set.services.all': '所有服务',
  'stamp.set.stamps': '点',
  'stamp.set.rupiah': '印尼盾',
  'stamp.set.months': '个月',
  'stamp.set.noCap': '不限',
  'stamp.set.neverLapse': '永不过期',
};
