/*
 * Words the Chinese pick list for online orders, including late ones, short stock and goods to
 * leave because of a cancellation.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './pickList.id';

/**
 * Chinese nouns don't change with the count, so plain {n} replaces the English word pair.
 * 'cancelUnder' puts {no} before {n}.
 */
export const texts: SameKeys<typeof indonesian> = {
  'mkord.till.pickOpen': '为 {n} 个包裹拣货',
  'mkord.pick.title': '从货架拣货',
  'mkord.pick.print': '打印',
  'mkord.pick.scope.all': '全部包裹',
  'mkord.pick.scope.within24h': '24 小时内',
  'mkord.pick.sheetTitle': '拣货单 {outlet}',
  'mkord.pick.printedAt': '打印于 {at}',
  'mkord.pick.totals': '{orders} 单 · {kinds} 种 · {pcs} 件',
  'mkord.pick.dontTake': '{n} 位买家申请取消：不要拿他们的商品',
  'mkord.pick.lateCount': '{n} 单超时',
  'mkord.pick.late': '超时',
  'mkord.pick.noLocation': '没有货架',
  'mkord.pick.short': '需要 {need}，库存只有 {recorded}',
  'mkord.pick.cancelUnder': '#{no} 的 {n} 件不要拿：申请取消',
  'mkord.pick.before': '{at} 前',
  'mkord.pick.old': '昨天剩下的',
  'mkord.pick.serial': '记下序列号',
  'mkord.pick.heldTitle': '先等一等',
  'mkord.pick.heldTitleUnlinked': '请自行查找：未关联店内商品',
  'mkord.pick.empty': '没有要拿的商品。',
};
