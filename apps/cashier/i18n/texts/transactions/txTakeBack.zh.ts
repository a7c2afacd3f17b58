import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './txTakeBack.id';

export const texts: SameKeys<typeof indonesian> = {
  'txTakeBack.wrongTable': '结错桌，重新打开账单',
  'txTakeBack.wrongTableAbout': '款项退还付款人，此账单会在原桌重新打开，厨房不会重做。',
  'txTakeBack.wrongTableAction': '结错桌',
  'txTakeBack.wrongBill': '结错账单，重新打开',
  'txTakeBack.wrongBillAbout': '款项退还付款人，此账单会重新打开，厨房不会重做。',
  'txTakeBack.wrongBillAction': '结错账单',
  'txTakeBack.forgotten': '重新打开账单',
  'txTakeBack.forgottenAbout':
    '漏了折扣、会员或配送费？款项先退还，再到“订单”里修改账单并重新收款，厨房不会重做。',
  'txTakeBack.forgottenAction': '重新打开账单',
  'txTakeBack.backAlready': '款项已退还付款人，此账单会重新打开。',
  'txTakeBack.staysTpl':
    '之前已付的 {amount} 保留在此账单上。如果那也是他们付的，请打开账单，点“更改”、“取消这笔付款”，再退还。',
  'txTakeBack.discountStays': '折扣也会保留。如果那是他们的折扣，请在重新结账前从账单上移除。',
  'txTakeBack.openedAgain': '账单已重新打开',
  'txTakeBack.toSendTpl': '请用刷卡机或转账退还 {amount}',
  'txTakeBack.openAgain': '重新打开账单',
  'txTakeBack.action': '撤销',
  'txTakeBack.topUp': '撤销充值',
  'txTakeBack.topUpAbout': '会员余额及赠送金额将扣回，款项退还给会员。',
  'txTakeBack.debt': '撤销还款',
  'txTakeBack.debtAbout': '会员欠款恢复原状，款项退还给会员。',
  'txTakeBack.overpaid': '退还多付款',
  'txTakeBack.overpaidAbout': '账单在其他收银机上有变动，或已在那里付过。销售保留。',
  'txTakeBack.giveBack': '退还',
  'txTakeBack.cta': '撤销',
  'txTakeBack.reason.member': '会员选错',
  'txTakeBack.reason.amount': '金额错误',
  'txTakeBack.reason.twice': '重复记录',
  'txTakeBack.reason.changedMind': '会员改变主意',
};
