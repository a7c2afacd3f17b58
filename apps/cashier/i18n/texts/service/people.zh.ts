import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './people.id';

export const texts: SameKeys<typeof id> = {
  'people.who': '谁来做？',
  'people.whoAll': '全部由谁来做？',
  'people.sells': '谁卖的？',
  'people.addSecond': '添加第二人',
  'people.second': '第二人',
  'people.helps': '协助',
  'people.shares': '共同完成',
  'people.nobody': '还没有人',
  'people.offToday': '今天休息',
  'people.left': '已离职',
  'people.others': '其他人',
  'people.and': '{one}和{other}',
  'lowPrice.label': '这次的价格',
  'lowPrice.hintTpl': '{price} 起，低于此价需要经理 PIN。',
  'lowPrice.hintFreeTpl': '{price} 起。',
  'lowPrice.askTpl': '{name} {price}，低于最低价',
  'lowPrice.leastTpl': '最低价为 {price}',
  'lowPrice.blockedTpl': '{name}最低 {price}。',
  'people.payWithout': '不指定，直接付款',
  'tiles.minutesTpl': '{n} 分钟',
  'tiles.from': '起价',
  'tip.ofServicesTpl': '比例按服务金额 {amount} 计算。',
  'tip.laterTpl': '给 {name} 的小费 {amount}，与提成一起发放',
  'tip.for': '小费给',
};
