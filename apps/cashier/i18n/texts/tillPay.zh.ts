/*
 * Supplies the Chinese messages for kitchen rounds, shared bills and kitchen states. Its type
 * derives from the Indonesian constant and costs nothing at run time.
 */
import type { SameKeys } from '../dictionaries';
import type { texts as indonesian } from './tillPay.id';

/**
 * Placeholders may move to suit Chinese word order, but their names may not change: with code 7
 * and n 2, otherOpenTpl reads "7 号桌还有 2 张未结账单".
 */
export const texts: SameKeys<typeof indonesian> = {
  'toast.itemsSentToKitchenTpl': '{count} 件已送到厨房 · {order}',
  'toast.roundWaitsTpl': '{count} 件已保存，但厨房还没收到 · {order}',
  'toast.billClosedElsewhere': '此账单已在其他收银台付款，新点的另开一单',
  'toast.refusedRoundParked': '刚才的单子被拒绝，已先挂起',
  'error.sendToKitchenFailed': '还没送到厨房，请重试',
  'toast.joinedBillTpl': '{code} 号桌有未结账单，本单已并入',
  'error.billNotChanged': '账单暂时无法修改，请重试',
  'paysheet.billChangedTpl': '其他收银台给账单加了菜，现在是 {amount}',
  'tableBills.otherOpenTpl': '{code} 号桌还有 {n} 张未结账单',
  'activeTabs.title': '未结账单',
  'activeTabs.none': '没有未结账单',
  'tableSheet.taken': '有客',
  'order.partPaidTpl': '已付 {amount}',
  'order.sentAtTpl': '{time} 已下单',
  'kitchenState.queued': '等待联网',
  'kitchenState.held': '暂缓',
  'kitchenState.pending': '待做',
  'kitchenState.preparing': '制作中',
  'kitchenState.ready': '已做好',
  'kitchenState.served': '已上菜',
  'kitchenState.cancelled': '已取消',
  'order.startNew': '新订单',
};
