import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './papers.id';

export const texts: SameKeys<typeof id> = {
  'preorderNota.ordered': '预订于',
  'preorderNota.now': '现在',
  'preorderNota.mates': '同时预订',
  'preorderNota.print': '打印预订单',
  'preorderSlip.time': '时间',
  'preorderSlip.cancelled': '预订已取消',
  'preorderSlip.reason': '原因',
  'preorderSlip.paid': '已付',
  'preorderSlip.fee': '取消费',
  'preorderSlip.back': '退款',
  'preorderSlip.signed': '本人已收到退款',
  'preorderSlip.handedOver': '商品已交付',
  'preorderSlip.by': '取货人',
  'preorderNota.title': '预订单 {nota}',
  'preorderNota.see': '查看预订单',
  'preorderNota.agreed': '本人同意',
  'preorderNota.partOf': '属于',
  'preorderNota.parts': '部分在',
  'preorderSlip.cashier': '收银员',
  'preorderSlip.approved': '批准人',
  'preorderSlip.print': '打印凭证',
};
