import type { SameKeys } from '../dictionaries';
import type { texts as indonesian } from './tillPay.id';

export const texts: SameKeys<typeof indonesian> = {
  'toast.itemsSentToKitchenTpl': '{count} 件已送到厨房 · {order}',
  'toast.roundWaitsTpl': '{count} 件已保存，但厨房还没收到 · {order}',
  'toast.billClosedElsewhere': '此账单已在其他收银台付款，新点的另开一单',
  'toast.refusedRoundParked': '刚才的单子被拒绝，已先挂起',
  'error.sendToKitchenFailed': '还没送到厨房，请重试',
};
