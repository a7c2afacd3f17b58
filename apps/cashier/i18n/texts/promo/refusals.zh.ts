import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

export const texts: SameKeys<typeof id> = {
  'error.code.promoChanged': '优惠有变动，请核对总额后重新付款。',
  'error.code.discountLimitExceeded': '折扣超过上限，需要经理批准。',
  'error.code.discountCodeWrong': '验证码错误，请重试。',
  'error.code.discountCodeExpired': '验证码已过期，请重新获取。',
  'error.code.discountCodeUsed': '验证码已使用，请重新获取。',
  'error.code.discountCodeNotFound': '找不到该验证码，请重新获取。',
  'error.code.discountCodeLocked': '错误次数过多，验证码已锁定，请稍后重新获取。',
  'error.code.ownerNotReachable': '还无法给老板发消息，请使用经理 PIN。',
  'error.code.presetNameConflict': '名称已被使用，请换一个。',
};
