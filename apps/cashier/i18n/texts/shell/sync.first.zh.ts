/*
 * Chinese texts for the same subjects: results of sending, a device that can't save, a second tab
 * and corrections to bills and payments. The import is type-only and vanishes when compiled, so
 * loading this table doesn't load the Indonesian strings.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './sync.first.id';

/**
 * offlineBody and connectBody both ask for a connection, but just the second warns that unsent
 * records exist only on this page. Exchanging them would hide the risk of closing it. In
 * sameNumberTpl, {known} appears twice and both places mean the same customer. billsKeptTpl uses
 * {numbers}, not {number}, because it can list several bills.
 */
export const texts: SameKeys<typeof indonesian> = {
  'sync.drainAckedTpl': '已发送 {n} 条',
  'sync.drainQuarantinedTpl': '{n} 条未被接受，点开查看原因。',
  'sync.drainStillFailing': '还没发出去。稍后会自动重试，不会丢失。',
  'sync.drainStillFailingServer': '网络正常，但服务器还没有响应。稍后会自动重试，不会丢失。',
  'sync.drainNothing': '没有需要发送的记录',
  'sync.drainFailed': '暂时发不出去，请稍后再试。',

  'saveGuard.title': '本设备无法保存',
  'saveGuard.onlyHereBody': '未发送的记录只存在于此页面。全部发送之前，请不要关闭或刷新。',
  'saveGuard.retry': '重新保存',
  'saveGuard.retryFailed': '还是不行。请清理存储空间后再试。',
  'saveGuard.unsentTpl': '{n} 条记录尚未发送',
  'saveGuard.connectedTitle': '已全部发送',
  'saveGuard.connectedBody': '解决之前，新的销售无法保存。',
  'saveGuard.offlineTitle': '没有网络',
  'saveGuard.offlineBody': '新的销售无法保存，也无法发送。请先连接网络。',
  'saveGuard.connectTitle': '请连接网络',
  'saveGuard.connectBody': '连上后会自动全部发送。目前这些记录只存在于此页面。',
  'saveGuard.offlineHeldTitle': '没有网络',
  'saveGuard.offlineHeldBody': '这里等待发送的记录属于其他商家。',
  'saveGuard.sendingTitle': '正在发送',
  'saveGuard.sendingBody': '请稍等，并保持此页面打开。',
  'saveGuard.heldTitle': '本商家已全部发送',
  'saveGuard.heldBody': '这里等待发送的记录属于其他商家。',
  'saveGuard.unconfirmedTitle': '最近的更改尚未保存',
  'saveGuard.unconfirmedBody': '目前只存在于此页面。',
  'saveGuard.reloadSafe': '可以放心重新加载此页面。',
  'saveGuard.reloadBlocked': '全部发送之前，请勿关闭或重新加载此页面。',
  'saveGuard.reloadUnconfirmed': '保存之前，请勿关闭或重新加载此页面。',
  'saveGuard.reload': '重新加载',

  'otherTab.title': 'Meradin 已在另一个标签页中打开',
  'otherTab.body': '为避免丢失销售记录，只能使用一个标签页。在这里使用后，另一个会停止。',
  'otherTab.useHere': '在此标签页使用',
  'toast.paidTwiceTpl': '重复付款：{what}。请退还客人 {amount}',
  'toast.lostCountTpl': '钱箱清点 {amount} 未采用：该班次在恢复数据时丢失。请清点当前班次的钱箱。',
  'toast.lostBillTpl': '账单 {number} 在恢复数据时丢失。{amount} 已计入销售，但没有商品明细。',
  'toast.stillDueTpl': '账单 {number} 在其他收银机上有变动，还差 {amount}',
  'toast.overpaidTpl': '交易 {number} 的客人多付了，请退还 {amount}',
  'toast.sameNumberTpl':
    '{name} 和 {known} 的号码相同，所以记录归到了 {known} 名下。如果是两个人，请换一个号码并更正。',
  'toast.voidedTwiceTpl':
    '交易 {number} 在另一台收银机上也已作废。如果 {amount} 退了两次，请把第二次记为现金支出',
  'toast.billsKeptTpl': '账单 {numbers} 没有取消：客人后来又点了单或付了款',
};
