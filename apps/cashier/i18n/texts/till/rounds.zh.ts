import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rounds.id';

export const texts: SameKeys<typeof indonesian> = {
  'toast.heldSent': '已送到厨房',
  'toast.roundKeptTpl': '已记下 {count} 件',
  'order.alreadySentTpl': '已下单 · {n} 件',
  'place.thenSplit': '先选桌台，再分单',
  'place.thenPay': '先选桌台，再收款',
  'place.thenSend': '哪一桌的？',
  'place.move': '换到哪一桌？',
  'place.whoMoves': '{name}换到{table}吗？',
  'place.theyMove': '是的，换桌',
  'place.orOthers': '还是这是其他客人的单？',
  'discountSheet.apply': '使用折扣',
  'discountSheet.onlyTime': '不含计时费用',
  'till.stockZero': '库存 0',
};
