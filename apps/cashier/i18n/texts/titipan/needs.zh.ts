/*
 * Words the Chinese notices for repeated ticket numbers, double payments, double refunds and
 * unrecorded orders.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './needs.id';

/**
 * duplicateOf names the other holder through {name}, while duplicateAlone has only {nota} and
 * suits a clash with no name to show. Both end in printing the ticket again.
 */
export const texts: SameKeys<typeof id> = {
  'titipanNeeds.duplicate': '单号重复',
  'titipanNeeds.duplicateOf': '{name}也是 {nota}。请重新打印以便区分。',
  'titipanNeeds.duplicateAlone': '{nota} 已被使用过。请重新打印以便区分。',
  'titipanNeeds.reprint': '重新打印',
  'titipanNeeds.leave': '不用处理',
  'titipanNeeds.twice': '重复付款：{amount}',
  'titipanNeeds.twiceBody': '物品已在别处交付并付款，请退还这笔钱。',
  'titipanNeeds.backTwice': '退了两次：{amount}',
  'titipanNeeds.backTwiceBody': '物品和这笔钱已在别处交给客人。请向客人要回。',
  'titipanNeeds.handedBack': '记录退款',
  'titipanNeeds.write': '联系顾客',
  'titipanNeeds.refused': '服务器尚未记录',
  'titipanNeeds.resend': '再次发送',
  'titipanNeeds.detail': '查看队列',
  'titipanNeeds.taken': '已收 {amount}：请重新发送，或退还给顾客。',
  'titipanNeeds.takenTooLate': '已收 {amount}，请退还给顾客。',
  'titipanNeeds.returnedTwice': '{amount} 退了两次，{day}',
  'titipanNeeds.returnedTwiceBody': '门店已退款，QRIS 又退了一次。请向顾客要回其中一笔。',
};
