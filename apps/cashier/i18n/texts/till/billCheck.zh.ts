import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './billCheck.id';

export const texts: SameKeys<typeof indonesian> = {
  'till.billCheck': '打印账单',
  'billCheck.title': '预结单',
  'billCheck.print': '打印账单',
  'billCheck.printAgain': '再打一张',
  'billCheck.printing': '正在打印…',
  'billCheck.printedAtTpl': '账单已打印 {time}',
  'billCheck.outdated': '账单已有变动',
  'billCheck.notPrinted': '还没打印',
  'toast.billCheckNothingSent': '请先把点单发给厨房，再打印账单',
  'toast.billCheckEmpty': '还没有点单',
  'toast.billCheckExcludedTpl': '有 {count} 项不在账单上：还没下单或已取消',
  'slip.addOn': '加料',
  'print.job.billCheckTpl': '账单 {title}',
};
