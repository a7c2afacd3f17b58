/*
 * Gives the Chinese wording for a saved drop-off and its ticket print.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './printed.id';

/**
 * `repriced` asks for a reprint because the paper already printed would still show the old price.
 */
export const texts: SameKeys<typeof id> = {
  'titipanPrinted.repriced': '价格已变，请重新打印取件单。',
  'titipanPrinted.saved': '已保存',
  'titipanPrinted.savedUnpaid': '已保存，尚未付款',
  'titipanPrinted.printing': '正在打印单据',
  'titipanPrinted.noPrinter': '尚无打印机，请把单号写在袋上。',
  'titipanPrinted.noPrinterPlate': '尚无打印机，请把单号告诉顾客。',
  'titipanPrinted.again': '重新打印',
  'titipanPrinted.next': '下一单',
  'titipanPrinted.reprintQueued': '正在重印 {nota}',
  'titipanPrinted.reprintBusy': '{nota} 仍在打印',
};
