/*
 * Chinese texts for deciding about a booking deposit and for explaining when it is returned, typed
 * from the Indonesian table by a type-only import.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './deposit.id';

/**
 * In aboutTpl {way} stands twice, so filling it has to replace both occurrences; the English
 * sentence needs it once. As in the other languages, {p} comes without its sign: 50 gives “之后退
 * 50%”. Refund and rest are the two parts of one deposit, so their amounts should add up to the
 * whole.
 */
export const texts: SameKeys<typeof indonesian> = {
  'reservasi.deposit.titleTpl': '{name} 的订金：{amount}',
  'reservasi.deposit.about': '这笔钱在钱箱里。退还给客人，还是不退？',
  'reservasi.deposit.aboutTpl': '通过{way}支付。用{way}退还给客人，还是不退？',
  'reservasi.deposit.aboutAyo': '在 AYO 上支付，不在钱箱里。由 AYO 退还给客人，还是不退？',
  'reservasi.deposit.aboutAny': '退还给客人，还是不退？',
  'reservasi.deposit.returnAyo': '由 AYO 退还',
  'reservasi.deposit.return': '退还',
  'reservasi.deposit.keep': '不退',
  'reservasi.deposit.pin': '决定订金去向',
  'reservasi.deposit.paidTpl': '订金 {amount}',
  'reservasi.deposit.unpaidTpl': '订金 {amount} 未付',
  'reservasi.deposit.later': '稍后付',
  'reservasi.deposit.note': '记下订金',
  'tx.bookingDepositBadge': '预订订金',
  'reservasi.deposit.refundTpl': '退还 {amount}',
  'reservasi.deposit.restTpl': '{amount} 不退',
  'reservasi.deposit.forfeit': '按规定不退',
  'reservasi.terms.noShowForfeit': '客人未到，订金不退。',
  'reservasi.terms.noShowReturn': '客人未到，订金退还。',
  'reservasi.terms.always': '取消时订金全额退还。',
  'reservasi.terms.forfeit': '至少提前 {h} 小时取消，订金全退；之后不退。',
  'reservasi.terms.part': '至少提前 {h} 小时取消，订金全退；之后退 {p}%。',
  'reservasi.deposit.keepAll': '全部不退',
  'reservasi.deposit.returnAll': '全部退还',
};
