import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './promoSums.id';

export const texts: SameKeys<typeof indonesian> = {
  'promo.replacedOfferTpl': '{name}已替换{other}',
  'promo.countTpl': '{n} 个优惠',
  'promoEditor.others': '与其他优惠',
  'promoEditor.othersHint': '一张订单最多一个总额优惠，每个商品最多一个优惠',
  'promoEditor.combines': '可以叠加',
  'promoEditor.alone': '单独使用',
  'promo.sum.alone': '不可叠加',
  'error.code.promotionNotNow': '此优惠不适用于这段时间。',
  'error.code.promotionNotNow.cap_total_exhausted': '此优惠的次数已用完，包括正在玩的客人。',
  'error.code.promotionNotNow.cap_per_customer_exhausted': '该会员已享受过此优惠。',
};
