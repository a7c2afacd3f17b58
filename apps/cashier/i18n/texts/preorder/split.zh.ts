import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './split.id';

export const texts: SameKeys<typeof id> = {
  'preorderSplit.title': '先取一部分',
  'preorderSplit.howMany': '现在取走，共 {all} 件',
  'preorderSplit.bill': '这 {n} 件的价钱',
  'preorderSplit.paid': '用订金支付',
  'preorderSplit.due': '还要付',
  'preorderSplit.stays': '留给其余商品的订金',
  'preorderSplit.go': '为这 {n} 件开单',
  'preorderSplit.terms': '订金已付清这部分。若取消或无人领取，将全额退还。',
  'preorderSplit.again': '尚未收到回复，请按相同数量重试。',
};
