import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalStart.id';

export const texts: SameKeys<typeof indonesian> = {
  'rental.start.free': '不限时',
  'rental.start.untilTpl': '到 {time}',
  'rental.start.untilStopped': '直到停止',
  'rental.start.bookedFromTpl': '{time} 起有预订',
  'rental.start.newBill': '新账单',
  'rental.start.onBillTpl': '账单 {number}',
  'rental.start.noDp': '无订金',
  'rental.start.dpTpl': '订金 {amount}（{method}）',
  'rental.start.change': '更改',
  'rental.start.billTitleTpl': '{code} 的账单',
  'rental.start.addDp': '收订金',
  'rental.start.dpTitle': '开始前的订金',
  'rental.start.dpOfTpl': '预计 {total}',
  'rental.start.dpTake': '使用',
  'rental.start.dpFull': '全额支付',
  'rental.start.noDpButton': '不收订金',
  'rental.start.estimate': '预计',
  'rental.start.withTaxTpl': '含 {rate}% 娱乐税',
  'rental.start.readOnly': '离线时，只有主收银机可以开始计时。',
  'rental.toast.dpBackTpl': '已收订金 {amount}，请从账单退还客人。',
  'rental.toast.openBill': '打开账单',
  'rental.start.bandTpl': '{time} 起 {price}',
  'rental.start.memberNoteTpl': '会员每小时 {member}，其他客人 {normal}。',
};
