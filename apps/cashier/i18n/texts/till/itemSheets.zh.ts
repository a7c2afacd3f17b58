import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './itemSheets.id';

export const texts: SameKeys<typeof indonesian> = {
  'weigh.byWeight': '按重量',
  'weigh.byAmount': '按金额',
  'weigh.getsTpl': '可得 {qty} · {rate}',
  'weigh.chooseTpl': '请先选{group}',
  'minOrder.shortTpl': '还差 {n} 份',
  'minOrder.refusedTpl': '{name} 最少 {min} 份，还差 {n} 份',
  'minOrder.addTpl': '加 {n} 份',
  'lineEditor.goneOptions': '已停售',
};
