import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './lateSales.id';

export const texts: SameKeys<typeof id> = {
  'closeShift.cashTerm.inFloat': '已在备用金中',
  'lateSale.title': '延迟送达的销售',
  'lateSale.landedTitle': '部分销售稍后才送达',
  'lateSale.besideTitle': '同一时间还有其他班次',
  'lateSale.besideMoreTpl':
    '{name} 的班次（{when} 开始）也在进行。如果用的是同一个钱箱，里面应该多 {amount}。',
  'lateSale.besideLessTpl':
    '{name} 的班次（{when} 开始）也在进行。如果用的是同一个钱箱，里面应该少 {amount}。',
  'lateSale.summaryTpl': '之前班次的 {n} 笔销售刚刚送达：{total}，其中现金 {cash}。',
  'lateSale.fromTpl': '{n} 笔来自 {when} 结束的班次。',
  'lateSale.floatNoteTpl': '{amount} 已计入备用金。',
  'lateSale.landedTpl': '{n} 笔销售记在 {when} 开始的班次。',
  'lateSale.orderTpl': '记在 {landed} 开始的班次。',
};
