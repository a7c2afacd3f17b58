/*
 * Chinese texts for the table board, its sort choices, bill printing and refusals.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './board.id';

/**
 * The time comes first in both time labels, so 18:00 gives “18:00 开始” for a start and “18:00 有预订”
 * for a reservation.
 */
export const texts: SameKeys<typeof indonesian> = {
  'board.more': '更多桌台操作',
  'board.more.orderBusyFirst': '有客的桌排前面',
  'board.more.orderPlan': '按桌号排列',
  'board.moreTitle': '桌台',
  'reservasi.reserveTable': '预订',
  'tables.printBill': '打印账单',
  'tables.whoPays': '选择要打印的账单',
  'tables.sinceTpl': '{time} 开始',
  'error.code.waiterLabelRequired': '请先填写服务员姓名。',
  'error.code.waiterLabelTaken': '已有同名的二维码。',
  'error.code.qrCodeReplaced': '该二维码已更换，请重新加载列表。',
  'error.code.planChanged': '平面图已在其他设备上修改。',
  'error.code.invalidPlan': '无法保存该平面图，请检查房间。',
  'tables.areaFull': '已满',
  'tables.goOn': '继续',
  'tables.nextTpl': '{time} 有预订',
  'tables.begin': '开单',
  'tables.moreBillsTpl': '另有 {n} 张账单 · {amount}',
};
