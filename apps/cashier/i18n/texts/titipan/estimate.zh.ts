/*
 * Carries the Chinese wording for sending an estimate, waiting for the answer and starting work
 * without one. Dotted suffixes under `unagreed` separate no answer, refusal and expiry.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './estimate.id';

/**
 * `message` needs four values besides the name's greeting: {shop}, {nota}, {total} and {url}.
 * Losing {url} in an edit would leave the closing request to confirm with nowhere to go.
 */
export const texts: SameKeys<typeof id> = {
  'titipanEstimate.charges': '税和取整',
  'titipanEstimate.offAndCharges': '减免、税和取整',
  'titipanEstimate.title': '估价',
  'titipanEstimate.price': '修改价格',
  'titipanEstimate.inShop': '顾客已当面同意',
  'titipanEstimate.send': '发送给顾客',
  'titipanEstimate.sent': '估价已发送给{name}',
  'titipanEstimate.agreed': '{nota} 的价格已获同意',
  'titipanEstimate.agreedTo': '顾客已同意 {amount}。',
  'titipanEstimate.alreadyAgreed': '顾客已经同意 {nota} 的价格。',
  'titipanEstimate.alreadyMade': '{nota} 已有估价。',
  'titipanEstimate.waiting': '等待答复',
  'titipanEstimate.sentAt': '发送于{when}',
  'titipanEstimate.until': '有效期至{when}',
  'titipanEstimate.again': '再次发送',
  'titipanEstimate.agree': '顾客同意',
  'titipanEstimate.message': '您好{name}，{shop}为单号 {nota} 的估价：{total}。请在此确认：{url}',
  'titipanEstimate.unagreed': '顾客尚未同意',
  'titipanEstimate.unagreed.sent': '{amount} 的估价尚未得到答复。',
  'titipanEstimate.unagreed.rejected': '顾客拒绝了 {amount} 的估价。',
  'titipanEstimate.unagreed.expired': '{amount} 的估价已过期，未获答复。',
  'titipanEstimate.startAnyway': '仍然开始',
  'titipanEstimate.wait': '先等等',
  'titipanEstimate.short': '估价',
};
