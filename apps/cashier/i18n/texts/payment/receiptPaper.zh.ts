/*
 * Chinese labels for the receipt paper options, each switch paired with a short description.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './receiptPaper.id';

/**
 * The halal description makes the badge depend on the whole order.
 */
export const texts: SameKeys<typeof indonesian> = {
  'receiptPaper.compact': '紧凑小票',
  'receiptPaper.compactDesc': '更短，节省 80 毫米纸',
  'receiptPaper.code': '小票二维码',
  'receiptPaper.codeDesc': '客人可在手机上查看小票',
  'receiptPaper.halal': '清真标志',
  'receiptPaper.halalDesc': '仅当整单都是清真时打印',
  'receiptPaper.halalBody': '认证机构',
};
