/*
 * Chinese wording for refused bill actions, looked up by the same error codes as the Indonesian
 * table. The import is type-only, so it disappears at compile time and loads no Indonesian
 * strings.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

/**
 * The quoted labels “分开付款” and “按菜品” name what the cashier has to tap, so they must match the
 * wording on those buttons.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.orderAlreadyClosed': '该账单已付款。',
  'error.code.newerWord': '之后有人在其他设备上又改过了。',
  'error.code.billWentOn': '客人在那之后又点了单或付了款。',
  'error.code.orderNotOpen': '该账单已关闭。',
  'error.code.ordersNotParted': '账单已有变动。请在付款时点“分开付款”，再选“按菜品”。',
  'error.code.ordersNotMergeable': '这张账单的客人已开始分开付款，请先收完款。',
  'error.code.courseAlreadyFired': '这道菜已送到厨房。',
  'error.code.cancelQuantityTooLarge': '取消的数量过多，请刷新账单。',
  'error.code.quantityFraction': '有商品按件销售，数量却不是整数。请从订单中删除后重新添加。',
  'error.code.lineTotalsMismatch': '账单总额有变动，请重新载入后再试。',
  'error.code.grandTotalUnderstated': '账单总额有变动，请重新载入后再试。',
  'error.code.paymentSumMismatch': '付款合计与账单不符，请检查。',
  'error.code.tabOverpaidNonCash': '该账单非现金多付了，请先退还差额。',
  'error.code.billChargesDiffer': '价格或税费刚刚变更。请核对新总额后重新收款。',
  'error.code.splitChildHasPayment': '这部分已付款，无法合并回去。',
  'error.code.splitLineNotFound': '该商品已不在账单上。',
  'error.code.amountTooLarge': '金额太大，请检查数字。',
};
