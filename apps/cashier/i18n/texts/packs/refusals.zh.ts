/*
 * Explains in Chinese why a session package or stamp card is refused. Several refund texts name
 * the place or the part concerned: the customer's package page, or what is left of a package sold
 * here.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

/**
 * “待处理” is quoted as a label and must match the wording on the screen. The refund without an owner
 * has a fixed order: choose the owner first, then refund on that customer's page.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.paketRefundUseLotAction': '请在顾客的套餐页面退这个套餐。',
  'error.code.paketRefundNeedsOwner': '这个套餐还没有主人。请先在“待处理”里选择，再到其页面退款。',
  'error.code.paketSold': '这个套餐是在这里售出的，请退还剩余部分。',
  'error.code.paketUsePriced': '预付课次不应收费。',
  'error.code.paketLotUnknown': '找不到这个套餐。',
  'error.code.paketUseOtherCustomer': '此套餐属于另一位顾客。',
  'error.code.paketUseOutOfScope': '此套餐仅限售出门店使用。',
  'error.code.paketMaxPerVisit': '此套餐限制每次到店的课次。',
  'error.code.paketExpired': '此套餐已过期。',
  'error.code.paketEmpty': '此套餐课次已用完。',
  'error.code.paketEnded': '此套餐已结束。',
  'error.code.paketOverdrawn': '请先处理超用的课次。',
  'error.code.paketExtendShorter': '新日期必须更晚。',
  'error.code.paketNeverEnds': '此套餐长期有效。',
  'error.code.paketTransferNotAllowed': '此套餐不能转让。',
  'error.code.paketTransferSame': '套餐已属于该顾客。',
  'error.code.paketRefundNotAllowed': '此套餐不能退款。',
  'error.code.paketOwned': '此套餐已有所属顾客。',
  'error.code.notAPackage': '这不是课程包。',
  'error.code.paketSettingsChanged': '其他人刚刚修改了这些设置。',
  'error.code.stampSettingsChanged': '其他人刚刚修改了这些设置。',
  'error.code.stampCardMissing': '这位顾客还没有集点卡。',
  'error.code.stampCardNotFull': '集点卡还没有集满。',
  'error.code.stampRewardTooMuch': '奖励金额超过服务价格。',
};
