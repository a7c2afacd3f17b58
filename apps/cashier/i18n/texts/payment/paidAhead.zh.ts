/*
 * Chinese wording for telling staff where money already paid goes when it is returned: member
 * balance, points, a debt, a stamp card, a voucher, QRIS or cash.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './paidAhead.id';

/**
 * {method} sits directly between Chinese words, so its value needs no spaces around it.
 */
export const texts: SameKeys<typeof indonesian> = {
  'paidAhead.saldoTpl': '{amount} 退回会员余额',
  'paidAhead.pointsTpl': '{amount} 退回积分',
  'paidAhead.bonTpl': '{amount} 从欠款中扣除',
  'paidAhead.stampTpl': '{amount} 退回集点卡',
  'paidAhead.railTpl': '{amount} 留在代金券上',
  'paidAhead.aggregator_returnedTpl': '{amount} 已通过 QRIS 退回',
  'paidAhead.byTpl': '{amount} 通过{method}退回',
  'paidAhead.pinTpl': '{amount} 退还给客人，需经理输入 PIN 批准。',
  'paidAhead.asItCame': '原路退回',
  'paidAhead.inCash': '退还客人现金',
  'paidAhead.noCash': '无需退还现金',
  'paidAhead.changed': '此账单已在其他收银台更改，请再确认退还内容',
};
